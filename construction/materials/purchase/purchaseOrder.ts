/*
 * Builds the purchase order of a request as an HTML page and shares it as a PDF. The page is made
 * by a function of its own, apart from the sharing, so that it can be tested as plain text.
 */
import { prettyDate } from '#/i18n/days';
import { sharePdf } from '#/platform/files';
import { type Column, facts, heading, html, htmlPage, table } from '#/platform/html';
import { share } from '#/shell/share';
import { itemAmount, type MaterialRequest, type MaterialRequestItem } from './requests';

/**
 * Just the fields that are printed, so a test need not make up a whole request.
 */
type Order = Pick<MaterialRequest, 'supplier_name' | 'needed_by' | 'items'>;

/**
 * Typed quantities appear as they were typed, through itemAmount: "1,000" stays "1,000".
 */
const COLUMNS: Column<MaterialRequestItem>[] = [
  { title: 'Material', cell: ({ material }) => material },
  { title: 'Qty', cell: itemAmount, number: true },
];

export const purchaseOrderHtml = ({ supplier_name, needed_by, items }: Order): string =>
  htmlPage(
    'Purchase Order',
    html`${heading('Purchase Order')}
${facts({ Supplier: supplier_name, 'Needed by': prettyDate(needed_by) })}
${table(COLUMNS, [{ rows: items }])}`,
    '.facts { grid-template-columns: 1fr auto }',
  );

export const sharePO = (order: Order): Promise<void> =>
  share('Could not share', () =>
    sharePdf(purchaseOrderHtml(order), 'Purchase Order.pdf', 'Material PO'),
  );
