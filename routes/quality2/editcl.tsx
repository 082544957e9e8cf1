/*
 * Edits the checklist points of a single segment, grouped by stage. Each stage card reads its
 * lines from the segment and offers a field for a new point, while each point row keeps its three
 * texts as drafts. Adding, changing, moving and deleting all go through the `edit` function of
 * `useSegment`, which takes a function from segment to segment, so the rows hold no copy of the
 * list. An open issue on a point blocks its deletion.
 */
import { Alert } from '#/platform/alert';
import { NewPoint, PointHead } from '#/qualitydocs/builder/PointEditing';
import { type Segment, STAGES, type Stage, type StageItem } from '#/qualitydocs/model/document';
import {
  addStageLine,
  deleteStageLine,
  moveStageLine,
  openIssueOf,
  stageLines,
  updateStageLine,
} from '#/qualitydocs/model/segment';
import { lineId } from '#/qualitydocs/model/stamps';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { STAGE_TITLES } from '#/qualitydocs/segment/labels';
import { useDraft } from '#/qualitydocs/segment/useDraft';
import { type EditSegment, useSegment } from '#/qualitydocs/segment/useSegment';
import { Card, Input, Notice, Rows, SectionTitle, Stack, Txt, tones } from '#/ui/kit';

const HELP =
  'Har stage ke points edit kijiye — Point text + (i) ki "Kaise check karein (site method)" aur "Sahi value / tolerance". ↑↓ order, ✕ delete. Ye sirf is segment ke liye save hota hai.';

/**
 * Shared by the four kinds of edit on this page, so that they are saved with the same option.
 */
const KEEP = { keep: true };

export default function QualityV2EditChecklist() {
  const open = useSegment();
  const { segment, edit, unsaved } = open;
  return (
    <DocumentPage
      open={open}
      title={segment ? `Edit: ${segment.name}` : 'Edit checklist'}
      page="Edit points"
    >
      {segment && (
        <>
          <Txt kind="muted">{HELP}</Txt>
          {unsaved && <Notice tone="error" text="Save nahi hua" />}
          {STAGES.map((stage) => (
            <StagePoints key={stage} stage={stage} segment={segment} edit={edit} />
          ))}
        </>
      )}
    </DocumentPage>
  );
}

type InStage = { stage: Stage; edit: EditSegment };

/**
 * The list order is the order of the points: `number` is the position plus one and `of` the
 * length, so the head of a row can tell the first and last row from the rest.
 */
function StagePoints({ stage, segment, edit }: InStage & { segment: Segment }) {
  const points = stageLines(segment, stage);
  const add = (text: string) => {
    // The id is made once, outside the change function. If the change were applied again to a
    // newer segment, the point would keep its id instead of becoming a second one.
    const id = lineId();
    // The inner `segment` is the one `edit` supplies and deliberately hides the rendered one,
    // which may be older.
    void edit((segment) => addStageLine(segment, stage, text, '', '', id), KEEP);
  };
  return (
    <Card>
      <SectionTitle title={STAGE_TITLES[stage]} />
      <Rows>
        {points.map((point, at) => (
          <Point
            key={point.id}
            stage={stage}
            edit={edit}
            point={point}
            number={at + 1}
            of={points.length}
            hasIssue={!!openIssueOf(segment, point.id)}
          />
        ))}
      </Rows>
      <NewPoint onAdd={add} />
    </Card>
  );
}

type PointProps = InStage & { point: StageItem; number: number; of: number; hasIssue: boolean };

function Point({ stage, edit, point, number, of, hasIssue }: PointProps) {
  // Patches carry just the field that was edited, so two drafts of the same point do not overwrite
  // each other's text.
  const update = (patch: Partial<StageItem>) =>
    edit((segment) => updateStageLine(segment, stage, point.id, patch), KEEP);
  // `delta` is a relative step, resolved against the order in the segment that `edit` supplies.
  // The point is named by id, not by its position on screen.
  const move = (delta: number) =>
    edit((segment) => moveStageLine(segment, stage, point.id, delta), KEEP);
  const remove = () => {
    // Deleting is refused while an issue is open on the point, because that issue refers to the
    // point by its id. The user has to resolve it first.
    if (hasIssue)
      Alert.alert('Open issue', 'Is point par open issue hai — pehle use resolve kijiye.');
    else void edit((segment) => deleteStageLine(segment, stage, point.id), KEEP);
  };

  // The wording goes into the patch as typed, unlike the two optional fields below, which are
  // trimmed.
  const text = useDraft(point.text, (text) => update({ text }));
  // Blank input clears the field: "   " trims to an empty string and is stored as undefined, while
  // " spirit level " becomes "spirit level". The draft turns undefined back into an empty text for
  // the input.
  const method = useDraft(point.method ?? '', (typed) =>
    update({ method: typed.trim() || undefined }),
  );
  // Follows the same rule as the method, so a tolerance of spaces alone counts as no tolerance.
  const tolerance = useDraft(point.tolerance ?? '', (typed) =>
    update({ tolerance: typed.trim() || undefined }),
  );

  return (
    <Stack gap="xs">
      <PointHead number={number} of={of} onMove={move} onDelete={remove} />
      <Input grows aria-label={`Point ${number}`} {...text} />
      <Input
        grows
        placeholder="ⓘ Kaise check karein? (site method) — optional"
        style={{ borderStyle: 'dashed' }}
        {...method}
      />
      <Input
        grows
        placeholder="✔ Sahi value / tolerance — optional"
        style={{ backgroundColor: tones.success.wash }}
        {...tolerance}
      />
    </Stack>
  );
}
