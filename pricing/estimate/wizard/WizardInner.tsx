/*
 * Frames the estimation wizard: a row of dots and a title on top, the current step in a scrolling
 * body, and the back and next buttons below. The list of steps is filtered by the input's mode,
 * and the position held in the shared state is an index into that filtered list. Dots and buttons
 * move through one function, which guards the way out of the first step. The steps themselves take
 * no props and read the shared state on their own.
 */
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { inr } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import type { Opened } from '#/pricing/estimate/estimates';
import { KeyboardAware } from '#/ui/KeyboardAware';
import { KeyboardAwareScrollView } from '#/ui/KeyboardAwareScrollView';
import { Buttons, Fact, GhostButton, Inline, Notice, PrimaryButton, Txt, ui } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, radius, spacing, TARGET } from '#/ui/theme';
import { Step1BuildingSize } from './Step1BuildingSize';
import { Step2RoomsFloors } from './Step2RoomsFloors';
import { Step3Structural } from './Step3Structural';
import { Step4Finishes } from './Step4Finishes';
import { Step5MepExtras } from './Step5MepExtras';
import { Step6Rates } from './Step6Rates';
import { Step7Result } from './Step7Result';
import { StepAssumptions } from './StepAssumptions';
import { StepDetailed } from './StepDetailed';
import { StepFoundation } from './StepFoundation';
import { useEstimationWizard } from './state';

/**
 * The title doubles as the React key of the dot and of the scrolling body, so it has to be unique
 * among the steps.
 */
type Step = {
  title: string;
  Content: () => ReactNode;
  detailedOnly?: boolean;
  showsTotal?: boolean;
};

/**
 * Named apart from the list so that there is a step to fall back on that is certain to exist.
 */
const FIRST: Step = { title: 'Building & Size', Content: Step1BuildingSize };
/**
 * The order here is the order of the wizard. Two steps are for detailed mode only, so quick mode
 * has eight and detailed mode ten.
 */
const STEPS: Step[] = [
  FIRST,
  { title: 'Rooms', Content: Step2RoomsFloors },
  { title: 'Structural', Content: Step3Structural },
  { title: 'Foundation', Content: StepFoundation },
  { title: 'Detailed', Content: StepDetailed, detailedOnly: true },
  { title: 'Finishes', Content: Step4Finishes },
  { title: 'MEP & Extras', Content: Step5MepExtras },
  { title: 'Assumptions', Content: StepAssumptions, detailedOnly: true },
  { title: 'Rates', Content: Step6Rates, showsTotal: true },
  { title: 'Estimate & BOQ', Content: Step7Result },
];

const NOTICES = {
  restored: 'Unsaved draft restored.',
  unread: 'The saved estimate could not be loaded. This is your unsaved draft of it.',
};

/** Shows one step at a time, and the ways to the others. */
export function WizardInner(props: Pick<Opened, 'notice'>) {
  const { input, result, step, goto, save, submit } = useEstimationWizard();
  const [notice, setNotice] = useState(props.notice);
  // Setting state while rendering makes React render again at once. The test on notice ends this
  // after one round, as it is undefined by then.
  if (notice && (save.busy || submit.busy)) setNotice(undefined);

  const steps = STEPS.filter(({ detailedOnly }) => !detailedOnly || input.mode === 'detailed');
  const last = steps.length - 1;
  // Changing the mode can shorten the list under a stored position: 9 is the last step in detailed
  // mode, and in quick mode it is held to 7.
  const at = Math.min(step, last);
  const { title, Content, showsTotal } = steps[at] ?? FIRST;

  // Both refusals come before the notice is cleared, so it goes away only when the step really
  // changes.
  function move(to: number) {
    if (to === at) return;
    // Guards only the way out of the first step, whichever step is the target. Written as a
    // negated test, it also catches NaN, which is not greater than 0.
    if (at === 0 && !(input.plotLengthM > 0 && input.plotBreadthM > 0 && input.floors > 0))
      return Alert.alert('Missing info', 'Enter a valid plot size and number of floors.');
    setNotice(undefined);
    goto(to);
  }
  // Opened directly, the wizard may have no screen to go back to, so it is then replaced by the
  // estimation page. Leaving this way skips the plot check in move.
  const leave = () => (router.canGoBack() ? router.back() : router.replace('/estimation'));

  // The head and foot lie outside the scrolling body, so the total stays in view while rates are
  // edited.
  return (
    <KeyboardAware style={styles.page}>
      <View style={[styles.column, styles.head]}>
        <View style={styles.dots}>
          {steps.map(({ title }, i) => (
            <Pressable
              key={title}
              role="button"
              aria-label={`Step ${i + 1}: ${title}`}
              {...markChosen(i === at)}
              onPress={() => move(i)}
              style={styles.target}
            >
              <View style={[styles.dot, i <= at && styles.reached, i === at && styles.present]} />
            </Pressable>
          ))}
        </View>
        <Inline between>
          <Txt kind="strong">{title}</Txt>
          <Txt kind="muted">{`Step ${at + 1} / ${steps.length}`}</Txt>
        </Inline>
        {showsTotal && (
          <Fact label="Estimated cost" value={inr(result.grandTotal)} tone="primary" />
        )}
      </View>

      {/* With its key, each step starts at its top. */}
      <KeyboardAwareScrollView
        key={title}
        style={styles.body}
        contentContainerStyle={[ui.content, styles.step]}
      >
        {notice && (
          <Notice tone={notice === 'restored' ? 'info' : 'warning'} text={NOTICES[notice]} />
        )}
        <Content />
      </KeyboardAwareScrollView>

      <View style={[styles.column, styles.foot]}>
        <Buttons>
          <GhostButton label="← Back" onPress={at === 0 ? leave : () => move(at - 1)} />
          {at < last && (
            <PrimaryButton
              label={at === last - 1 ? 'See Estimate' : 'Next →'}
              onPress={() => move(at + 1)}
            />
          )}
        </Buttons>
      </View>
    </KeyboardAware>
  );
}

/**
 * Later styles win in a dot's list: those up to the current step take the primary colour, and the
 * current one also widens from 10 to 26. The targets may shrink so that ten of them can fit a
 * narrow row.
 */
const styles = StyleSheet.create({
  page: { backgroundColor: colors.surface },
  column: {
    alignSelf: 'center',
    maxWidth: ui.content.maxWidth,
    paddingHorizontal: spacing.lg,
    width: '100%',
  },
  head: { paddingBottom: spacing.sm },
  dots: { flexDirection: 'row', justifyContent: 'center' },
  target: {
    alignItems: 'center',
    flexShrink: 1,
    height: TARGET,
    justifyContent: 'center',
    width: TARGET,
  },
  dot: { backgroundColor: colors.borderStrong, borderRadius: radius.pill, height: 10, width: 10 },
  reached: { backgroundColor: colors.primary },
  present: { width: 26 },
  body: { borderBottomWidth: 1, borderColor: colors.border, borderTopWidth: 1 },
  step: { gap: spacing.md },
  foot: { paddingVertical: spacing.sm },
});
