/*
 * Lists the floors of one sub-project with their progress and adds new ones, either by name or
 * from the work plan of the linked project. Both ways meet in `add`, which creates the floors and
 * appends them through `change`. The import loads the plan, reads the stored document again and
 * adds just the floors it lacks. Each of its outcomes is reported in an alert, except when the
 * sub-project is gone or the adding did not succeed.
 */
import { listWbs } from '#/construction/plan/wbs';
import { Alert } from '#/platform/alert';
import { floorsFromPlan } from '#/qualitydocs/floor/fromPlan';
import { floorRollup } from '#/qualitydocs/model/progress';
import { addFloors, findSegment, newFloorV2 } from '#/qualitydocs/model/tree';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { usePlace } from '#/qualitydocs/page/usePlace';
import { getProjectV2 } from '#/qualitydocs/sync/store';
import { AddByName } from '#/qualitydocs/tree/AddByName';
import { askToDelete } from '#/qualitydocs/tree/askToDelete';
import { RollupRow } from '#/qualitydocs/tree/RollupRow';
import { useAction } from '#/shell/data/useAction';
import { Card, EmptyState, GhostButton, Rows, Txt } from '#/ui/kit';

const tell = (message: string) => Alert.alert('WBS floors', message);

export default function QualityV2SubProject() {
  const place = usePlace();
  const { doc, sp, change, toSubProject } = place;
  // Taken from the route parameters rather than from `doc` and `sp`, so they are at hand before
  // the document has loaded.
  const { pid, spid } = toSubProject;
  // Without a linked project there is no plan to read, and the import button is left out.
  const project = doc?.linkedProjectId;

  // Takes any number of names, so the text field can add one floor and the import several in a
  // single change.
  function add(...names: string[]) {
    // The floors are made before the change function runs, so a repeated run would insert the same
    // floors and not new ones.
    const floors = names.map(newFloorV2);
    return change((doc) => addFloors(doc, spid, floors));
  }

  const importWbsFloors = useAction(
    async (project: string) => {
      const plan = await listWbs(project);
      // Floors may have come while the plan was on its way.
      const present = findSegment(await getProjectV2(pid), spid).sp;
      // The sub-project may have been deleted while the plan was loading; there is then nothing to
      // add to.
      if (!present) return;
      // `labels` are the floors named in the plan and `missing` those not yet present. If the plan
      // names Ground and First and Ground exists, `missing` holds First alone. Empty labels must
      // be tested first, because `missing` is empty then as well and the user would wrongly read
      // that all floors are already there.
      const { labels, missing } = floorsFromPlan(plan, present.floors);
      if (labels.length === 0) {
        tell(
          'WBS me koi floor label nahi mila. Pehle WBS me floor-wise stages banaiye, ya yahan manually add kijiye.',
        );
      } else if (missing.length === 0) {
        // Reached when the plan does name floors but each of them is present, so running the
        // import twice adds nothing the second time.
        tell('Saare WBS floors pehle se yahan maujood hain ✓');
      } else if (await add(...missing)) {
        // The success message depends on the result of `add`, so floors that were not stored are
        // not announced.
        tell(
          missing.length === 1
            ? '1 floor WBS se aa gaya ✓'
            : `${missing.length} floors WBS se aa gaye ✓`,
        );
      }
    },
    {
      // Given as a function so that the failure appears in the same alert as the other outcomes.
      // The cause is not told apart, hence a text that names both the connection and the role.
      failed: () =>
        tell(
          'WBS load nahi hua — internet check karein (ya aapke role ko WBS ka access nahi hai).',
        ),
      reloads: false,
    },
  );

  return (
    <DocumentPage open={place} title={sp?.name ?? 'Sub-project'}>
      {sp && (
        <>
          <Txt kind="muted">
            Floors / levels — single structure ke liye ek hi floor (e.g. "Ground") bana sakte hain.
          </Txt>
          <AddByName placeholder="Floor (e.g. Ground Floor)" label="＋ Floor" add={add} />
          {project ? (
            <GhostButton
              label={
                importWbsFloors.busy ? '↻ WBS se floors aa rahe hain…' : '⬇ WBS se floors layein'
              }
              disabled={importWbsFloors.busy}
              onPress={() => importWbsFloors.run(project)}
            />
          ) : null}
          {sp.floors.length === 0 ? (
            <EmptyState icon="🏢" text="Abhi koi floor nahi. Upar se floor add kijiye." />
          ) : (
            <Card>
              <Rows>
                {sp.floors.map((floor) => {
                  // Recomputed from the floor's segments on each render, so the row follows their
                  // checks without a stored total.
                  const rollup = floorRollup(floor);
                  return (
                    <RollupRow
                      key={floor.id}
                      icon="🏢"
                      name={floor.name}
                      meta={`${rollup.completed}/${rollup.segments} work activities complete · ${rollup.inProgress} in progress`}
                      rollup={rollup}
                      to={{
                        pathname: '/quality2/floor',
                        params: { ...toSubProject, fid: floor.id },
                      }}
                      onDelete={() => askToDelete('floors', floor.id, change)}
                    />
                  );
                })}
              </Rows>
            </Card>
          )}
        </>
      )}
    </DocumentPage>
  );
}
