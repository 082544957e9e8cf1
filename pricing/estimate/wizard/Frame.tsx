/*
 * Runs the estimate wizard one step at a time, with dots, a title and buttons around the step's
 * content. The wizard's state holds the input, the result and the step index, and the step
 * components read that state themselves, so `Content` gets no props. The mode in the input decides
 * which steps exist, and the index is fitted to that list on each render. Dots and buttons both go
 * through `move`, which guards the way out of the first step; only Back on the first step leaves
 * the wizard.
 */
import { router } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { inr } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { KeyboardAware } from '#/ui/KeyboardAware';
import { KeyboardAwareScrollView } from '#/ui/KeyboardAwareScrollView';
import { Buttons, Fact, GhostButton, Inline, Notice, PrimaryButton, Txt, ui } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, radius, spacing, TARGET } from '#/ui/theme';
import type { Opened } from '../estimates';
import { AssumptionsStep } from './AssumptionsStep';
import { BuildingStep } from './BuildingStep';
import { DetailedStep } from './DetailedStep';
import { ExtrasStep } from './ExtrasStep';
import { FinishesStep } from './FinishesStep';
import { FoundationStep } from './FoundationStep';
import { RatesStep } from './RatesStep';
import { ResultStep } from './ResultStep';
import { RoomsStep } from './RoomsStep';
import { StructuralStep } from './StructuralStep';
import { useEstimationWizard } from './state';

/**
 * `detailedOnly` hides a step outside the detailed mode; `showsTotal` puts the estimated cost in
 * the header while that step is open.
 */
type Step = {
  title: string;
  Content: () => ReactNode;
  detailedOnly?: boolean;
  showsTotal?: boolean;
};

/**
 * Kept apart from the list because it is also the fallback when a lookup by index yields nothing.
 */
const FIRST: Step = { title: 'Building & Size', Content: BuildingStep };
/**
 * List order is wizard order. Titles must differ, since they serve as keys for the dots and for
 * the scroll view. The detailed mode has all ten steps, otherwise there are eight.
 */
const STEPS: Step[] = [
  FIRST,
  { title: 'Rooms', Content: RoomsStep },
  { title: 'Structural', Content: StructuralStep },
  { title: 'Foundation', Content: FoundationStep },
  { title: 'Detailed', Content: DetailedStep, detailedOnly: true },
  { title: 'Finishes', Content: FinishesStep },
  { title: 'MEP & Extras', Content: ExtrasStep },
  { title: 'Assumptions', Content: AssumptionsStep, detailedOnly: true },
  { title: 'Rates', Content: RatesStep, showsTotal: true },
  { title: 'Estimate & BOQ', Content: ResultStep },
];

/**
 * Keyed by the kind of notice that the opened estimate brings along. 'restored' is shown as
 * information, the other two as warnings.
 */
const NOTICES = {
  restored: 'Unsaved draft restored.',
  outdated: 'This estimate was changed on another phone. Your older unsaved draft was dropped.',
  unread: 'The saved estimate could not be loaded. This is your unsaved draft of it.',
};

/** Shows one step at a time, and the ways to the others. */
export function Frame(props: Pick<Opened, 'notice'>) {
  const { input, result, step, goto, save, submit } = useEstimationWizard();
  const [notice, setNotice] = useState(props.notice);
  // A notice about an unsaved draft is out of date once a save or a submit starts. Setting state
  // during render makes React render again at once; the test on `notice` keeps that from looping.
  if (notice && (save.busy || submit.busy)) setNotice(undefined);

  const steps = STEPS.filter(({ detailedOnly }) => !detailedOnly || input.mode === 'detailed');
  const last = steps.length - 1;
  // Leaving the detailed mode shortens the list, and the stored index may then point past its end.
  // With eight steps left, index 9 becomes 7, the last one.
  const at = Math.min(step, last);
  const { title, Content, showsTotal } = steps[at] ?? FIRST;

  // The single way between steps. The size check applies only when leaving the first step,
  // whichever step is the target. A plot of 10 × 0 with 2 floors brings up the alert, and neither
  // the notice nor the step changes. Writing it as `!(… > 0)` also stops NaN, which a test for `<=
  // 0` would let through.
  function move(to: number) {
    // Pressing the dot of the open step does nothing, so it neither raises the alert nor clears
    // the notice.
    if (to === at) return;
    if (at === 0 && !(input.plotLengthM > 0 && input.plotBreadthM > 0 && input.floors > 0))
      return Alert.alert('Missing info', 'Enter a valid plot size and number of floors.');
    setNotice(undefined);
    goto(to);
  }
  // Without a screen to go back to, the list of estimates takes the wizard's place.
  const leave = () => (router.canGoBack() ? router.back() : router.replace('/estimation'));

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
 * `column` has the maximum width of the content, so the header and the footer line up with the
 * step between them. The dots' targets may shrink, which lets ten of them fit a narrow screen.
 * `reached` and `present` come after `dot` in the style array and override it: the open step's dot
 * grows from 10 to 26 wide.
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
