import { View } from 'react-native';
import { prettyDate, prettyMonth, shiftMonth, shiftYMD, todayStr } from '#/i18n/days';
import { IconButton, TextButton } from './buttons';
import { ui } from './styles';
import { Txt } from './Txt';
import type { Bound } from './useForm';

const UNITS = {
  day: { shift: shiftYMD, pretty: prettyDate, latest: todayStr },
  month: { shift: shiftMonth, pretty: prettyMonth, latest: () => todayStr().slice(0, 7) },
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
  const { shift, pretty, latest } = UNITS[unit];
  const past = value < latest();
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
            onPress={() => onChange(latest())}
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
