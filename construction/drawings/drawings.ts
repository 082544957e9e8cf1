/*
 * Reads and adds the drawings of a project and prepares what the form for a new one needs.
 * `uploadDrawing` only puts the file into Drive; the drawing exists once `addDrawing` is called
 * with the resulting id and link.
 */
import { pickFile } from '#/platform/pickFile';
import { ask, backend } from '#/shell/data/backend';
import { call } from '#/shell/data/call';
import { history, NEWEST } from '#/shell/data/history';
import { connectDrive, driveConnected } from '#/shell/drive/connection';
import { uploadPdfToDrive } from '#/shell/drive/drive';

export type ProjectDrawing = Awaited<ReturnType<typeof listDrawings>>[number];

/**
 * Newest first. The id settles the order of rows with the same time; without it such rows could
 * repeat or go missing between pages.
 */
export const listDrawings = (projectId: string, page = NEWEST) =>
  ask(
    backend
      .from('project_drawings')
      .select()
      .eq('project_id', projectId)
      .order('created_at', { ascending: false })
      .order('id')
      .range(...page),
  );
export const drawingsOf = history('drawings', (id: string) => (page) => listDrawings(id, page));

/**
 * Fields left out are sent as null, since JSON would drop undefined ones and the call would lack
 * those arguments.
 */
export const addDrawing = (drawing: {
  id?: string;
  projectId: string;
  title: string;
  discipline?: string | null;
  revision?: string | null;
  note?: string | null;
  fileUrl?: string | null;
  driveFileId?: string | null;
}) =>
  call('add_drawing', {
    p_project: drawing.projectId,
    p_title: drawing.title,
    p_discipline: drawing.discipline ?? null,
    p_revision: drawing.revision ?? null,
    p_note: drawing.note ?? null,
    p_file_url: drawing.fileUrl ?? null,
    p_drive_file_id: drawing.driveFileId ?? null,
    p_id: drawing.id ?? null,
  });

/** A typed link as it is stored: "example.org/a" gets its "https://", another scheme stays. */
export function linkOf(typed: string): string | null {
  const link = typed.trim();
  if (!link) return null;
  // The colon of "example.org:8080" ends no scheme.
  return /^([a-z][a-z\d+-]*:|[a-z][a-z\d+.-]*:\/\/)/i.test(link) ? link : `https://${link}`;
}

/** Lets the user pick a PDF and puts it into their Drive, under the title if there is one. */
export async function uploadDrawing(title: string) {
  const file = await pickFile('application/pdf');
  if (!file) return 'cancelled';
  // Connects only when needed, then asks again, because a connect that reports no error need not
  // have left a connection.
  if (!(await driveConnected()) && ((await connectDrive()).error || !(await driveConnected())))
    return 'no drive';
  // The typed title " Plan " gives "Plan.pdf". A blank one falls back to the file's own name, then
  // to a fixed one.
  const name = title.trim() ? `${title.trim()}.pdf` : file.name || 'drawing.pdf';
  const uploaded = await uploadPdfToDrive(file.uri, name);
  // The title returned comes from the picked file and not from the typed one: "A-101.PDF" gives
  // "A-101".
  return uploaded ? { ...uploaded, title: file.name.replace(/\.pdf$/i, '') } : 'failed';
}
