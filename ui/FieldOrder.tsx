import {
  createContext,
  type ReactNode,
  type RefObject,
  useContext,
  useEffect,
  useState,
} from 'react';
import type { TextInput, TextInputProps } from 'react-native';

/** Whether the fields take no text, because what they hold is being saved. */
export const Held = createContext(false);

const Inputs = createContext<Set<RefObject<TextInput | null>> | null>(null);

/** The inputs of one page or sheet, which the keyboard's "Next" leads through. */
export function FieldOrder({ held = false, children }: { held?: boolean; children: ReactNode }) {
  const [inputs] = useState(() => new Set<RefObject<TextInput | null>>());
  return (
    <Inputs value={inputs}>
      <Held value={held}>{children}</Held>
    </Inputs>
  );
}

const FOLLOWING = 4;
const isBefore = (a: TextInput, b: TextInput) => (a.compareDocumentPosition(b) & FOLLOWING) !== 0;

/** Gives an input the "Next" key, unless it has a use of its own for that key. */
export function useNextKey(
  input: RefObject<TextInput | null>,
  props: TextInputProps,
): TextInputProps {
  const inputs = useContext(Inputs);
  const writable = props.editable !== false && !props.readOnly;
  useEffect(() => {
    if (writable) inputs?.add(input);
    return () => void inputs?.delete(input);
  }, [inputs, input, writable]);

  if (
    !inputs ||
    props.multiline ||
    props.onSubmitEditing ||
    props.enterKeyHint ||
    props.returnKeyType
  )
    return {};
  return {
    blurOnSubmit: false,
    enterKeyHint: 'next',
    onSubmitEditing: () => {
      const here = input.current;
      if (!here) return;
      // By their place on the page: a field may have come later than those under it.
      const [next] = [...inputs]
        .flatMap(({ current }) => (current && isBefore(here, current) ? [current] : []))
        .sort((a, b) => (isBefore(a, b) ? -1 : 1));
      if (next) next.focus();
      else here.blur();
    },
  };
}
