/*
 * Lists the stocks it is given in an error panel, worded by the caller's `line`, with the caller's
 * children below.
 */
import type { ReactNode } from 'react';
import { Panel, Stack, Txt } from '#/ui/kit';
import type { LowStockItem } from './stock';
import { stockKey } from './stockKey';

/** What has fallen below its reorder level, if anything has. */
export function LowStock(props: {
  title: string;
  /**
   * The caller decides what is low; nothing is filtered here.
   */
  items: readonly LowStockItem[];
  line: (item: LowStockItem) => string;
  children?: ReactNode;
}) {
  // The children go too, so a reorder button passed in doesn't stand there without a list.
  if (props.items.length === 0) return null;
  return (
    <Panel tone="error">
      <Stack gap="xs">
        <Txt kind="strong" tone="error">
          {props.title}
        </Txt>
        {props.items.map((item) => (
          <Txt key={stockKey(item)} kind="small">
            • {item.material}: {props.line(item)}
          </Txt>
        ))}
      </Stack>
      {props.children}
    </Panel>
  );
}
