import { HttpError } from '../http-error.ts';

/** Refuses as the hosted auth service does. */
export function fail(status: number, code: string, message: string, extra: object = {}): never {
  throw new HttpError(status, { code: status, error_code: code, msg: message, ...extra });
}
