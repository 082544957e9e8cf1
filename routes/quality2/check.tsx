/*
 * Shows one quality check of a segment for the stage named in the address, and saves answers,
 * notes and signatures as they are entered. Everything the user enters goes through `changeCheck`,
 * which applies a change function to the newest segment and puts the result back in the document.
 * The form, its lines and the sign-off therefore pass functions down rather than finished checks.
 * Finishing flushes the two text drafts first and then runs the close action. Once the stage is
 * locked, `changeCheck` returns the segment untouched and the finish button gives way to a notice.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { num } from '#/i18n/numbers';
import { CheckLine, type SetLine } from '#/qualitydocs/checks/CheckLine';
import { SignOff } from '#/qualitydocs/checks/SignOff';
import { useCloseCheck } from '#/qualitydocs/checks/useCloseCheck';
import { VisitCards } from '#/qualitydocs/checks/VisitCards';
import { GuidanceSheet } from '#/qualitydocs/guides/GuidanceSheet';
import {
  answerLine,
  checkProgress,
  findCheck,
  isLocked,
  newCheckInstance,
  putCheck,
  withQuantity,
} from '#/qualitydocs/model/checks';
import {
  type CheckInstance,
  type Segment,
  STAGES,
  type Stage,
  type StageItem,
} from '#/qualitydocs/model/document';
import { stageLines } from '#/qualitydocs/model/segment';
import { stamped } from '#/qualitydocs/model/stamps';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { useDraft } from '#/qualitydocs/segment/useDraft';
import { type OpenSegment, useSegment } from '#/qualitydocs/segment/useSegment';
import { useData } from '#/shell/data/queries';
import { driveConnection, isDriveConfigured } from '#/shell/drive/connection';
import { Bar, Card, EmptyState, Inline, Notice, PrimaryButton, Txt } from '#/ui/kit';

/**
 * `locked` is optional because the during stage has no wording of its own for a locked state.
 */
const TEXTS: Record<Stage, { label: string; action: string; locked?: string }> = {
  before: { label: 'Before check', action: '✓ Approve start of work', locked: 'Start approved' },
  during: { label: 'During check', action: '✓ Submit during check' },
  after: { label: 'After check', action: '✓ Mark segment Completed', locked: 'Completed' },
};

/**
 * Callers describe a change instead of handing over a finished check, so a change built from an
 * older render still lands on the newest check.
 */
type ChangeCheck = (change: (check: CheckInstance) => CheckInstance) => void;

export default function QualityV2Check() {
  const { stage: asked, checkid } = useLocalSearchParams<{ stage: string; checkid?: string }>();
  // A missing or unknown stage in the address falls back to the before check, so `TEXTS[stage]`
  // below always finds an entry.
  const stage = STAGES.find((one) => one === asked) ?? 'before';
  // The key remounts the page when the stage or visit changes. Without it `fresh`, which is
  // created once per mount, would keep the check of the previous stage.
  return <StageCheck key={`${stage}:${checkid}`} stage={stage} visitId={checkid} />;
}

function StageCheck({ stage, visitId }: { stage: Stage; visitId?: string }) {
  const open = useSegment();
  const { segment, edit } = open;
  const { label } = TEXTS[stage];
  // A before or after check enters the document with its first change. Two members may begin it
  // offline: it has the same id on both phones, and so have its issues.
  const [fresh] = useState(() =>
    stage === 'during' ? null : newCheckInstance(stage, `${open.params.segid}-${stage}`),
  );
  // `fresh` is null for a during visit, so a visit that cannot be found leaves `check` empty and
  // the form is not drawn. A before or after check that is not stored yet shows `fresh` instead.
  const check = segment && (findCheck(segment, stage, visitId) ?? fresh);

  const changeCheck: ChangeCheck = (change) =>
    edit(
      (newest) => {
        // The check is looked up again in the newest segment, since the one from the render may
        // lack answers that arrived in between. `fresh` serves until the check has been stored by
        // its first change.
        const check = findCheck(newest, stage, visitId) ?? fresh;
        // The lock is tested on the newest segment too: a stage may have been locked after this
        // page was drawn. Returning `newest` itself leaves the segment as it was.
        return check && !isLocked(newest, stage) ? putCheck(newest, change(check)) : newest;
      },
      { keep: true },
    );

  return (
    <DocumentPage open={open} title={segment ? `${segment.name} · ${label}` : label} page={label}>
      {segment && check && (
        <CheckForm open={open} segment={segment} check={check} changeCheck={changeCheck} />
      )}
    </DocumentPage>
  );
}

type Props = { segment: Segment; check: CheckInstance; changeCheck: ChangeCheck };

function CheckForm({ open, segment, check, changeCheck }: Props & { open: OpenSegment }) {
  const texts = TEXTS[check.stage];
  const isVisit = check.stage === 'during';
  const locked = isLocked(segment, check.stage);
  const { pct, done, lines, issues } = checkProgress(segment, check);

  // The text is kept as a draft while typing; the change goes through `stamped`, whereas the
  // quantity below leaves its update to `withQuantity`.
  const coverage = useDraft(check.coverage ?? '', (coverage) =>
    changeCheck((check) => stamped({ ...check, coverage })),
  );
  // A quantity of 0 or none shows as an empty field, so the placeholder state and zero look alike;
  // 12 shows as "12". The typed text is turned into a number by `num` before it is stored.
  const quantity = useDraft(`${check.qtyCovered || ''}`, (typed) =>
    changeCheck((check) => withQuantity(check, num(typed))),
  );
  const close = useCloseCheck(open, segment, check);
  const finish = () => {
    // A button takes its tap while the keyboard is still in a field.
    coverage.onBlur();
    // Both drafts are handed over before `close.run()`, so that text still being typed reaches the
    // check ahead of the closing.
    quantity.onBlur();
    void close.run();
  };

  return (
    <>
      <Card>
        <Inline gap="md">
          <Txt kind="title">{`${pct}%`}</Txt>
          <Txt kind="small" grow>
            {`${texts.label} · ${done}/${lines} checked${issues > 0 ? ` · ⚠ ${issues} issue` : ''}`}
          </Txt>
        </Inline>
        <Bar value={pct} tone="success" />
      </Card>
      {locked && (
        <Notice text="🔒 Approved & locked — ab edit nahi hoga. Sirf open issues resolve ho sakte hain (segment page se)." />
      )}
      {isVisit && (
        <VisitCards
          open={open}
          segment={segment}
          visitId={check.id}
          coverage={coverage}
          quantity={quantity}
        />
      )}
      <Lines segment={segment} check={check} changeCheck={changeCheck} />
      <SignOff
        signers={check.signatures}
        locked={locked}
        onChange={(change) =>
          changeCheck((check) => ({ ...check, signatures: change(check.signatures) }))
        }
      />
      {locked ? (
        <Notice tone="success" text={`✓ ${texts.locked} — locked.`} />
      ) : (
        <PrimaryButton label={texts.action} loading={close.busy} onPress={finish} />
      )}
      {open.unsaved ? (
        <Notice tone="error" text="Save nahi hua" />
      ) : (
        <Txt kind="muted" center>
          {`✓ Auto-saved on this device.${isVisit ? ' Pichla kaam dobara check mat kijiye — sirf naya.' : ''}`}
        </Txt>
      )}
    </>
  );
}

function Lines({ segment, check, changeCheck }: Props) {
  // Holds the line whose guidance was asked for; null means no sheet. The segment's `checklistId`
  // is merged in when the sheet is drawn, as the line is passed without it.
  const [guided, setGuided] = useState<StageItem | null>(null);
  // `withoutDrive` below compares with exactly `false`, so while the connection state is still
  // loading the lines are not treated as lacking a drive.
  const { data } = useData({ drive: driveConnection() });
  const lines = stageLines(segment, check.stage);

  // A line can be changed with a plain patch or with a function over its photos. The function
  // receives the photos of the newest check, or an empty list if the line has no response yet. Two
  // photos added in quick succession thus extend the same list: from [a], adding b and then c
  // gives [a, b, c], where a ready-made list could drop b.
  const setLine: SetLine = (id, change) =>
    changeCheck((check) =>
      answerLine(
        check,
        id,
        typeof change === 'function'
          ? { photos: change(check.responses[id]?.photos ?? []) }
          : change,
      ),
    );

  // Stands after the hooks because React needs the same hooks on each render, and the line count
  // can change from zero while the page is open.
  if (lines.length === 0)
    return (
      <EmptyState
        icon="checklist"
        text='Is stage me koi point nahi. "Edit points" se add kijiye.'
      />
    );
  return (
    <>
      {lines.map((line, at) => (
        <CheckLine
          key={line.id}
          line={line}
          number={at + 1}
          response={check.responses[line.id]}
          locked={isLocked(segment, check.stage)}
          withoutDrive={isDriveConfigured && data?.drive === false}
          setLine={setLine}
          onGuidance={setGuided}
        />
      ))}
      <GuidanceSheet
        point={guided && { ...guided, checklistId: segment.checklistId }}
        onClose={() => setGuided(null)}
      />
    </>
  );
}
