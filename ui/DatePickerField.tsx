/*
 * Shows a date in a field that opens a month calendar, either in a panel below it or in a sheet.
 * The field keeps whether it is open and which month is shown, while the chosen date stays with
 * the owner as text. Calendar and Day keep no state: a tapped day, Today and Clear go up through
 * onChoose, which tells the owner and closes the calendar. The arrows only change the month shown.
 */
import { useState } from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import { dayOf, MONTHS, prettyDate, todayStr } from '#/i18n/days';
import { now } from '#/platform/clock';
import { leftToRight } from '#/platform/direction';
import { Field } from './fields';
import { markChosen } from './markChosen';
import { PickerField, panelStyle } from './PickerField';
import { Sheet } from './Sheet';
import { ui } from './styles';
import { colors, font, fontSize, fonts, inks, radius, spacing } from './theme';

/** The first day of the month that a date text names, or of this month for any other text. */
function monthOf(value: string) {
  // A text that doesn't match leaves both parts undefined. Date counts months from 0, so
  // "2024-03-15" becomes new Date(2024, 2), the first of March.
  const [, year, month] = /^(\d{4})-(\d{2})-\d{2}$/.exec(value) ?? [];
  const today = new Date(now());
  return year && month
    ? new Date(Number(year), Number(month) - 1)
    : new Date(today.getFullYear(), today.getMonth());
}

/** The cells of a month: blanks up to the weekday of its first day, then its days. */
export function monthGrid(month: Date): (Date | null)[] {
  // Day 0 of the next month is the last day of this one: for February 2024 it gives 29.
  const days = new Date(month.getFullYear(), month.getMonth() + 1, 0).getDate();
  // The month must be the first day of its month, as its weekday sets the number of blanks, with
  // Sunday as 0. February 2024 starts on a Thursday: 4 blanks and 29 days make 33 cells.
  return [
    ...Array.from({ length: month.getDay() }, () => null),
    ...Array.from(
      { length: days },
      (_, i) => new Date(month.getFullYear(), month.getMonth(), i + 1),
    ),
  ];
}

/** A date as "YYYY-MM-DD", picked from a month. The empty text means no date. */
export function DatePickerField(props: {
  value: string;
  onChange: (date: string) => void;
  label?: string;
  placeholder?: string;
  style?: StyleProp<ViewStyle>;
  inline?: boolean;
}) {
  const { value, onChange, placeholder = 'Select date', style, inline = false } = props;
  const [open, setOpen] = useState(false);
  // Kept apart from the value, so that leafing through months chooses nothing.
  const [month, setMonth] = useState(() => monthOf(value));
  const close = () => setOpen(false);
  // Clear comes through here too, with the empty text.
  const choose = (date: string) => {
    onChange(date);
    close();
  };
  // One element serves both places, of which only one is drawn: the panel when inline, else the
  // sheet.
  const calendar = <Calendar month={month} value={value} onMonth={setMonth} onChoose={choose} />;
  return (
    <Field label={props.label} style={style}>
      <PickerField
        value={prettyDate(value)}
        placeholder={placeholder}
        mark="📅"
        open={open}
        onPress={() => {
          // Each press returns to the month of the value, so months leafed through earlier are
          // forgotten, and a value the owner changed meanwhile is followed.
          setMonth(monthOf(value));
          // An inline field closes its panel on a second press. With a sheet this is always true,
          // and closing is left to the sheet or a choice.
          setOpen(!(inline && open));
        }}
      />
      {inline && open ? <View style={panelStyle}>{calendar}</View> : null}
      {inline ? null : (
        <Sheet dismissable label={placeholder} visible={open} onClose={close}>
          {calendar}
        </Sheet>
      )}
    </Field>
  );
}

/**
 * The grid runs from left to right in every language, because the weekday letters and the blanks
 * count from Sunday at the left.
 */
function Calendar(props: {
  month: Date;
  value: string;
  onMonth: (month: Date) => void;
  onChoose: (date: string) => void;
}) {
  const { month, value, onMonth, onChoose } = props;
  const title = `${MONTHS[month.getMonth()]} ${month.getFullYear()}`;
  // Date carries over the year's end: December plus 1 is January of the next year, and January
  // minus 1 the December before. Leaving out the day gives the first, which monthGrid relies on.
  const move = (by: number) => onMonth(new Date(month.getFullYear(), month.getMonth() + by));
  return (
    <View style={leftToRight}>
      <View style={ui.rowBetween}>
        <TextButton label="Previous month" text="‹" style={styles.arrow} onPress={() => move(-1)} />
        <Text aria-live="polite" style={styles.title}>
          {title}
        </Text>
        <TextButton label="Next month" text="›" style={styles.arrow} onPress={() => move(1)} />
      </View>
      <View aria-hidden style={styles.grid}>
        {[...'SMTWTFS'].map((letter, i) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two letters stand for two days each
          <Text key={i} style={[styles.cell, styles.weekday]}>
            {letter}
          </Text>
        ))}
      </View>
      <View style={styles.grid}>
        {monthGrid(month).map((day, i) =>
          day ? (
            <Day key={day.getTime()} day={day} chosen={dayOf(day) === value} onChoose={onChoose} />
          ) : (
            // biome-ignore lint/suspicious/noArrayIndexKey: blank cells never move
            <View key={i} style={styles.cell} />
          ),
        )}
      </View>
      <View style={ui.rowBetween}>
        <TextButton text="Clear" style={{ color: inks.error }} onPress={() => onChoose('')} />
        <TextButton text="Today" style={styles.today} onPress={() => onChoose(todayStr())} />
      </View>
    </View>
  );
}

/**
 * The cell shows only the number, so the label spells out the whole date for screen readers. The
 * chosen style comes after the pressed one and keeps its colour during a press.
 */
function Day(props: { day: Date; chosen: boolean; onChoose: (date: string) => void }) {
  const { day, chosen, onChoose } = props;
  return (
    <Pressable
      role="button"
      aria-label={`${day.getDate()} ${MONTHS[day.getMonth()]} ${day.getFullYear()}`}
      {...markChosen(chosen)}
      onPress={() => onChoose(dayOf(day))}
      style={styles.cell}
    >
      {({ pressed }) => (
        <View style={[styles.circle, pressed && styles.pressed, chosen && styles.chosen]}>
          <Text style={[styles.day, chosen && styles.chosenDay]}>{day.getDate()}</Text>
        </View>
      )}
    </Pressable>
  );
}

/**
 * The label defaults to the text; the arrows pass their own because their signs say nothing when
 * read aloud.
 */
function TextButton(props: {
  text: string;
  label?: string;
  style: StyleProp<TextStyle>;
  onPress: () => void;
}) {
  const { text, label = text, style, onPress } = props;
  return (
    <Pressable role="button" aria-label={label} onPress={onPress} style={styles.textButton}>
      {({ pressed }) => (
        <Text style={[styles.buttonText, style, pressed && styles.faded]}>{text}</Text>
      )}
    </Pressable>
  );
}

/**
 * Seven cells of 14.28% make 99.96%, so a week fits in one row and the eighth cell wraps. Weekday
 * letters and days share the cell style, which keeps their columns aligned.
 */
const styles = StyleSheet.create({
  title: font('bold', 'md'),
  arrow: { color: colors.navy, fontSize: fontSize.xl, lineHeight: 30 },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
  cell: { alignItems: 'center', justifyContent: 'center', minHeight: 44, width: '14.28%' },
  weekday: {
    ...font('medium', 'sm', 'textFaint'),
    paddingVertical: spacing.md,
    textAlign: 'center',
  },
  // A small phone has less than 40 points for a day.
  circle: {
    alignItems: 'center',
    aspectRatio: 1,
    borderRadius: radius.pill,
    justifyContent: 'center',
    maxWidth: 40,
    width: '100%',
  },
  pressed: { backgroundColor: colors.surfaceAlt },
  chosen: { backgroundColor: colors.primary },
  day: font('regular', 'md'),
  chosenDay: { color: colors.surface, fontFamily: fonts.bold },
  textButton: { alignItems: 'center', justifyContent: 'center', minHeight: 44, minWidth: 44 },
  buttonText: { fontFamily: fonts.medium, fontSize: fontSize.md },
  today: { color: colors.primary, fontFamily: fonts.bold },
  faded: { opacity: 0.5 },
});
