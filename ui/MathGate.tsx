/*
 * Shows a small sum in a sheet and calls `onPass` only for the right answer. `MathGate` counts the
 * showings and uses the count as the key of `Gate`, so each opening starts with a new sum, an
 * empty field and cleared refs. Within a showing, `Gate` locks itself after a right answer and
 * unlocks only if `onPass` returned a promise that has settled.
 */
import { useEffect, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { randomInt } from '#/platform/random';
import { Buttons, GhostButton, PrimaryButton } from './buttons';
import { TextField } from './fields';
import { Sheet } from './Sheet';
import { Txt } from './Txt';

type Props = {
  visible: boolean;
  op?: '+' | '-';
  title: string;
  message?: string;
  confirmLabel?: string;
  danger?: boolean;
  onPass: () => unknown;
  onClose: () => void;
};

/** Confirms what is hard to undo: a stray tap can't solve a sum. */
export function MathGate(props: Props) {
  const { visible, op = '-' } = props;
  // Each showing has a sum of its own.
  const [showing, setShowing] = useState({ visible, op, count: 0 });
  if (showing.visible !== visible || showing.op !== op) {
    // Set during render, so React renders again before it shows the old sum. Closing leaves the
    // count alone: the sum stays put while the sheet fades out.
    setShowing({ visible, op, count: showing.count + (visible ? 1 : 0) });
  }
  return <Gate key={showing.count} {...props} op={op} />;
}

function Gate({ visible, op = '-', title, message, ...props }: Props) {
  const { confirmLabel = 'Confirm', danger = false, onPass, onClose } = props;
  const [{ first, second }] = useState(() => makeSum(op));
  const [answer, setAnswer] = useState('');
  const [wrong, setWrong] = useState(false);
  const [waiting, setWaiting] = useState(false);
  // A ref, because a second press may come before React renders again and would still read the old
  // state.
  const passed = useRef(false);
  const open = useRef(visible);
  useEffect(() => {
    open.current = visible;
  }, [visible]);
  const input = useRef<TextInput>(null);

  const confirm = async () => {
    // One right answer confirms once, however often the button is hit while the dialog fades.
    if (passed.current || !open.current) return;
    // An empty field gives 0 and stray characters give NaN; both are wrong, as no result is below
    // 2.
    if (Number(answer) !== (op === '+' ? first + second : first - second)) {
      setWrong(true);
      return;
    }
    // Locked before `onPass` runs, so a press during its work finds the lock closed.
    passed.current = true;
    const result = onPass();
    // Without a promise the lock stays until the next showing.
    if (!(result instanceof Promise)) return;
    setWaiting(true);
    try {
      await result;
    } finally {
      // Also reached when the work fails, so the user can confirm again with the same answer.
      passed.current = false;
      setWaiting(false);
    }
  };

  return (
    <Sheet visible={visible} title={title} danger={danger} focus={input} onClose={onClose}>
      {message ? <Txt kind="muted">{message}</Txt> : null}
      <Txt kind="figure" tone="primary">{`Solve: ${first} ${op} ${second} = ?`}</Txt>
      <TextField
        ref={input}
        aria-label={`${first} ${op} ${second}`}
        blurOnSubmit={false}
        keyboardType="number-pad"
        onChangeText={(text) => {
          setAnswer(text);
          setWrong(false);
        }}
        onSubmitEditing={confirm}
        placeholder="Answer"
        error={wrong && 'Galat answer — dobara try kijiye.'}
        value={answer}
      />
      <Buttons>
        <GhostButton label="Cancel" tone="neutral" onPress={onClose} />
        <PrimaryButton label={confirmLabel} danger={danger} loading={waiting} onPress={confirm} />
      </Buttons>
    </Sheet>
  );
}

function makeSum(op: '+' | '-') {
  if (op === '+') return { first: 2 + randomInt(7), second: 2 + randomInt(7) };
  const first = 12 + randomInt(18);
  // The draw ends at `first - 3`, so `second` is at most `first - 2`: for 12 it runs from 1 to 10,
  // and the result is never below 2.
  return { first, second: 1 + randomInt(first - 2) };
}
