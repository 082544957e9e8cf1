import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { TextField } from '#/ui/kit';
import { fontSize, fonts } from '#/ui/theme';

type Props = ComponentProps<typeof TextField>;

/** A person's name and mobile number, no longer than a profile takes them. */
export const NameInput = (props: Props) => (
  <TextField autoComplete="name" maxLength={120} {...props} />
);
export const MobileInput = (props: Props) => (
  <TextField autoComplete="tel" inputMode="tel" maxLength={20} {...props} />
);

export const EmailInput = (props: Props) => (
  <TextField autoCapitalize="none" autoCorrect={false} inputMode="email" {...props} />
);

/** Six digits: a PIN, or the code of an e-mail. */
export function DigitsInput(props: Props) {
  return (
    <TextField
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
