/*
 * Edits the checklist points of one work in place: rewording, moving, deleting and appending.
 * There is no save button, since each of these goes straight to `changeWork` as a function from
 * the old work to the new one. Sections are addressed by their index and existing points by their
 * id.
 */
import { NewPoint, PointHead } from '#/qualitydocs/builder/PointEditing';
import {
  addWorkItem,
  deleteWorkItem,
  moveWorkItem,
  rewordWorkItem,
} from '#/qualitydocs/older/edits';
import type { WorkItem } from '#/qualitydocs/older/model';
import { changeWork, type Place, useOpenProject } from '#/qualitydocs/older/openProject';
import { ProjectPage } from '#/qualitydocs/older/ProjectPage';
import { useDraft } from '#/qualitydocs/segment/useDraft';
import { Card, Input, Rows, SectionTitle, Stack, Txt } from '#/ui/kit';

/**
 * The section index serves both as the key and as the address in the edits. That holds because
 * this screen changes the points inside sections but not the order or number of the sections
 * themselves.
 */
export default function QualityEditChecklist() {
  const { place, work } = useOpenProject();
  return (
    <ProjectPage title={work ? `Edit: ${work.name}` : 'Edit checklist'}>
      {work && (
        <>
          <Txt kind="muted">
            Checklist points edit kijiye — text badlein, ↑↓ se order badlein, ✕ se hataayein, ya
            neeche se naya point add karein. (Ye is work ke liye save hota hai.)
          </Txt>
          {work.sections.map(({ label, items }, section) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: sections have no identity but their place
            <Card key={section}>
              {label ? <SectionTitle title={label} /> : null}
              <Rows>
                {items.map((item, at) => (
                  <Point
                    key={item.id}
                    place={place}
                    section={section}
                    item={item}
                    number={at + 1}
                    of={items.length}
                  />
                ))}
              </Rows>
              <NewPoint
                onAdd={(text) => changeWork(place, (old) => addWorkItem(old, section, text))}
              />
            </Card>
          ))}
        </>
      )}
    </ProjectPage>
  );
}

/**
 * `section` counts from 0, while `number` counts from 1 and restarts in each section: the second
 * of five points gets number 2 and `of` 5. The unit page numbers differently, adding an offset for
 * each section.
 */
function Point(props: {
  place: Place;
  section: number;
  item: WorkItem;
  number: number;
  of: number;
}) {
  const { place, section, item, number, of } = props;
  // The draft starts from the stored text and passes what was typed to the edit. The point is
  // named by id rather than by position, so moving it in the meantime does not aim the text at a
  // neighbour.
  const text = useDraft(item.text, (typed) =>
    changeWork(place, (old) => rewordWorkItem(old, section, item.id, typed)),
  );
  return (
    <Stack gap="xs">
      <PointHead
        number={number}
        of={of}
        onMove={(delta) => changeWork(place, (old) => moveWorkItem(old, section, item.id, delta))}
        onDelete={() => changeWork(place, (old) => deleteWorkItem(old, section, item.id))}
      />
      <Input grows aria-label={`Point ${number}`} {...text} />
    </Stack>
  );
}
