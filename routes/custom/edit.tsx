/*
 * Opens the builder for custom calculators. Both parameters may be absent, and are then passed on
 * as undefined.
 */
import { useLocalSearchParams } from 'expo-router';
import { CustomCalcBuilder } from '#/calc/custom/CustomCalcBuilder';
import { useLeave } from '#/shell/navigation/useLeave';

export default function EditCustomCalcScreen() {
  const { id, section } = useLocalSearchParams<{ id?: string; section?: string }>();
  return <CustomCalcBuilder idProp={id} sectionProp={section} onDone={useLeave()} />;
}
