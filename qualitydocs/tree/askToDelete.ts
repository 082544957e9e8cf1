/*
 * Asks before a part of the document is deleted, and hands the deletion to the caller's change
 * function, which applies it to the document. Without consent that function isn't called.
 */
import { deleteNode } from '#/qualitydocs/model/tree';
import type { SaveChange } from '#/qualitydocs/sync/useLiveQualityDoc';
import { askToConfirm } from '#/ui/questions';

/**
 * The keys also go to deleteNode as the kind of node, so they can't be renamed here alone.
 */
const QUESTIONS = {
  subProjects: {
    title: 'Delete sub-project',
    message: 'Sub-project aur uske floors/segments delete karein?',
  },
  floors: { title: 'Delete floor', message: 'Floor aur uske work activities delete karein?' },
  segments: {
    title: 'Delete work activity',
    message: 'Activity aur uske saare checks delete karein?',
  },
};

/** Deletes a node with all that is under it, if the user agrees. */
export async function askToDelete(kind: keyof typeof QUESTIONS, id: string, change: SaveChange) {
  if (await askToConfirm({ ...QUESTIONS[kind], label: 'Delete', danger: true })) {
    await change((doc) => deleteNode(doc, kind, id));
  }
}
