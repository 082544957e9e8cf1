import { documentShape, type ProjectV2 } from '#/qualitydocs/model/document';
import { ask, backend } from '#/shell/data/backend';

// The table `quality_projects`: one row for each document. Every failure is thrown.

const rows = () => backend.from('quality_projects');

export const listQualityProjectsCloud = (userId: string) =>
  ask(rows().select('id,updated_at').match({ user_id: userId, deleted: false }));

/**
 * The row's time, and its document unless that is marked deleted. Null only when the backend has
 * no such row, or none that has changed from `unlessAt`.
 */
export async function readCloudRow(id: string, unlessAt = '') {
  const row = await ask(
    rows().select('snapshot,updated_at').eq('id', id).neq('updated_at', unlessAt).maybeSingle(),
  );
  if (!row) return null;
  const doc = documentShape.parse(row.snapshot);
  return { doc: doc.deleted ? null : doc, updatedAt: row.updated_at };
}

export const getQualityProjectCloud = async (id: string): Promise<ProjectV2 | null> =>
  (await readCloudRow(id))?.doc ?? null;

/**
 * Uploads a document and answers whether it was written. A stand-alone one replaces its row. A linked
 * one is written only while the row is as it was read: at `readAt`, or missing.
 */
export async function saveQualityProjectCloud(doc: ProjectV2, userId: string, readAt?: string) {
  const write = async (link: { project_id?: string | null }) => {
    const row = {
      id: doc.id,
      name: doc.name,
      location: doc.location,
      schema_version: doc.schemaVersion,
      snapshot: doc,
      deleted: doc.deleted ?? false,
      updated_at: doc.updatedAt,
      ...link,
    };
    const request =
      readAt === undefined
        ? rows().upsert({ ...row, user_id: userId }, { ignoreDuplicates: !!doc.linkedProjectId })
        : rows().update(row).match({ id: doc.id, updated_at: readAt });
    return (await ask(request.select('id'))).length > 0;
  };
  return write({ project_id: doc.linkedProjectId ?? null }).catch((error: unknown) => {
    // An older backend has no such column.
    if (error instanceof Error && error.message.includes("'project_id'")) return write({});
    throw error;
  });
}

export async function deleteQualityProjectCloud(id: string): Promise<void> {
  await ask(rows().delete().eq('id', id));
}
