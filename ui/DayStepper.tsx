import { View } from 'react-native';
import { prettyDate, prettyMonth, shiftMonth, shiftYMD } from '#/i18n/days';
import { IconButton, TextButton } from './buttons';
import { ui } from './styles';
import { Txt } from './Txt';
import type { Bound } from './useForm';
import { useToday } from './useToday';

const UNITS = {
  day: { shift: shiftYMD, pretty: prettyDate },
  month: { shift: shiftMonth, pretty: prettyMonth },
};

/** Steps through days ("YYYY-MM-DD") or months ("YYYY-MM"), never past today. */
export function DayStepper(
  props: Bound<string> & {
    unit?: keyof typeof UNITS;
    /** In place of the date's usual wording. */
    label?: string;
    /** A link back to today, such as "Jump to today". */
    backLabel?: string;
    /** Stands in that link's place on today. */
    nowLabel?: string;
  },
) {
  const { value, onChange, unit = 'day', label, backLabel, nowLabel } = props;
  const { shift, pretty } = UNITS[unit];
  const latest = useToday(unit);
  const past = value < latest;
  return (
    <View style={ui.rowBetween}>
      <IconButton
        icon="chevron_left"
        label={`Previous ${unit}`}
        tone="primary"
        onPress={() => onChange(shift(value, -1))}
      />
      <View style={{ alignItems: 'center', flex: 1 }}>
        <Txt kind="strong" aria-live="polite" center>
          {label ?? pretty(value)}
        </Txt>
        {backLabel && past ? (
          <TextButton
            label={backLabel}
            onPress={() => onChange(latest)}
            style={{ marginVertical: -10 }}
          />
        ) : null}
        {nowLabel && !past ? <Txt kind="muted">{nowLabel}</Txt> : null}
      </View>
      <IconButton
        icon="chevron_right"
        label={`Next ${unit}`}
        tone="primary"
        disabled={!past}
        onPress={() => onChange(shift(value, 1))}
      />
    </View>
  );
}
