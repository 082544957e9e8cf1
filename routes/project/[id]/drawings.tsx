/*
 * Lists a project's drawings, with the requests for revision below them. The role decides what is
 * loaded: the site team gets requests and members, a consultant the requests alone, and others
 * just the drawings. Each row opens its file through a link, and the site team can also take a
 * drawing to the AI page.
 */
import { router } from 'expo-router';
import { AddDrawing } from '#/construction/drawings/AddDrawing';
import { drawingsOf, type ProjectDrawing } from '#/construction/drawings/drawings';
import { Revisions } from '#/construction/drawings/Revisions';
import { revisionRequestsOf } from '#/construction/drawings/requests';
import { useProject } from '#/construction/useProject';
import { titleCased } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { openLink } from '#/platform/links';
import { useData } from '#/shell/data/queries';
import { isSiteTeam, membersOf } from '#/shell/session/projects';
import { ListScreen, Row, SectionTitle, ShowMore, TextButton } from '#/ui/kit';

export default function DrawingsScreen() {
  const { id, role } = useProject();
  const siteTeam = isSiteTeam(role);
  // What is not loaded stays false, so the footer leaves out the revisions for other roles. A
  // consultant's revisions are drawn with false in place of members.
  const data = useData({
    drawings: drawingsOf(id),
    requests: (siteTeam || role === 'consultant') && revisionRequestsOf(id),
    members: siteTeam && membersOf(id),
  });
  return (
    <ListScreen
      data={data}
      header={() => (
        <>
          <SectionTitle title="Drawings" />
          {role === 'builder' || role === 'engineer' ? <AddDrawing projectId={id} /> : null}
        </>
      )}
      divided
      rows={({ drawings }) => drawings.rows}
      row={(drawing) => <Drawing drawing={drawing} asksAI={siteTeam} />}
      empty="No drawings yet."
      footer={({ drawings, requests, members }) => (
        <>
          <ShowMore of={drawings} />
          {requests && <Revisions projectId={id} requests={requests.rows} members={members} />}
          <ShowMore of={requests} />
        </>
      )}
    />
  );
}

/**
 * The two file fields are checked apart: the link decides whether the row can be pressed, the
 * drive file id whether the AI button appears.
 */
function Drawing({ drawing, asksAI }: { drawing: ProjectDrawing; asksAI: boolean }) {
  const { title, discipline, revision, file_url, drive_file_id } = drawing;
  // A link that could not be opened is shown in the alert, so that the user at least sees the
  // address.
  const open = async () => {
    if (file_url && !(await openLink(file_url))) Alert.alert('Could not open', file_url);
  };
  // The revision is added to the name only if there is one: "Plinth plan" with revision "B" is
  // sent as "Plinth plan B".
  const ask = () =>
    router.push({
      pathname: '/ai',
      params: {
        drawingFileId: drive_file_id,
        drawingName: revision ? `${title} ${revision}` : title,
      },
    });
  return (
    <Row
      icon="architecture"
      title={title}
      meta={[discipline, revision ? `Rev ${revision}` : 'no rev'].map(
        (part) => part && titleCased(part),
      )}
      onPress={file_url ? open : undefined}
      arrow={false}
      end={
        <>
          {asksAI && drive_file_id ? (
            <TextButton label="AI" icon="smart_toy" tone="violet" onPress={ask} />
          ) : null}
          {file_url ? <TextButton label="Open ›" onPress={open} /> : null}
        </>
      }
    />
  );
}
