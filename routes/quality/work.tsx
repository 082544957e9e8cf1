/*
 * Shows one work with its quantities, its progress, tiles for its units and a PDF report. The two
 * quantities are edited as drafts that write back to the stored work. Progress and tiles read that
 * stored work, while the report reads the drafts, so the two can differ for as long as a quantity
 * is still being typed.
 */
import { router } from 'expo-router';
import { num } from '#/i18n/numbers';
import type { FloorV1, ProjectV1, WorkV1 } from '#/qualitydocs/older/model';
import { changeWork, type Place, useOpenProject } from '#/qualitydocs/older/openProject';
import { Percent } from '#/qualitydocs/older/Percent';
import { ProjectPage } from '#/qualitydocs/older/ProjectPage';
import { workItems, workProgress } from '#/qualitydocs/older/progress';
import { UnitTiles } from '#/qualitydocs/older/UnitTiles';
import { exportWorkPdf } from '#/qualitydocs/older/workReport';
import { useDraft } from '#/qualitydocs/segment/useDraft';
import { useAction } from '#/shell/data/useAction';
import { share } from '#/shell/share';
import {
  Card,
  Columns,
  GhostButton,
  Inline,
  NumberField,
  PrimaryButton,
  Row,
  SectionTitle,
  TextField,
  Txt,
} from '#/ui/kit';

/**
 * The body waits for project, floor and work together, so `Work` can take them as present. The ids
 * in `place` go along for writes and links.
 */
export default function QualityWork() {
  const { place, project, floor, work } = useOpenProject();
  return (
    <ProjectPage title={work?.name ?? 'Work'}>
      {project && floor && work && (
        <Work place={place} project={project} floor={floor} work={work} />
      )}
    </ProjectPage>
  );
}

function Work(props: { place: Place; project: ProjectV1; floor: FloorV1; work: WorkV1 }) {
  const { place, project, floor, work } = props;
  // Comes from the stored work, so the percentage and the tiles follow a quantity once its draft
  // is written.
  const { executedQty, unitsComplete, pct } = workProgress(work);
  // Each quantity has its own draft, so the two fields are edited and written separately.
  const total = useQuantity(place, work, 'totalQty');
  const executed = useQuantity(place, work, 'executedQty');
  // A tap on a button doesn't end a phone's editing: the report takes what the fields show.
  const typed = { ...work, totalQty: num(total.value), executedQty: num(executed.value) };
  // With 20 stored and 25 in the field, the report gets 25. The merged copy goes to the report and
  // is not itself saved.
  const print = useAction(
    () => share('Export failed', () => exportWorkPdf(project, floor.name, typed)),
    { failed: 'Export failed', reloads: false },
  );
  // The tiles go by the executed quantity, not the total: with 20 planned and 8 executed, `count`
  // is 8. At zero a hint to enter the quantity takes their place. The unit of measure is shown but
  // can't be edited here.
  return (
    <>
      <Card>
        <Row title={work.name} meta={[floor.name, work.checklistTitle]} />
        <Columns>
          <NumberField label="Total qty" placeholder="0" {...total} />
          <NumberField label="Executed qty" placeholder="0" {...executed} />
          <TextField label="Unit" readOnly value={work.unit} />
        </Columns>
        <Inline between>
          <Txt>
            Checked:{' '}
            <Txt kind="strong" tone="success">
              {unitsComplete}
            </Txt>
            {` / ${executedQty} executed`}
          </Txt>
          <Percent pct={pct} />
        </Inline>
      </Card>
      <GhostButton
        label={`✎ Edit checklist points (${workItems(work).length})`}
        onPress={() => router.push({ pathname: '/quality/editcl', params: place })}
      />
      <SectionTitle title="Units — tap to check each one" />
      {executedQty > 0 ? (
        <UnitTiles place={place} work={work} count={executedQty} />
      ) : (
        <Txt kind="muted">
          Executed qty daaliye (kitne ban gaye), fir har unit ka checklist khulega.
        </Txt>
      )}
      <PrimaryButton label="🖨 Work report (PDF)" action={print} />
    </>
  );
}

/**
 * A stored 0 becomes an empty draft, so the placeholder shows and typing doesn't start behind a
 * zero; 8 becomes "8". The write replaces just the named field on the work it is handed, so saving
 * the total leaves the executed quantity as it was. It calls a hook, so `Work` must call it
 * unconditionally and in a fixed order.
 */
const useQuantity = (place: Place, work: WorkV1, name: 'totalQty' | 'executedQty') =>
  useDraft(`${work[name] || ''}`, (typed) =>
    changeWork(place, (old) => ({ ...old, [name]: num(typed) })),
  );
