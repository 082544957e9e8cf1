/*
 * Shows one segment as a whole: its progress, the cards for its check stages, its open issues and
 * the tools for editing points and sharing a PDF. The parts draw on a single `useSegment` result,
 * so they show the same state of the document. Figures and the issue list are derived from the
 * segment at render time. The PDF takes two steps: a dialog collects the selection, and the export
 * then runs with it.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { formatQty } from '#/i18n/numbers';
import { openIssues } from '#/qualitydocs/model/checks';
import type { ProjectV2, Segment } from '#/qualitydocs/model/document';
import { segmentProgress } from '#/qualitydocs/model/progress';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { exportSegmentPdf, type ReportSelection } from '#/qualitydocs/report/segmentReport';
import { IssueRow } from '#/qualitydocs/segment/IssueRow';
import { PdfSelectModal } from '#/qualitydocs/segment/PdfSelectModal';
import { StageCards } from '#/qualitydocs/segment/StageCards';
import { type OpenSegment, useSegment } from '#/qualitydocs/segment/useSegment';
import { OpenBadge, StatusPill } from '#/qualitydocs/tree/status';
import { share } from '#/shell/share';
import {
  Bar,
  Buttons,
  Card,
  GhostButton,
  Hero,
  Inline,
  Rows,
  SectionTitle,
  Stack,
  Txt,
} from '#/ui/kit';

export default function QualityV2Segment() {
  const open = useSegment();
  // Both can be absent, for instance while loading, so the body is drawn only once both exist and
  // the parts below need no checks of their own.
  const { doc, segment } = open;
  return (
    <DocumentPage open={open} title={segment?.name ?? 'Segment'}>
      {doc && segment && (
        <>
          <Head segment={segment} />
          <StageCards open={open} segment={segment} />
          <Issues open={open} segment={segment} />
          <Tools open={open} doc={doc} segment={segment} />
        </>
      )}
    </DocumentPage>
  );
}

function Head({ segment }: { segment: Segment }) {
  // The bar and quantity line appear only if `totalQty` is above zero, since a share of nothing
  // has no meaning. Of the two quantities just the total carries the unit, so 40 of 100 with unit
  // "sqm" shows the unit once, after the 100.
  const { status, pct, qtyDone, totalQty, visits, openIssueCount } = segmentProgress(segment);
  // Any level other than `basic` is shown as advanced.
  const level = segment.level === 'basic' ? '👷 Basic' : '🎓 Advanced';
  return (
    <Hero title={`${segment.icon} ${segment.name}`} meta={[`${segment.checklistTitle} · ${level}`]}>
      <Stack gap="sm">
        <Inline wrap>
          <StatusPill status={status} />
          <OpenBadge count={openIssueCount} />
        </Inline>
        {totalQty > 0 && (
          <>
            <Bar value={pct} tone={status === 'completed' ? 'success' : 'warning'} />
            <Txt kind="small">
              {`${formatQty(qtyDone)}/${formatQty(totalQty, segment.qtyUnit)} done · ${visits} during-visits`}
            </Txt>
          </>
        )}
      </Stack>
    </Hero>
  );
}

function Issues({ open, segment }: { open: OpenSegment; segment: Segment }) {
  // Collected from the segment on each render, so an issue leaves the list and the number in the
  // title as soon as it is resolved.
  const issues = openIssues(segment);
  return (
    <>
      <SectionTitle title={`Open issues (${issues.length})`} />
      <Card>
        {issues.length === 0 ? (
          <Txt kind="muted">Koi open issue nahi. 👍</Txt>
        ) : (
          <Rows>
            {issues.map((issue) => (
              <IssueRow key={issue.id} open={open} issue={issue} />
            ))}
          </Rows>
        )}
      </Card>
    </>
  );
}

function Tools({ open, doc, segment }: { open: OpenSegment; doc: ProjectV2; segment: Segment }) {
  // `params` are the route parameters of this segment and are passed on unchanged, so that the
  // page for editing points opens the same one.
  const { sp, floor, params } = open;
  const [choosing, setChoosing] = useState(false);
  const print = (selection: ReportSelection) => {
    // The dialog is closed before the export starts, so it does not stay open over the share sheet
    // or over an error message.
    setChoosing(false);
    // The export is not awaited here; `share` receives the error title along with the work. A
    // missing sub-project or floor is passed as an empty name, as the report expects text.
    void share('Export failed', () =>
      exportSegmentPdf(doc, sp?.name ?? '', floor?.name ?? '', segment, selection),
    );
  };
  return (
    <>
      <Buttons>
        <GhostButton
          label="✎ Edit points"
          onPress={() => router.push({ pathname: '/quality2/editcl', params })}
        />
        <GhostButton label="🖨 Share PDF" onPress={() => setChoosing(true)} />
      </Buttons>
      <PdfSelectModal
        visible={choosing}
        segment={segment}
        onShare={print}
        onClose={() => setChoosing(false)}
      />
    </>
  );
}
