import type { MiddlewareHandler } from 'hono';
import { bodyLimit } from 'hono/body-limit';
import { HttpError } from './http-error.ts';

export const megabyte = 1024 * 1024;
const deepest = 64;

/** Refuses a larger body before it is read. */
export function limitBody(maxSize: number): MiddlewareHandler {
  const onError = () => {
    throw new HttpError(413, { message: `The request is larger than ${maxSize} bytes` });
  };
  // The library's check opens the body as a stream, which is slow: it gets only those of unknown length.
  const whileReading = bodyLimit({ maxSize, onError });
  return (c, next) => {
    if (c.req.header('transfer-encoding')) return whileReading(c, next);
    return Number(c.req.header('content-length')) > maxSize ? onError() : next();
  };
}

/** `JSON.parse`, but for nesting so deep that it would overflow the stack, here or in the database. */
export function parseShallowJson(text: string): unknown {
  const value: unknown = JSON.parse(text);
  // The text is measured, not the value: of two equal keys only one is parsed, but the database gets both.
  let [depth, isInString] = [0, false];
  for (let i = 0; i < text.length; i++) {
    const character = text[i];
    if (character === '\\') i++;
    else if (character === '"') isInString = !isInString;
    else if (isInString) continue;
    else if (character === '[' || character === '{') depth++;
    else if (character === ']' || character === '}') depth--;
    if (depth > deepest) throw new SyntaxError(`JSON is nested more than ${deepest} levels deep`);
  }
  return value;
}
