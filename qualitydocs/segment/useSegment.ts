/*
 * Ties a screen to one segment: it adds to what `usePlace` gives an edit that reaches only this
 * segment in the document, and a way to its check screen, both aimed by the ids in the address.
 */
import { router } from 'expo-router';
import type { Segment, Stage } from '#/qualitydocs/model/document';
import { patchSegment } from '#/qualitydocs/model/tree';
import { usePlace } from '#/qualitydocs/page/usePlace';
import type { ChangeOptions } from '#/qualitydocs/sync/openDocument';

export type EditSegment = (
  change: (segment: Segment) => Segment,
  options?: ChangeOptions,
) => Promise<boolean>;

/** The activity that the screen's address names, and the ways from it. */
export function useSegment() {
  const place = usePlace();
  const { params, change } = place;
  const { spid, fid, segid } = params;

  const edit: EditSegment = (changeSegment, options) =>
    change((doc) => patchSegment(doc, spid, fid, segid, changeSegment), options);

  return {
    ...place,
    edit,
    // The visits need a `checkid` to tell them apart; the before and after checks go without.
    openCheck: (stage: Stage, checkid?: string) =>
      router.push({
        pathname: '/quality2/check',
        params: { ...params, stage, ...(checkid ? { checkid } : {}) },
      }),
  };
}

export type OpenSegment = ReturnType<typeof useSegment>;
