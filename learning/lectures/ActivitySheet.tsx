/*
 * Shows one activity over the lecture, takes the student's choice and then shows the verdict on
 * it. `chosen` and `verdict` drive the whole sheet: the first opens the submit button, the second
 * locks the answers, colours them and swaps the footer for feedback and a way on. A note needs no
 * answer and can be continued at once. The parent hears of the verdict through `onVerdict` and
 * closes the sheet on `onContinue`.
 */
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { useTranslation } from '#/i18n';
import { Confetti } from '#/learning/progress/Confetti';
import { useAction } from '#/shell/data/useAction';
import { GhostButton, Icon, PrimaryButton, Sheet, Stack, type Tone, Txt, tones } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { inks, radius, spacing } from '#/ui/theme';
import { type LectureActivity, submitAnswer, type Verdict } from './activities';
import { videoTime } from './lectures';

type Props = {
  activity: LectureActivity;
  /**
   * Called as soon as the verdict arrives, while the sheet is still open. `onContinue` waits for
   * the student's press.
   */
  onVerdict: (verdict: Verdict) => void;
  onContinue: () => void;
};

/** One stop of a lecture. Only its own button closes it. */
export function ActivitySheet({ activity, onVerdict, onContinue }: Props) {
  const { id, type, at_seconds, question, options } = activity;
  const { t } = useTranslation();
  // -1 means nothing is chosen yet, because 0 is already the first option. Submit stays disabled
  // below 0.
  const [chosen, choose] = useState(-1);
  const [verdict, setVerdict] = useState<Verdict>();
  // Set from the result of each submit. It brings up a second button that continues without a
  // verdict, so a student whose answer can't be sent is not held in the sheet.
  const [failed, setFailed] = useState(false);
  const submit = useAction(() => submitAnswer(id, chosen), {
    failed: 'Could not submit',
    reloads: false,
    after: (answer) => {
      setVerdict(answer);
      onVerdict(answer);
    },
  });

  // `type` is a plain string here, so everything but a poll or a note, 'mcq' and 'truefalse'
  // included, is labelled as a quiz.
  const kind = type === 'poll' || type === 'note' ? type : 'quiz';
  const onward = { label: t('activity.continue'), onPress: onContinue };
  // The right option is tested first, so a correct choice turns green. With option 1 chosen and
  // option 2 correct, place 2 gets 'success', place 1 'error' and place 0 no tone. Before the
  // verdict no place matches `correct_index`, and the choice is 'primary'. It stays so after a
  // poll, whose `is_correct` is null and not false.
  function toneOf(place: number): Tone | undefined {
    if (place === verdict?.correct_index) return 'success';
    if (place === chosen) return verdict?.is_correct === false ? 'error' : 'primary';
  }

  return (
    <Sheet
      visible
      onClose={() => {}}
      label={t(`activity.${kind}`)}
      backdrop={<Confetti show={!!verdict?.is_correct} />}
      footer={
        verdict || kind === 'note' ? (
          <>
            {verdict && <Feedback {...verdict} />}
            <PrimaryButton {...onward} />
          </>
        ) : (
          <>
            <PrimaryButton
              label={t('activity.submit')}
              disabled={chosen < 0}
              loading={submit.busy}
              onPress={async () => setFailed(!(await submit.run()))}
            />
            {failed && <GhostButton {...onward} />}
          </>
        )
      }
    >
      <Txt kind="label" tone="primary">{`${t(`activity.${kind}`)} · ${videoTime(at_seconds)}`}</Txt>
      <Txt kind="heading">{question}</Txt>
      <Stack gap="sm">
        {options.map((text, place) => (
          <Answer
            // biome-ignore lint/suspicious/noArrayIndexKey: an option is known by its place
            key={place}
            text={text}
            tone={toneOf(place)}
            chosen={place === chosen}
            disabled={!!verdict || submit.busy}
            onPress={() => choose(place)}
          />
        ))}
      </Stack>
    </Sheet>
  );
}

/**
 * Tones without an entry, the neutral one among them, fall back to the empty circle in `Answer`.
 */
const MARKS: Partial<Record<Tone, string>> = {
  primary: 'radio_button_checked',
  success: 'check_circle',
  error: 'cancel',
};

function Answer(props: {
  text: string;
  tone?: Tone;
  chosen: boolean;
  disabled: boolean;
  onPress: () => void;
}) {
  // `press` gathers what is left, `disabled` and `onPress`, and goes to the `Pressable` whole.
  const { text, tone, chosen, ...press } = props;
  // Without a tone the icon takes the neutral colour, while the border and background stay those
  // of `styles.answer`.
  const { strong, wash } = tones[tone ?? 'neutral'];
  return (
    <Pressable
      role="button"
      {...markChosen(chosen)}
      {...press}
      style={[styles.answer, tone && { backgroundColor: wash, borderColor: strong }]}
    >
      <Icon name={MARKS[tone ?? 'neutral'] ?? 'radio_button_unchecked'} color={strong} />
      <Txt grow tone={tone}>
        {text}
      </Txt>
    </Pressable>
  );
}

function Feedback({ is_correct, xp }: Verdict) {
  const { t } = useTranslation();
  // `as const` keeps the literal types, which `Txt` would not accept as plain strings.
  const line = { role: 'status', kind: 'strong', center: true } as const;
  // Must come before the next test: `!null` is true, so a poll would otherwise be told it was
  // wrong.
  if (is_correct === null) return <Txt {...line}>{t('activity.thanks')}</Txt>;
  if (!is_correct)
    return (
      <Txt {...line} tone="error">
        {t('activity.wrong')}
      </Txt>
    );
  // A correct answer that earned nothing, such as a repeated one, leaves out the XP.
  return (
    <Txt {...line} tone="success">
      {t('activity.correct')}
      {xp > 0 && `  ${t('game.plusXp', { n: xp })}`}
    </Txt>
  );
}

const styles = StyleSheet.create({
  answer: {
    alignItems: 'center',
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    flexDirection: 'row',
    gap: spacing.sm,
    padding: spacing.md,
  },
});
