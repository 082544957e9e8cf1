/*
 * Translates between the wire formats of the realtime websocket and one `Message` shape. Text
 * frames are JSON, as a list or an object, and are validated by a schema; binary frames are cut up
 * by the lengths in their first bytes and come out as broadcasts.
 */
import type { RawData } from 'ws';
import { z } from 'zod';
import { parseShallowJson } from './limits.ts';

export type Message = {
  joinRef: string | null;
  ref: string | null;
  topic: string;
  event: string;
  payload: unknown;
};

/**
 * A missing reference and a null one both become null, so `encode` writes the field either way.
 */
const reference = z.string().nullish().default(null);
const asObject = z
  .object({
    join_ref: reference,
    ref: reference,
    topic: z.string(),
    event: z.string(),
    payload: z.unknown(),
  })
  .transform(({ join_ref: joinRef, ...message }) => ({ joinRef, ...message }));
const asArray = z
  .tuple([reference, reference, z.string(), z.string(), z.unknown()])
  .transform(([joinRef, ref, topic, event, payload]) => ({ joinRef, ref, topic, event, payload }));

/** Newer clients send a message as a list, older ones as an object. */
export const encode = ({ joinRef, ref, topic, event, payload }: Message, asList: boolean) =>
  JSON.stringify(
    asList
      ? [joinRef, ref, topic, event, payload]
      : { join_ref: joinRef, ref, topic, event, payload },
  );

/** Broadcasts arrive packed: a kind, six lengths, the texts they measure, then the payload. */
export function decode(data: RawData, isBinary: boolean): Message {
  if (!isBinary) return z.union([asArray, asObject]).parse(parseShallowJson(data.toString()));
  const bytes = Buffer.isBuffer(data) ? data : Buffer.from(data.toString());
  const isJson = bytes[6] === 1;
  // The texts start after seven header bytes. With lengths 1, 1, 5, 4 and 0 they start at 7, 8, 9
  // and 14, and the payload at 18.
  let position = 7;
  // Each call moves `position` on, so the texts must be read in the order in which they lie.
  const text = (index: number) => {
    const start = position;
    position += bytes[index] ?? 0;
    return bytes.toString('utf8', start, position);
  };
  const [joinRef, ref, topic, event] = [text(1), text(2), text(3), text(4)];
  text(5); // metadata, which nobody here needs
  const content = bytes.subarray(position);
  // Bytes that aren't JSON become base64, since `encode` can only write JSON.
  const payload = isJson ? parseShallowJson(content.toString()) : content.toString('base64');
  return {
    joinRef,
    ref,
    topic,
    event: 'broadcast',
    payload: { type: 'broadcast', event, payload },
  };
}
