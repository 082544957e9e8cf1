import { inTurn } from '#/platform/inTurn';
import type { ProjectV2 } from '#/qualitydocs/model/document';
import { changeProjectV2, getProjectV2, watchDocuments, withDocLock } from './store';

export type Change = (doc: ProjectV2) => ProjectV2;

export type ChangeOptions = {
  /** For what the user typed or drew: a failed save leaves it on screen, and the next takes it along. */
  keep?: boolean;
  /** The document to begin with, where the phone has none. */
  blank?: ProjectV2;
};

type Edit = ChangeOptions & { change: Change; saved: boolean };

/** `doc` is undefined until the phone's store has answered. */
type View = { doc: ProjectV2 | null | undefined; unsaved: boolean };

/**
 * A document as a screen sees it: the stored copy, with the edits that are not written yet laid over
 * it. So a keystroke shows at once, and a colleague's change never takes it away.
 */
export function openDocument(id: string) {
  let stored: View['doc'];
  let edits: Edit[] = [];
  let writing = false;
  let view: View = { doc: undefined, unsaved: false };
  let redraw = () => {};

  const apply = (doc: View['doc'], { change, blank }: Edit) => {
    const base = doc ?? blank;
    return base ? change(base) : doc;
  };
  const show = (next: Partial<View>) => {
    view = { ...view, ...next };
    redraw();
  };
  const take = (doc: ProjectV2 | null) => {
    stored = doc;
    // While a save runs, the stored copy may hold its edits or not.
    if (!writing) show({ doc: edits.reduce(apply, stored) });
  };

  /** One save takes all edits that have come since the last, so fast typing never piles up. */
  async function write() {
    const batch = edits;
    writing = true;
    const saved = await changeProjectV2(
      id,
      (doc) => batch.reduce((changed, { change }) => change(changed), doc),
      batch.find(({ blank }) => blank)?.blank,
    );
    writing = false;
    for (const edit of batch) edit.saved = saved;
    edits = edits.filter((edit) => !batch.includes(edit) || (!saved && edit.keep));
    show({ doc: edits.reduce(apply, stored), unsaved: !saved && edits.length > 0 });
  }

  return {
    view: () => view,

    subscribe(listener: () => void) {
      redraw = listener;
      const stop = watchDocuments((changed, doc) => changed === id && take(doc));
      void withDocLock(id, async () => take(await getProjectV2(id)));
      return stop;
    },

    change(change: Change, options?: ChangeOptions): Promise<boolean> {
      const edit = { ...options, change, saved: false };
      edits = [...edits, edit];
      show({ doc: apply(view.doc, edit) });
      return inTurn(`quality edits:${id}`, async () => {
        if (edits.includes(edit)) await write();
        return edit.saved;
      });
    },
  };
}
