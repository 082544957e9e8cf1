/*
 * Offers the common bar diameters as options and passes the chosen one on as text.
 */
import { OptionPicker } from '#/calc/kit/kit';
import { COMMON_DIAMETERS } from './weight';

/**
 * Keys are text, so that `value` can match them: 16 becomes '16'.
 */
const OPTIONS = COMMON_DIAMETERS.map((d) => ({ key: String(d), label: `${d} mm` }));

/** Takes what `useNumbers` gives an input. */
export function DiameterPicker(props: {
  label: string;
  value: string;
  onChangeText: (text: string) => void;
}) {
  const { label, value, onChangeText } = props;
  return <OptionPicker label={label} options={OPTIONS} selected={value} onSelect={onChangeText} />;
}
