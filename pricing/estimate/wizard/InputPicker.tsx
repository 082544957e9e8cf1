import type { EstimationInput } from '#/pricing/estimate/input';
import type { Option } from '#/ui/kit';
import { Chips } from './fields';
import { HELP } from './help';
import { useEstimationWizard } from './state';

type Chosen = {
  [F in keyof EstimationInput]: EstimationInput[F] extends string ? F : never;
}[keyof EstimationInput];

/** The chips and the help of one field of the input. `also`: what else a choice changes. */
export function InputPicker(props: {
  field: Chosen;
  label: string;
  options: Option[];
  also?: (key: string) => Partial<EstimationInput> | undefined;
}) {
  const { field, label, options, also } = props;
  const { input, set } = useEstimationWizard();
  return (
    <Chips
      label={label}
      info={HELP[field]}
      options={options}
      selected={input[field]}
      onSelect={(key) => set({ [field]: key, ...also?.(key) })}
    />
  );
}
