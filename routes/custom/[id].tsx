/*
 * Runs the custom calculator named by the route's id. The runner reports its title through
 * onTitle, and the header shows "Calculator" until then; editing opens the edit route with the
 * same id.
 */
import { router, Stack, useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { CustomCalcRunner } from '#/calc/custom/CustomCalcRunner';
import { useLeave } from '#/shell/navigation/useLeave';

export default function CustomCalcScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  const [title, setTitle] = useState('Calculator');
  return (
    <>
      <Stack.Screen options={{ title }} />
      <CustomCalcRunner
        idProp={id}
        onBack={useLeave()}
        onEdit={() => router.push({ pathname: '/custom/edit', params: { id } })}
        onTitle={setTitle}
      />
    </>
  );
}
