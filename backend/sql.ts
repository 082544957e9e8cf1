/** SQL text whose values are already quoted. Only `sql`, `ident`, `join` and `raw` make it. */
export class Sql {
  constructor(readonly text: string) {}
}

export const raw = (text: string) => new Sql(text);
export const ident = (...path: string[]) =>
  raw(path.map((name) => `"${name.replaceAll('"', '""')}"`).join('.'));
export const join = (parts: Sql[], separator = ', ') =>
  raw(parts.map((part) => part.text).join(separator));

/** `sql\`select ${value}\`` quotes every value that is not itself Sql. */
export function sql(strings: TemplateStringsArray, ...values: unknown[]): Sql {
  return raw(strings.reduce((text, next, i) => text + quote(values[i - 1]) + next));
}

function quote(value: unknown): string {
  if (value instanceof Sql) return value.text;
  if (value === null || value === undefined) return 'null';
  if (typeof value === 'number' || typeof value === 'boolean') return String(value);
  const text =
    typeof value === 'string'
      ? value
      : value instanceof Date
        ? value.toISOString()
        : JSON.stringify(value);
  return `'${text.replaceAll("'", "''")}'`;
}

/** What Postgres itself raises, or this server in its name. */
export const isPgError = (error: unknown): error is PgError =>
  error instanceof Error && 'code' in error && /^[0-9A-Z]{5}$/.test(String(error.code));

export class PgError extends Error {
  constructor(
    readonly code: string,
    message: string,
    readonly detail?: string,
    readonly hint?: string,
  ) {
    super(message);
  }
}
