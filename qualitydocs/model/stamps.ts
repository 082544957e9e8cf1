import { now, timestamp } from '#/platform/clock';
import { randomInt } from '#/platform/random';

const tail = () => randomInt(1_000_000_001);

let lastId = 0;

/** A node's id. It begins with a time of its own, so that ids sort in the order of their making. */
export const uid = (): string => {
  lastId = Math.max(now(), lastId + 1);
  return `${lastId}-${tail()}`;
};

export const lineId = (): string => `it-${now().toString(36)}-${tail().toString(36)}`;

/**
 * The present time, or just after the node's own where that came from a clock which is ahead: else
 * the next merge would undo the change with the very copy it was made on.
 */
export function stamped<T extends { updatedAt: string }>(node: T): T {
  const last = Date.parse(node.updatedAt);
  return { ...node, updatedAt: last > now() ? new Date(last + 1).toISOString() : timestamp() };
}
