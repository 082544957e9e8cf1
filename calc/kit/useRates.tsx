import { useTranslation } from '#/i18n';
import { inr, sum } from '#/i18n/numbers';
import { optionsOf } from '#/ui/kit';
import { NumberInput, type ResultRow, type SectionKey } from './kit';
import { useNumbers } from './useNumbers';

/** Something that the user may put a price on: so many of the unit `per`. */
type Priced = { label: string; per: string; quantity: number };

/**
 * The optional rates of a calculator: their inputs, and the costs that follow from them. What is
 * false has no input and costs nothing, and keeps its rate until it is back.
 */
export function useRates<Name extends string>(
  section: SectionKey,
  items: Record<Name, Priced | false>,
) {
  const { t } = useTranslation();
  const { n, input } = useNumbers<Name>({});

  const shown = optionsOf(items).flatMap(({ key: name }) => {
    const item: Priced | false = items[name];
    return item ? [{ ...item, name }] : [];
  });
  const rated = shown.filter(({ name }) => n(name) > 0);
  const ratedAs = (name: Name) => rated.filter((item) => item.name === name);
  const costOf = (some: typeof rated) => sum(some, ({ name, quantity }) => quantity * n(name));
  const rowOf = (some: typeof rated, label: string, highlight?: boolean): ResultRow | false =>
    some.length > 0 && { label, value: inr(costOf(some)), highlight };

  return {
    inputs: shown.map(({ name, label, per }) => (
      <NumberInput
        key={name}
        label={label}
        unit={`₹/${per}`}
        placeholder={t(`${section}.optional`)}
        {...input(name)}
      />
    )),
    cost: (name: Name) => costOf(ratedAs(name)),
    /** The cost of one item, once it has a rate. */
    row: (name: Name, label: string) => rowOf(ratedAs(name), label),
    /** The cost of all, rounded once, as soon as one has a rate. */
    total: (label: string) => rowOf(rated, label, true),
  };
}
