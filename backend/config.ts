/*
 * Reads a project's `config.toml` into a typed object, where the schema checks values, fills in
 * defaults and turns durations into seconds.
 */
import { existsSync, readFileSync } from 'node:fs';
import { join as path } from 'node:path';
import { parse } from 'smol-toml';
import { z } from 'zod';

/** "1m30s" as a number of seconds. */
const duration = z
  .string()
  .regex(/^(\d+h)?(\d+m)?(\d+s)?$/)
  .transform((text) =>
    [...text.matchAll(/(\d+)([hms])/g)].reduce(
      (sum, [, count, unit]) => sum + Number(count) * { h: 3600, m: 60, s: 1 }[unit as 'h'],
      0,
    ),
  );

/**
 * `prefault` feeds its value through the schema: `{}` still receives the inner defaults, and '60s'
 * becomes 60. With `default` the value would be taken as it stands. Keys that aren't listed here
 * are dropped.
 */
const schema = z.object({
  api: z.object({ max_rows: z.number().default(1000) }).prefault({}),
  auth: z
    .object({
      jwt_expiry: z.number().default(3600),
      minimum_password_length: z.number().default(6),
      email: z
        .object({
          otp_expiry: z.number().default(3600),
          max_frequency: duration.prefault('60s'),
        })
        .prefault({}),
    })
    .prefault({}),
  functions: z.record(z.string(), z.object({ verify_jwt: z.boolean().default(true) })).default({}),
});
export type Config = z.infer<typeof schema>;

/** What this backend heeds of a project's `config.toml`, with the platform's defaults. */
export function readConfig(project: string): Config {
  const file = path(project, 'config.toml');
  // A missing file counts as an empty one. Broken TOML throws from `parse` itself, without the
  // file's name.
  const result = schema.safeParse(existsSync(file) ? parse(readFileSync(file, 'utf8')) : {});
  if (!result.success) throw new Error(`${file}: ${z.prettifyError(result.error)}`);
  return result.data;
}
