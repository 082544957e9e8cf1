// A tool's parameters are written once: for the service's schema, and for reading what the model sends.

type Parameter<T> = {
  schema: { type: 'NUMBER' | 'STRING'; description?: string; enum?: string[] };
  required: boolean;
  /** Undefined for what can't be used: `fallback` then takes its place. */
  read: (sent: unknown) => T | undefined;
  fallback: T;
};

/** One with a fallback of its own may be left out. */
export const number = (description?: string, fallback?: number): Parameter<number> => ({
  schema: { type: 'NUMBER', description },
  required: fallback === undefined,
  read: (sent) => (typeof sent === 'number' && Number.isFinite(sent) ? sent : undefined),
  fallback: fallback ?? 0,
});

/** `offered` only guides the model: any text is taken. */
export const text = (offered?: string[]): Parameter<string> => ({
  schema: { type: 'STRING', enum: offered },
  required: true,
  read: (sent) => String(sent ?? ''),
  fallback: '',
});

export const choice = (
  description: string,
  keys: string[],
  fallback: string,
): Parameter<string> => ({
  schema: { type: 'STRING', description, enum: keys },
  required: true,
  read: (sent) => keys.find((key) => key === String(sent)),
  fallback,
});

type Sent = Record<string, unknown>;

export function tool<Values extends Sent>(
  name: string,
  description: string,
  parameters: { [Name in keyof Values]: Parameter<Values[Name]> },
  compute: (values: Values, sent: Sent) => object,
) {
  const all = Object.entries<Parameter<unknown>>(parameters);
  const properties = Object.fromEntries(all.map(([key, { schema }]) => [key, schema]));
  const required = all.flatMap(([key, { required }]) => (required ? key : []));

  function run(sent: Sent): object {
    // Without a note the model would state the result as that of what the user asked.
    const notes: string[] = [];
    const values = all.map(([key, { schema, read, fallback }]) => {
      const given = sent[key] ?? null;
      const value = read(given);
      if (value === undefined && given !== null) {
        const fault =
          schema.type === 'NUMBER'
            ? `${JSON.stringify(given)} is not a number`
            : `${given} is not available`;
        notes.push(`${key} ${fault}, computed with ${fallback}`);
      }
      return [key, value ?? fallback];
    });
    const result = compute(Object.fromEntries(values), sent);
    return notes.length > 0 ? { ...result, note: notes.join('; ') } : result;
  }

  return {
    declaration: { name, description, parameters: { type: 'OBJECT', properties, required } },
    run,
  };
}
