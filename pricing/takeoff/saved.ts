// Take-offs live on this phone only. Each scope ("global", "project:<id>") has a list of its own.

import * as v from '@badrap/valita';
import { now } from '#/platform/clock';
import { randomInt } from '#/platform/random';
import { succeeded } from '#/platform/succeeded';
import { lenient } from '#/shell/data/lenient';
import { query } from '#/shell/data/queries';
import { latestFirst, phoneTable } from '#/shell/storage/phone';
import { AccurateInput } from './input';

/**
 * What the index holds for each take-off, enough to list it without reading the whole item.
 */
const AccEstimateEntry = v.object({
  id: v.string(),
  name: v.string(),
  total: lenient(v.number(), 0),
  updatedAt: lenient(v.string(), ''),
});
export type AccEstimateEntry = v.Infer<typeof AccEstimateEntry>;

const AccEstimate = AccEstimateEntry.extend({
  input: AccurateInput,
  rates: v.record(v.number()),
  unit: lenient(v.union(v.literal('m'), v.literal('ft')), 'm' as const),
});
export type AccEstimate = v.Infer<typeof AccEstimate>;

/**
 * Built anew on each call, as it holds no more than the key names and shapes. The dot after the
 * scope keeps `project:1` and `project:11` apart.
 */
const tableOf = (scope: string) =>
  phoneTable<AccEstimate, AccEstimateEntry>({
    index: `accEst.${scope}.index`,
    keyOf: (id) => `accEst.${scope}.item.${id}`,
    shape: AccEstimate,
    // Picks the fields by name, so that the input and the rates don't swell the index.
    summary: ({ id, name, total, updatedAt }) => ({ id, name, total, updatedAt }),
    summaryShape: AccEstimateEntry,
  });

/** Newest first. A store that can't be read throws: that is no empty list. */
export const listAccEstimates = async (scope: string) =>
  (await tableOf(scope).list()).sort(latestFirst);
export const accEstimatesOf = query('accEstimates', listAccEstimates);

export const getAccEstimate = (scope: string, id: string) => tableOf(scope).get(id);

/**
 * Resolves to false when the store fails instead of rejecting, so callers have to look at the
 * result.
 */
export const saveAccEstimate = (scope: string, estimate: AccEstimate) =>
  succeeded(tableOf(scope).save(estimate));

export const deleteAccEstimate = (scope: string, id: string) =>
  succeeded(tableOf(scope).remove(id));

/**
 * The random part makes it unlikely that two ids made at the same moment are alike.
 */
export const newAccId = () => `${now().toString(36)}-${randomInt(36 ** 6).toString(36)}`;
