/*
 * Lists the checks of a segment as checkboxes and hands the ticked ones to `onShare`. What it
 * remembers are the ids that were left out, not those chosen; the boxes, the toggle for all and
 * the shared selection are each worked out from that one list. A stage without a check shows as a
 * disabled box.
 */
import { useState } from 'react';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import { findCheck, segmentChecks, visitsByDate } from '#/qualitydocs/model/checks';
import type { CheckInstance, Segment } from '#/qualitydocs/model/document';
import type { ReportSelection } from '#/qualitydocs/report/segmentReport';
import {
  Checkbox,
  GhostButton,
  Inline,
  PrimaryButton,
  SectionTitle,
  Sheet,
  Stack,
  TextButton,
  Txt,
} from '#/ui/kit';
import { numberedTitle, visitQuantity } from './labels';

/** Asks which checks go into the report. Every opening starts with all of them. */
export function PdfSelectModal(props: {
  visible: boolean;
  segment: Segment;
  onShare: (selection: ReportSelection) => void;
  onClose: () => void;
}) {
  const { visible, segment, onShare, onClose } = props;
  const [leftOut, setLeftOut] = useState<string[]>([]);
  // Clears the list while the sheet is hidden, since the component can stay mounted between
  // openings. The length test is needed: setting a new empty array at each render would never
  // stop.
  if (!visible && leftOut.length > 0) setLeftOut([]);

  const checks = segmentChecks(segment);
  const visits = visitsByDate(segment);
  // A missing check counts as not chosen, so its stage goes into the selection as false.
  const chosen = (check: CheckInstance | null) => !!check && !leftOut.includes(check.id);
  const all = checks.every(chosen);

  const choice = (check: CheckInstance | null) => ({
    value: chosen(check),
    disabled: !check,
    onChange: (on: boolean) =>
      check && setLeftOut(on ? leftOut.filter((id) => id !== check.id) : [...leftOut, check.id]),
  });
  const single = (stage: 'before' | 'after') => {
    const check = findCheck(segment, stage);
    const hint = check ? undefined : 'Abhi nahi bhara';
    return <Checkbox label={numberedTitle(stage)} hint={hint} {...choice(check)} />;
  };
  // With visits a and b, unticking b makes the list [b] and the label turns to select all; a press
  // then empties it.
  const toggleAll = () => setLeftOut(all ? checks.map(({ id }) => id) : []);
  const share = () =>
    onShare({
      before: chosen(segment.beforeCheck),
      after: chosen(segment.afterCheck),
      duringIds: visits.filter(chosen).map(({ id }) => id),
    });

  return (
    <Sheet
      dismissable
      title="PDF me kya add karein?"
      visible={visible}
      onClose={onClose}
      footer={
        <Stack gap="sm">
          <PrimaryButton label="🖨 Share selected PDF" onPress={share} />
          <GhostButton label="Cancel" tone="neutral" onPress={onClose} />
        </Stack>
      }
    >
      <Stack gap="xs">
        <Inline>
          <TextButton label={all ? '☑ Deselect all' : '☐ Select all'} onPress={toggleAll} />
        </Inline>
        {single('before')}
        <SectionTitle title={numberedTitle('during')} />
        {visits.length === 0 && <Txt kind="muted">Koi visit nahi.</Txt>}
        {visits.map((visit) => (
          <Checkbox
            key={visit.id}
            label={`📅 ${prettyDate(visit.date)}`}
            hint={joined(visit.coverage, visitQuantity(segment, visit))}
            {...choice(visit)}
          />
        ))}
        {single('after')}
      </Stack>
    </Sheet>
  );
}
