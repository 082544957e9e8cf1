import { now, timestamp } from '#/platform/clock';
import { randomInt } from '#/platform/random';

const tail = () => randomInt(1_000_000_001);

/** A node's id. It begins with the time, so that ids sort in the order of their making. */
export const uid = (): string => `${now()}-${tail()}`;

export const lineId = (): string => `it-${now().toString(36)}-${tail().toString(36)}`;

/** Dates in a document are UTC dates. */
export const today = (): string => timestamp().slice(0, 10);

export const stamped = <T extends { updatedAt: string }>(node: T): T => ({
  ...node,
  updatedAt: timestamp(),
});
