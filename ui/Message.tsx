import type { ReactNode } from 'react';
import { StyleSheet, Text } from 'react-native';
import { Stack } from './layout';
import { Txt } from './Txt';

/** All that a page has to say, over what can be done about it. It stands in a `centered` screen. */
export function Message(props: {
  emoji: string;
  title: string;
  text?: string;
  children?: ReactNode;
}) {
  return (
    <Stack gap="xl">
      <Stack gap="sm">
        <Text aria-hidden style={styles.emoji}>
          {props.emoji}
        </Text>
        <Txt kind="title" center>
          {props.title}
        </Txt>
        {props.text ? (
          <Txt tone="neutral" center>
            {props.text}
          </Txt>
        ) : null}
      </Stack>
      <Stack>{props.children}</Stack>
    </Stack>
  );
}

const styles = StyleSheet.create({ emoji: { fontSize: 52, textAlign: 'center' } });
