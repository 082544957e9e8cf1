/*
 * Shows one project from its index summary, with links to open, edit or delete it. The summary is
 * enough to draw the card at once; the line on drawings and cost comes later from the full
 * document. Deleting hands over to `removeDocument`, with a scope that depends on the user's role.
 */
import { router } from 'expo-router';
import { fmt } from '#/i18n/numbers';
import { counted } from '#/i18n/words';
import { allRevisions } from '#/qualitydocs/model/drawings';
import { currencySymbol } from '#/qualitydocs/model/profile';
import { getProjectV2, type ProjectV2Summary } from '#/qualitydocs/sync/store';
import { query, useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { Card, Links, Row, TextButton, Txt } from '#/ui/kit';
import { hereOnlyText, removeDocument, useDeletesHereOnly } from './removeDocument';

/** The index knows neither drawings nor cost: they are read once for each state of the document. */
const drawingsAndCost = query('quality card', async (id: string, _updatedAt: string) => {
  // A missing document is counted as having no drawings and no cost, so the card still gets a
  // line.
  const doc = await getProjectV2(id);
  const drawings = `📐 ${counted(doc ? allRevisions(doc).length : 0, 'drawing')}`;
  if (!doc?.cost) return drawings;
  return `${drawings}  •  ${currencySymbol(doc.cost.currency)}\u200E ${fmt(doc.cost.amount, 3)}`;
});

export function ProjectCard(props: { summary: ProjectV2Summary; onDeleted: () => void }) {
  const { id, name, projectType, location, updatedAt } = props.summary;
  // `updatedAt` is passed only to tell document states apart: a newer stamp makes a new query, so
  // the old line is not reused.
  const { data } = useData({ line: drawingsAndCost(id, updatedAt) });
  // The same flag picks the wording of the question and the scope of the delete, so the two must
  // stay together.
  const hereOnly = useDeletesHereOnly(props.summary);
  const what = hereOnly
    ? hereOnlyText(name)
    : `"${name}" delete ho jayega — iski Quality checklists + drawings bhi hat jayengi.`;
  // The confirmation comes first. `removeDocument` may then ask a second question if the Drive
  // backup fails, and a refusal there keeps the document.
  const remove = useAction(() => removeDocument(id, { hereOnly }), {
    confirm: {
      title: 'Delete project?',
      message: `${what} \n\nDrive connect hai to JSON backup ban jayega.`,
      cancel: 'No',
      label: 'Yes, delete',
      danger: true,
    },
    failed: 'Delete nahi hua',
    reloads: false,
    after: props.onDeleted,
  });

  return (
    <Card>
      <Row
        icon="🗂️"
        title={name}
        oneLine
        meta={[projectType, location].filter(Boolean).join(' • ') || 'Tap to add details'}
        to={{ pathname: '/projects/[id]', params: { id } }}
      >
        <Txt kind="muted">{data?.line ?? '📐'}</Txt>
      </Row>
      <Links>
        <TextButton
          label="✏️ Edit profile"
          onPress={() => router.push({ pathname: '/projects/[id]', params: { id, edit: '1' } })}
        />
        <TextButton label="🗑 Delete" tone="error" action={remove} />
      </Links>
    </Card>
  );
}
