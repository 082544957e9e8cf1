import { call, firePushMany } from '#/shell/data/call';

export type ClassNotice = {
  /** One sent again under the same id arrives once. */
  id: string;
  title: string;
  body?: string | null;
  batchId?: string | null;
  route?: string | null;
};

/** A notice to one batch, or without one to all students. It stands even if its push fails. */
export async function notifyStudents(notice: ClassNotice): Promise<void> {
  const id = await call('post_notification', {
    p_title: notice.title,
    p_body: notice.body ?? null,
    p_batch: notice.batchId ?? null,
    p_route: notice.route ?? null,
    p_id: notice.id,
  });
  void firePushMany([id]);
}
