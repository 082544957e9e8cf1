import { router, useLocalSearchParams } from 'expo-router';
import { type Crumb, projectRoot } from '../Breadcrumb';
import type { Segment, Stage } from '../model/document';
import { findSegment, patchSegment } from '../model/tree';
import type { ChangeOptions } from '../sync/openDocument';
import { useLiveQualityDoc } from '../useLiveQualityDoc';

export type EditSegment = (
  change: (segment: Segment) => Segment,
  options?: ChangeOptions,
) => Promise<boolean>;

type Params = { pid: string; spid: string; fid: string; segid: string; home?: string };

/** The activity that the screen's address names, and the ways from it. */
export function useSegment() {
  const { pid = '', spid, fid, segid, home } = useLocalSearchParams<Params>();
  const { doc, loading, unsaved, change } = useLiveQualityDoc(pid);
  const { sp, floor, segment } = findSegment(doc, spid, fid, segid);
  const params = { pid, spid, fid, segid, ...(home ? { home } : {}) };

  const edit: EditSegment = (changeSegment, options) =>
    change((doc) => patchSegment(doc, spid, fid, segid, changeSegment), options);

  /** The way here; with `page`, on to that page of the activity. */
  function crumbs(page?: string): Crumb[] {
    const label = segment?.name ?? '';
    return [
      ...projectRoot(doc?.name ?? '', pid, home),
      {
        label: sp?.name || 'Sub-project',
        pathname: '/quality2/subproject',
        params: { pid, spid, home },
      },
      {
        label: floor?.name || 'Floor',
        pathname: '/quality2/floor',
        params: { pid, spid, fid, home },
      },
      ...(page ? [{ label, pathname: '/quality2/segment', params }, { label: page }] : [{ label }]),
    ];
  }

  return {
    doc,
    sp,
    floor,
    segment,
    loading,
    unsaved,
    params,
    edit,
    crumbs,
    openCheck: (stage: Stage, checkid?: string) =>
      router.push({
        pathname: '/quality2/check',
        params: { ...params, stage, ...(checkid ? { checkid } : {}) },
      }),
  };
}

export type OpenSegment = ReturnType<typeof useSegment>;
