import { call, firePushMany } from '#/shell/data/call';

/** A notice to one batch, or without one to all students. It stands even if its push fails. */
export async function notifyStudents(notice: {
  /** One sent again under the same id arrives once. */
  id?: string;
  title: string;
  body?: string | null;
  batchId?: string | null;
  route?: string | null;
}): Promise<void> {
  const id = await call('post_notification', {
    p_title: notice.title,
    p_body: notice.body ?? null,
    p_batch: notice.batchId ?? null,
    p_route: notice.route ?? null,
    p_id: notice.id,
  });
  void firePushMany([id]);
}
