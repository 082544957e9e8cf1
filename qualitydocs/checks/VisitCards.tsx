/*
 * Shows the place and quantity fields of a visit, the running total of its segment and the issues
 * that other checks left open. The fields work on the drafts passed in, while the total and the
 * issues are read from the segment, so typing moves them only once a changed segment comes back as
 * a prop.
 */
import { formatQty } from '#/i18n/numbers';
import { openIssues } from '#/qualitydocs/model/checks';
import type { Segment } from '#/qualitydocs/model/document';
import { segmentProgress } from '#/qualitydocs/model/progress';
import { IssueRow } from '#/qualitydocs/segment/IssueRow';
import type { Draft } from '#/qualitydocs/segment/useDraft';
import type { OpenSegment } from '#/qualitydocs/segment/useSegment';
import { Card, CardTitle, Inline, NumberField, Panel, Rows, TextField, Txt, tones } from '#/ui/kit';

/** What only a visit has: where and how much, and what other checks have left open. */
export function VisitCards(props: {
  open: OpenSegment;
  segment: Segment;
  visitId: string;
  coverage: Draft;
  quantity: Draft;
}) {
  const { open, segment, visitId, coverage, quantity } = props;
  // A total that is zero or absent shows as a dash, so 4 done without a total reads 4/—.
  const { qtyDone, totalQty } = segmentProgress(segment);
  // Issues raised by this very visit are left out, and the whole card goes when no others remain.
  const prior = openIssues(segment).filter((issue) => issue.raisedInCheckId !== visitId);
  return (
    <>
      <Card>
        <TextField
          label="Ye check kaha ho raha hai?"
          placeholder="e.g. Footing 1 to 5"
          {...coverage}
        />
        <NumberField
          label={`Is visit me kitna kaam hua? (${segment.qtyUnit})`}
          placeholder="0"
          {...quantity}
        />
        <Panel>
          <Inline>
            <Txt kind="label" grow>
              Total executed
            </Txt>
            <Txt kind="figure">{`${formatQty(qtyDone)}/${totalQty ? formatQty(totalQty) : '—'}`}</Txt>
            <Txt kind="muted">{segment.qtyUnit}</Txt>
          </Inline>
        </Panel>
      </Card>
      {prior.length > 0 && (
        <Card>
          <CardTitle style={{ color: tones.error.strong }}>
            {`⚠ Pichli visits ke open issues (${prior.length}) — revise kijiye`}
          </CardTitle>
          <Rows>
            {prior.map((issue) => (
              <IssueRow key={issue.id} onSite open={open} issue={issue} />
            ))}
          </Rows>
        </Card>
      )}
    </>
  );
}
