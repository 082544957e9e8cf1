import { useLocalSearchParams } from 'expo-router';
import { findSegment } from '#/qualitydocs/model/tree';
import { useLiveQualityDoc } from '#/qualitydocs/sync/useLiveQualityDoc';
import { type Crumb, projectRoot } from './Breadcrumb';

type Params = { pid: string; spid: string; fid: string; segid: string; home?: string };

/** The document that the screen's address names, and its nodes as far down as the address goes. */
export function usePlace() {
  const { pid = '', spid, fid, segid, home } = useLocalSearchParams<Params>();
  const live = useLiveQualityDoc(pid);
  const { sp, floor, segment } = findSegment(live.doc, spid, fid, segid);

  const toSubProject = { pid, spid, ...(home ? { home } : {}) };
  const toFloor = { ...toSubProject, fid };
  const params = { ...toFloor, segid };

  /** The way here; with `page`, on to that page of the last node. */
  function crumbs(page?: string): Crumb[] {
    const way = projectRoot(live.doc?.name ?? 'Project', pid, home);
    if (sp) way.push({ label: sp.name, pathname: '/quality2/subproject', params: toSubProject });
    if (floor) way.push({ label: floor.name, pathname: '/quality2/floor', params: toFloor });
    if (segment) way.push({ label: segment.name, pathname: '/quality2/segment', params });
    const label = page ?? way.pop()?.label ?? '';
    return [...way, { label }];
  }

  return { ...live, sp, floor, segment, toSubProject, toFloor, params, crumbs };
}

export type Place = ReturnType<typeof usePlace>;
