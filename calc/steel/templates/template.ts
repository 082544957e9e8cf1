import { type Bars, type BbsRow, makeRow } from '#/calc/steel/schedule';
import type { BbsSettings } from '#/calc/steel/settings';
import { num } from '#/i18n/numbers';

export type Category = keyof BbsSettings['cover'];

export type TemplateField = {
  key: string;
  label: string;
  unit: 'm' | 'mm' | 'nos';
  kind: 'lengthM' | 'lengthMm' | 'dia' | 'count';
  default: string;
};

/** A kind of member: what is asked about it, and the bars that follow from the answers. */
export type ElementTemplate = {
  key: string;
  category: Category;
  label: string;
  description: string;
  fields: TemplateField[];
  /** Takes each field's number, lengths in mm. */
  generate: (values: Record<string, number>, settings: BbsSettings) => BbsRow[];
};

type Field = Omit<TemplateField, 'key'>;

const field =
  (kind: Field['kind'], unit: Field['unit']) =>
  (label: string, usual: number): Field => ({ label, unit, kind, default: String(usual) });

export const metres = field('lengthM', 'm');
export const mm = field('lengthMm', 'mm');
export const dia = field('dia', 'mm');
export const count = field('count', 'nos');

/** The numbers of these fields, by name. */
export type Values<Fields> = Record<keyof Fields, number>;

type Definition<Fields> = Omit<ElementTemplate, 'fields' | 'generate'> & {
  /** In the order they are asked. One called `n` says how many such members there are. */
  fields: Fields;
  /** Those of one member; what is false is left out. */
  bars: (values: Values<Fields>, cover: number, settings: BbsSettings) => (Bars | false)[];
};

export function template<Fields extends Record<string, Field>>(
  of: Definition<Fields>,
): ElementTemplate;
export function template({
  fields,
  bars,
  ...about
}: Definition<Record<string, Field>>): ElementTemplate {
  return {
    ...about,
    fields: Object.entries(fields).map(([key, one]) => ({ key, ...one })),
    generate(values, settings) {
      const members = Math.max(1, values.n ?? 1);
      return bars(values, settings.cover[about.category], settings).flatMap((one) =>
        one ? makeRow({ ...one, numBars: one.numBars * members }) : [],
      );
    },
  };
}

/** What `generate` takes, from the fields as they are typed. */
export const valuesOf = ({ fields }: ElementTemplate, texts: Partial<Record<string, string>>) =>
  Object.fromEntries(
    fields.map(({ key, kind }) => [key, num(texts[key]) * (kind === 'lengthM' ? 1000 : 1)]),
  );

export const defaultsOf = ({ fields }: ElementTemplate) =>
  Object.fromEntries(fields.map((one) => [one.key, one.default]));
