import { sharePdf } from '#/platform/files';
import { type Column, html, htmlPage, table } from '#/platform/html';
import { share } from '#/shell/share';
import { itemAmount, type MaterialRequest, type MaterialRequestItem } from './requests';

type Order = Pick<MaterialRequest, 'supplier_name' | 'needed_by' | 'items'>;

const COLUMNS: Column<MaterialRequestItem>[] = [
  { title: 'Material', cell: ({ material }) => material },
  { title: 'Qty', cell: itemAmount, number: true },
];

export const purchaseOrderHtml = ({ supplier_name, needed_by, items }: Order): string =>
  htmlPage(
    'Purchase Order',
    html`<h2>Purchase Order</h2>
<p><b>Supplier:</b> ${supplier_name || '—'}<br><b>Needed by:</b> ${needed_by ?? '—'}</p>
${table(COLUMNS, items)}`,
    'h2 { font-size: 22px } th, td { padding: 8px; border: 1px solid #666 }',
  );

export const sharePO = (order: Order): Promise<void> =>
  share('Could not share', () =>
    sharePdf(purchaseOrderHtml(order), 'Purchase Order.pdf', 'Material PO'),
  );
