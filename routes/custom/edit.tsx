import { useLocalSearchParams, useRouter } from 'expo-router';
import { CustomCalcBuilder } from '#/calc/CustomCalcBuilder';

export default function EditCustomCalcScreen() {
  const { id, section } = useLocalSearchParams<{ id?: string; section?: string }>();
  const router = useRouter();
  return <CustomCalcBuilder idProp={id} sectionProp={section} onDone={() => router.back()} />;
}
