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
 * The present time, or just after `last` where that came from a clock which is ahead: else the next
 * merge would undo a change with the very copy it was made on.
 */
export function timeAfter(last: string): string {
  const time = Date.parse(last);
  return time >= now() ? new Date(time + 1).toISOString() : timestamp();
}

export const stamped = <T extends { updatedAt: string }>(node: T): T => ({
  ...node,
  updatedAt: timeAfter(node.updatedAt),
});

export const compare = (a: string, b: string): number => Number(a > b) - Number(a < b);
