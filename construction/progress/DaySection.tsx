/*
 * Shows a day's work, labour or material, one tab at a time. The first tab comes from seg, or else
 * from the module variable that remembers the last choice, and is then checked against the tabs
 * this viewer is offered.
 */
import { useEffect, useState } from 'react';
import { ClientLabourStrip, LabourSection } from '#/construction/labour/LabourSection';
import { MaterialSection } from '#/construction/materials/day/MaterialSection';
import { type Day, Tabs } from '#/ui/kit';
import { WorkSection } from './WorkSection';

const TABS = [
  { key: 'work', label: '🔨 Work' },
  { key: 'labour', label: '👷 Labour' },
  { key: 'material', label: '🧱 Material' },
] as const;
type Tab = (typeof TABS)[number]['key'];

const HIGHLIGHT_TIME = 4_000;

// One for all projects, until the app stops.
let lastTab: Tab = 'work';

/** A day's records under their tabs. With `seg` it opens on the work of that segment. */
export function DaySection({ day, canEdit, seg }: { day: Day; canEdit: boolean; seg?: string }) {
  const date = day.value;
  const [chosen, setChosen] = useState(seg ? 'work' : lastTab);
  // Only the first seg counts: a later change of the prop moves neither the highlight nor the tab.
  const [highlightSeg, setHighlightSeg] = useState(seg);

  useEffect(() => {
    lastTab = chosen;
  }, [chosen]);

  // Runs once per mount and ends the highlight after 4 seconds; the cleanup stops the timer if the
  // section closes sooner.
  useEffect(() => {
    const timer = setTimeout(() => setHighlightSeg(undefined), HIGHLIGHT_TIME);
    return () => clearTimeout(timer);
  }, []);

  const offered = TABS.filter(({ key }) => canEdit || key !== 'material');
  // The remembered tab can be 'material' from a project the user may edit. Where canEdit is false
  // that tab is not offered, so work shows instead, while chosen keeps its value.
  const tab = offered.some(({ key }) => key === chosen) ? chosen : 'work';
  return (
    <>
      <Tabs options={offered} value={tab} onChange={setChosen} />
      {tab === 'work' && <WorkSection day={day} canEdit={canEdit} highlightSeg={highlightSeg} />}
      {tab === 'labour' &&
        (canEdit ? <LabourSection date={date} /> : <ClientLabourStrip date={date} />)}
      {tab === 'material' && <MaterialSection day={day} />}
    </>
  );
}
