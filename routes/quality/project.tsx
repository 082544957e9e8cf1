/*
 * Shows a project's floors with the works on each, and lets the user add and delete floors and
 * remove works. The ids of the project and floor are passed down to the cards and rows, which need
 * them to address their writes and links. Writes go through `changeProject` as functions that
 * build a new project from the old one; adding or opening a work leads to another page.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { formatQty } from '#/i18n/numbers';
import { patchWorks, without } from '#/qualitydocs/older/edits';
import { type FloorV1, newFloor, type WorkV1 } from '#/qualitydocs/older/model';
import { changeProject, useOpenProject } from '#/qualitydocs/older/openProject';
import { Percent } from '#/qualitydocs/older/Percent';
import { ProjectPage } from '#/qualitydocs/older/ProjectPage';
import { workProgress } from '#/qualitydocs/older/progress';
import {
  Card,
  EmptyState,
  GhostButton,
  IconButton,
  Inline,
  PrimaryButton,
  Row,
  Rows,
  TextField,
  Txt,
} from '#/ui/kit';
import { askToConfirm } from '#/ui/questions';

export default function QualityProject() {
  const { place, project } = useOpenProject();
  const [name, setName] = useState('');
  // Shared by the button and the keyboard's submit key. A name of spaces alone does nothing.
  const addFloor = () => {
    if (!name.trim()) return;
    // The write is not awaited, so the field empties at once and is ready for the next floor.
    void changeProject(place.pid, (old) => ({
      ...old,
      floors: [...old.floors, newFloor(name.trim())],
    }));
    setName('');
  };
  // Until there is a project, the page has a general title and no body, so the empty-floors
  // message can't appear for a project that isn't there.
  return (
    <ProjectPage title={project?.name ?? 'Project'}>
      {project && (
        <>
          <Inline gap="sm">
            <TextField
              grow
              placeholder="Floor name (e.g. Ground Floor)"
              value={name}
              onChange={setName}
              onSubmitEditing={addFloor}
            />
            <PrimaryButton small label="＋ Floor" onPress={addFloor} />
          </Inline>
          {project.floors.length === 0 && (
            <EmptyState icon="inbox" text="Abhi koi floor nahi. Upar se floor add kijiye." />
          )}
          {project.floors.map((floor) => (
            <FloorCard key={floor.id} pid={project.id} floor={floor} />
          ))}
        </>
      )}
    </ProjectPage>
  );
}

function FloorCard({ pid, floor }: { pid: string; floor: FloorV1 }) {
  // Asks first, because the floor takes its works with it.
  const remove = async () => {
    const sure = await askToConfirm({
      title: 'Delete floor',
      message: 'Floor aur uske works delete karein?',
      label: 'Delete',
      danger: true,
    });
    // The floor is filtered out by id from the project the edit receives, not from the list on
    // screen when the question opened.
    if (sure)
      await changeProject(pid, (old) => ({ ...old, floors: without(old.floors, floor.id) }));
  };
  return (
    <Card>
      <Inline>
        <Txt kind="heading" grow>{`🏢 ${floor.name}`}</Txt>
        <IconButton icon="delete" label={`Delete ${floor.name}`} onPress={remove} />
      </Inline>
      {floor.works.length > 0 && (
        <Rows>
          {floor.works.map((work) => (
            <WorkRow key={work.id} pid={pid} fid={floor.id} work={work} />
          ))}
        </Rows>
      )}
      <GhostButton
        small
        label="＋ Add work"
        onPress={() =>
          router.push({ pathname: '/quality/addwork', params: { pid, fid: floor.id } })
        }
      />
    </Card>
  );
}

function WorkRow({ pid, fid, work }: { pid: string; fid: string; work: WorkV1 }) {
  // The unit is given with the total alone, so the "executed/total" text states it once.
  const { executedQty, totalQty, unitsComplete, pct } = workProgress(work);
  // Acts at once, without the question a floor gets. `fid` is needed because works are kept inside
  // their floor.
  const remove = () =>
    changeProject(pid, (old) => patchWorks(old, fid, (works) => without(works, work.id)));
  // Tapping the row opens the work's page, which needs all three ids to find it. The arrow is off
  // because `end` holds the percentage and the remove button.
  return (
    <Row
      oneLine
      arrow={false}
      title={work.name}
      meta={[
        work.checklistTitle,
        `${formatQty(executedQty)}/${formatQty(totalQty, work.unit)}`,
        `${unitsComplete} checked`,
      ]}
      to={{ pathname: '/quality/work', params: { pid, fid, wid: work.id } }}
      end={
        <>
          <Percent pct={pct} />
          <IconButton icon="close" tone="error" label={`Remove ${work.name}`} onPress={remove} />
        </>
      }
    />
  );
}
