/*
 * Draws a card for each stage of a segment and lets the stage fields decide what each card offers:
 * a button into the check screen, or a notice of what must come first. Nothing is kept here; a new
 * visit is saved through `open.edit`, and the cards follow from the segment that is passed in.
 */
import type { ReactNode } from 'react';
import { newCheckInstance, putCheck } from '#/qualitydocs/model/checks';
import type { Segment, Stage } from '#/qualitydocs/model/document';
import { useAction } from '#/shell/data/useAction';
import { Badge, Card, CardTitle, GhostButton, Inline, Notice, PrimaryButton, Txt } from '#/ui/kit';
import { numberedTitle } from './labels';
import type { OpenSegment } from './useSegment';
import { Visits } from './Visits';

/** The three stages. Visits wait for the start's approval, the completion for a visit. */
export function StageCards({ open, segment }: { open: OpenSegment; segment: Segment }) {
  const { beforeApproved: started, afterApproved: completed, duringChecks: visits } = segment;
  const { edit, openCheck } = open;

  const newDuring = useAction(
    async () => {
      // Made outside the edit, so that the id that is saved is also the id that is opened. If the
      // save fails, the screen stays here.
      const visit = newCheckInstance('during');
      // The check screen reads the phone's copy, and must find the visit there.
      if (await edit((segment) => putCheck(segment, visit))) openCheck('during', visit.id);
    },
    { failed: 'Save nahi hua', reloads: false },
  );
  // The primary button marks the step that is due. Once the stage is approved its button steps
  // back to a ghost, but still opens the check.
  const Start = started ? GhostButton : PrimaryButton;
  // Visits can still be added after completion.
  const Visit = completed ? GhostButton : PrimaryButton;

  return (
    <>
      <StageCard
        stage="before"
        done={started}
        tag={started ? '✓ Approved' : 'Pending'}
        hint="Kaam shuru karne se pehle (layout, safety). Ek baar approve hota hai."
      >
        <Start
          label={started ? 'View / edit Before check' : 'Open Before check'}
          onPress={() => openCheck('before')}
        />
      </StageCard>
      <StageCard
        stage="during"
        tag={`${visits.length}`}
        hint="Har visit par sirf naya kaam check kijiye + kitni qty hui likhe. Roz thoda-thoda."
      >
        {started ? (
          <>
            <Visits segment={segment} onOpen={(id) => openCheck('during', id)} />
            <Visit label="＋ New during check" action={newDuring} />
          </>
        ) : (
          <Notice tone="neutral" text="⟢ Pehle Before check approve kijiye." />
        )}
      </StageCard>
      <StageCard
        stage="after"
        done={completed}
        tag={completed ? '✓ Completed' : 'Pending'}
        hint="Kaam complete hone par final check — segment Completed + agle kaam ka approval."
      >
        {visits.length > 0 ? (
          <GhostButton
            label={completed ? 'View / edit After check' : 'Open After check'}
            onPress={() => openCheck('after')}
          />
        ) : (
          <Notice tone="neutral" text="⟢ Kam-se-kam ek During check ke baad." />
        )}
      </StageCard>
    </>
  );
}

/**
 * The frame that the three cards share, with the stage's own button or notice below the hint.
 */
function StageCard(props: {
  stage: Stage;
  tag: string;
  hint: string;
  /**
   * Only colours the badge. The during stage leaves it out, as it shows a count, and so stays
   * neutral.
   */
  done?: boolean;
  children: ReactNode;
}) {
  const { stage, tag, hint, done, children } = props;
  return (
    <Card>
      <Inline between>
        <CardTitle>{numberedTitle(stage)}</CardTitle>
        <Badge label={tag} tone={done ? 'success' : 'neutral'} />
      </Inline>
      <Txt kind="muted">{hint}</Txt>
      {children}
    </Card>
  );
}
