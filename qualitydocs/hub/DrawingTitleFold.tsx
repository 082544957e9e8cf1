/*
 * Renders one drawing as a fold: its revisions as rows, then a button that uploads the next one.
 * Opening and uploading go to the `actions` handed in by the parent; asking the AI is a route
 * change that carries the Drive file's id. The component keeps no state of its own.
 */
import { router } from 'expo-router';
import { counted } from '#/i18n/words';
import type { DrawingTitle } from '#/qualitydocs/model/document';
import {
  Fold,
  GhostButton,
  Inline,
  Panel,
  Row,
  Rows,
  Stack,
  StatusBadge,
  type StatusTable,
  TextButton,
  Txt,
} from '#/ui/kit';
import type { Revisions } from './useRevisions';

/**
 * Wording and tone for each revision status. The row's tap calls `openRevision` whatever the
 * status, so what a tap does for a failed or queued one is decided there.
 */
const MARKS: StatusTable = {
  uploaded: ['☁ open ›', 'success'],
  failed: ['⚠ retry', 'error'],
  queued: ['⏳', 'neutral'],
};

/** One drawing with its revisions, the oldest first. */
export function DrawingTitleFold(props: {
  folderId: string;
  title: DrawingTitle;
  actions: Revisions;
}) {
  const { folderId, title, actions } = props;
  const { name, revisions } = title;
  // The last entry is the newest, which relies on revisions being appended in order. It is
  // undefined for a drawing without revisions, and that switches the heading, the empty text and
  // the upload button's label.
  const current = revisions.at(-1);
  const count = counted(revisions.length, 'rev');
  // Needs a Drive id, so the button is rendered only for revisions that have a `driveFileId`.
  const askAbout = (drawingFileId: string, label: string) =>
    router.push({ pathname: '/ai', params: { drawingFileId, drawingName: `${name} ${label}` } });

  return (
    <Panel>
      <Fold
        head={<Row title={`📄 ${name}`} meta={current ? `${count} • ${current.label}` : count} />}
      >
        {!current && <Txt kind="muted">Abhi koi drawing nahi — neeche se upload karein.</Txt>}
        {current && (
          <Rows>
            {revisions.map((revision) => {
              const { id, label, fileName, status, driveFileId } = revision;
              return (
                <Stack key={id} gap="xs">
                  <Row
                    title={label}
                    arrow={false}
                    onPress={() => actions.openRevision(title, revision)}
                  >
                    <Inline>
                      <Txt kind="muted" grow numberOfLines={1}>
                        {fileName}
                      </Txt>
                      <StatusBadge status={status} table={MARKS} />
                    </Inline>
                  </Row>
                  {driveFileId ? (
                    <Inline>
                      <TextButton label="🤖 Ask AI" onPress={() => askAbout(driveFileId, label)} />
                    </Inline>
                  ) : null}
                </Stack>
              );
            })}
          </Rows>
        )}
        <GhostButton
          small
          label={`＋ Upload ${current ? 'revision' : 'drawing'} (PDF)`}
          disabled={actions.uploading !== null}
          onPress={() => actions.uploadRevision(folderId, title)}
        />
      </Fold>
    </Panel>
  );
}
