import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { Field, Input } from '#/ui/kit';
import { fontSize, fonts } from '#/ui/theme';

type Props = ComponentProps<typeof Input> & { label: string };

/** A text box under its label, which a screen reader reads with it. */
export function LabelledInput({ label, ...input }: Props) {
  return (
    <Field label={label}>
      <Input aria-label={label} {...input} />
    </Field>
  );
}

/** A person's name and mobile number, no longer than a profile takes them. */
export const NameInput = (props: Props) => (
  <LabelledInput autoComplete="name" maxLength={120} {...props} />
);
export const MobileInput = (props: Props) => (
  <LabelledInput autoComplete="tel" inputMode="tel" maxLength={20} {...props} />
);

/** Six digits: a PIN, or the code of an e-mail. */
export function DigitsInput(props: Props) {
  return (
    <LabelledInput
      autoComplete="off"
      inputMode="numeric"
      maxLength={6}
      placeholder="------"
      {...props}
      style={styles.digits}
    />
  );
}

const styles = StyleSheet.create({
  digits: {
    fontFamily: fonts.bold,
    fontSize: fontSize.xl,
    letterSpacing: 10,
    textAlign: 'center',
  },
});
