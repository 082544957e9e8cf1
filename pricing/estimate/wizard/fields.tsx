/*
 * Supplies the form pieces that the wizard's steps are built from: headings, labelled fields,
 * choices, tick-boxes and number boxes. They hold no estimate data; values come in as props and
 * changes go out through callbacks. The one piece with state is the number box, which remembers
 * the typed text beside the number it stands for, because the two can differ while someone is
 * typing.
 */
import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { InfoButton } from '#/calc/kit/InfoButton';
import { num } from '#/i18n/numbers';
import {
  Checkbox,
  Choice,
  Columns,
  Field,
  Inline,
  Notice,
  NumberField,
  type Option,
  Stack,
  Txt,
} from '#/ui/kit';
import { colors, radius, spacing } from '#/ui/theme';

/** The mark before a section's title. */
export const Accent = () => <View style={styles.accent} />;

export function SectionTitle({ title, info }: { title: string; info?: string }) {
  return (
    <Inline style={styles.section}>
      <Accent />
      <Txt kind="heading">{title}</Txt>
      {info && <InfoButton title={title} text={info} />}
    </Inline>
  );
}

export const Hint = ({ text }: { text: string }) => <Notice tone="neutral" text={text} />;

export type Label = { label: string; info?: string };

/** A label with its info button, over a field. */
export function Labelled({ label, info, children }: Label & { children: ReactNode }) {
  return (
    <Stack gap="xs">
      <Inline>
        <Txt kind="label">{label}</Txt>
        {info && <InfoButton title={label} text={info} />}
      </Inline>
      {children}
    </Stack>
  );
}

/** Fields or tick-boxes, two to a line on a phone. */
export const Fields = ({ children }: { children: ReactNode }) => (
  <Columns min={140}>{children}</Columns>
);

/**
 * The options have no label of their own that names the question, so the group repeats the visible
 * label for screen readers.
 */
export function Chips<Key extends string>(
  props: Label & { options: Option<Key>[]; selected: Key; onSelect: (key: Key) => void },
) {
  const { options, selected, onSelect, ...label } = props;
  return (
    <Labelled {...label}>
      <View role="group" aria-label={label.label}>
        <Choice options={options} value={selected} onChange={onSelect} />
      </View>
    </Labelled>
  );
}

type Numeric = {
  value: number;
  onChange: (value: number) => void;
  unit?: string;
  integer?: boolean;
  max?: number;
};

/**
 * Zero and NaN both give an empty text, which lets the box show its placeholder instead.
 */
const textOf = (value: number) => String(value || '');

/** Hands a number to its owner and keeps the text as it was typed, until the owner has another. */
export function NumBox(props: Numeric & { name: string; narrow?: boolean }) {
  const { name, narrow, value, onChange, unit, integer, max = Number.POSITIVE_INFINITY } = props;
  // The text is kept with the value it was last matched to, which is how a change made by the
  // owner is noticed.
  const [shown, setShown] = useState({ value, text: textOf(value) });
  // Text that already reads as the new value is kept, so 1.50 isn't rewritten to 1.5 during
  // typing. A value from elsewhere, such as a reset, replaces the text.
  if (value !== shown.value)
    setShown({ value, text: num(shown.text) === value ? shown.text : textOf(value) });
  // Decimals are cut before the cap is applied. With a max of 100, typing 150 over 50 hands on 100
  // and the text becomes 100. Typing 1000 over 100 hands on the same 100, so nothing changes for
  // the owner and the text is corrected on leaving the box.
  return (
    <NumberField
      aria-label={name}
      placeholder="0"
      unit={unit}
      whole={integer}
      style={narrow && styles.narrow}
      value={shown.text}
      onChange={(text) => {
        setShown({ value, text });
        onChange(Math.min(integer ? Math.trunc(num(text)) : num(text), max));
      }}
      // A number that was cut to fit mustn't stay as if it counted.
      onBlur={() => num(shown.text) !== value && setShown({ value, text: textOf(value) })}
    />
  );
}

/**
 * The visible label is also the box's accessible name.
 */
export function NumField({ label, info, ...box }: Label & Numeric) {
  return (
    <Labelled label={label} info={info}>
      <NumBox name={label} {...box} />
    </Labelled>
  );
}

/** `selected` lists the keys in the order in which they were ticked. */
export function CheckboxGroup(props: {
  label: string;
  options: Option[];
  selected: string[];
  onChange: (keys: string[]) => void;
}) {
  // A newly ticked key goes to the end and the rest keep their places, so the result follows the
  // ticking and not the options.
  const { label, options, selected, onChange } = props;
  return (
    <Field label={label}>
      <Columns min={140} style={styles.ticks}>
        {options.map(({ key, label }) => (
          <Checkbox
            key={key}
            label={label}
            value={selected.includes(key)}
            onChange={(ticked) =>
              onChange(ticked ? [...selected, key] : selected.filter((other) => other !== key))
            }
          />
        ))}
      </Columns>
    </Field>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing.sm },
  accent: { backgroundColor: colors.primary, borderRadius: radius.pill, height: 18, width: 4 },
  narrow: { paddingHorizontal: spacing.xs, textAlign: 'center' },
  ticks: { rowGap: 0 },
});
