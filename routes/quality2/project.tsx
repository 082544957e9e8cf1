/*
 * Shows the sub-projects of one quality document, each with the progress rolled up from its
 * segments, and lets the user add, open or delete them. `usePlace` supplies the document and a
 * `change` function, through which both adding and deleting are done.
 */
import { subProjectRollup } from '#/qualitydocs/model/progress';
import { newSubProject } from '#/qualitydocs/model/tree';
import { DocumentPage } from '#/qualitydocs/page/DocumentPage';
import { usePlace } from '#/qualitydocs/page/usePlace';
import { AddByName } from '#/qualitydocs/tree/AddByName';
import { askToDelete } from '#/qualitydocs/tree/askToDelete';
import { RollupRow } from '#/qualitydocs/tree/RollupRow';
import { Card, EmptyState, Rows, Txt } from '#/ui/kit';

export default function QualityV2Project() {
  const place = usePlace();
  const { doc, change } = place;

  function add(name: string) {
    // Created outside the change function, so that applying the change again would insert the same
    // sub-project and not another one with a new identity.
    const added = newSubProject(name);
    // Appends to the document that `change` passes in, not to the rendered one. The result is
    // returned so that `AddByName` can learn how the saving went.
    return change((doc) => ({ ...doc, subProjects: [...doc.subProjects, added] }));
  }

  return (
    <DocumentPage open={place} title={doc?.name ?? 'Project'}>
      {doc && (
        <>
          <Txt kind="muted">
            Sub-projects — alag-alag structures (road, drain line, water tank, bungalow, multi…).
          </Txt>
          <AddByName placeholder="Sub-project (e.g. Bungalow A)" label="＋ Add" add={add} />
          {doc.subProjects.length === 0 ? (
            <EmptyState icon="home_work" text="Abhi koi sub-project nahi. Upar se add kijiye." />
          ) : (
            <Card>
              <Rows>
                {doc.subProjects.map((sp) => {
                  // Computed from the floors during each render; nothing is stored, so the figures
                  // follow any change to a segment. With 3 of 8 segments completed the row reads
                  // "3/8 segments complete".
                  const rollup = subProjectRollup(sp);
                  return (
                    <RollupRow
                      key={sp.id}
                      icon="🏘️"
                      name={sp.name}
                      meta={`${sp.floors.length} floors · ${rollup.completed}/${rollup.segments} segments complete`}
                      rollup={rollup}
                      to={{
                        pathname: '/quality2/subproject',
                        params: { pid: doc.id, spid: sp.id },
                      }}
                      onDelete={() => askToDelete('subProjects', sp.id, change)}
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
