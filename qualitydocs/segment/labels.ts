/*
 * Puts stages and visits into words: a title for each stage, and a visit's quantity in its
 * segment's unit.
 */
import { formatQty } from '#/i18n/numbers';
import type { CheckInstance, Segment, Stage } from '#/qualitydocs/model/document';

export const STAGE_TITLES: Record<Stage, string> = {
  before: 'Before — start approval',
  during: 'During — daily checks',
  after: 'After — completion',
};

const NUMBERS: Record<Stage, string> = { before: '①', during: '②', after: '③' };

/**
 * "before" gives "① Before — start approval".
 */
export const numberedTitle = (stage: Stage): string => `${NUMBERS[stage]} ${STAGE_TITLES[stage]}`;

export const visitQuantity = (segment: Segment, visit: CheckInstance): string =>
  formatQty(visit.qtyCovered, segment.qtyUnit);
