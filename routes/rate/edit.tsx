/*
 * Edits the current rate draft: a card with its name, region and save button stays on top, and one
 * of three tabs below shows materials, contractor works or the analysis. The screen reads the
 * draft once and hands parts of it down, while the name card writes changes back through
 * `useDraftEdits`. Saving sends the whole draft and then ties it to the stored area.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { formatPercent } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import type { RateDraft } from '#/pricing/rates/draft';
import { saveArea } from '#/pricing/rates/savedAreas';
import { AnalysisTab } from '#/pricing/rates/screens/AnalysisTab';
import { ContractorTab } from '#/pricing/rates/screens/ContractorTab';
import { MaterialsTab } from '#/pricing/rates/screens/MaterialsTab';
import { useDraftEdits, useRateDraft } from '#/pricing/rates/useRateDraft';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { Card, PrimaryButton, Screen, Tabs, TextButton, TextField } from '#/ui/kit';

/**
 * The keys must match the comparisons in `RateEdit`. The tab state is a plain string, so the
 * compiler won't notice a key without a match, and nothing would show below the tabs.
 */
const TABS = [
  { key: 'materials', label: '1 · Materials' },
  { key: 'contractor', label: '2 · Contractor' },
  { key: 'analysis', label: '3 · Analysis' },
];

export default function RateEdit() {
  const draft = useRateDraft();
  const [tab, setTab] = useState('materials');
  // Without a draft there is nothing to edit. The return stands after the hooks because React
  // needs them to run in the same order on each render.
  if (!draft) return null;
  return (
    <Screen>
      <NameCard draft={draft} />
      <Tabs options={TABS} value={tab} onChange={setTab} />
      {tab === 'materials' && <MaterialsTab rates={draft.area.basicRates} />}
      {tab === 'contractor' && <ContractorTab works={draft.area.works} />}
      {tab === 'analysis' && <AnalysisTab area={draft.area} />}
    </Screen>
  );
}

function NameCard({ draft }: { draft: RateDraft }) {
  const { update, savedAs } = useDraftEdits();
  // The draft is captured when the save starts, so the id given to `savedAs` is that of the draft
  // which was sent, even if the screen renders again during the wait.
  const save = useAction(
    async () => {
      update({ id: draft.id }); // a draft that was never edited isn't on the phone yet
      const stored = await saveArea(draft);
      // Runs only once `saveArea` has succeeded; if that throws, the draft isn't marked as saved.
      savedAs(draft.id, stored);
      return stored;
    },
    {
      failed: 'Could not save',
      explain: (error) => messageOf(error, 'Sign in and try again.'),
      // Gets what the action returned, so the message shows the name as it was stored and not what
      // the field holds by now.
      after: ({ name }) =>
        Alert.alert(
          'Saved',
          `Rate area "${name}" saved. Estimation me ye area select kar sakte ho.`,
        ),
    },
  );
  return (
    <Card>
      <TextField
        label="Rate area name"
        placeholder="e.g. My city 2026"
        maxLength={200}
        value={draft.name}
        onChange={(name) => update({ name })}
      />
      <TextField
        placeholder="Region / city (optional)"
        value={draft.region}
        onChange={(region) => update({ region })}
      />
      <PrimaryButton label="💾 Save area" action={save} />
      <TextButton
        label={`⚙️ Default profit: ${formatPercent(draft.area.defaultProfitPct)}  ·  edit`}
        onPress={() => router.navigate('/rate/settings')}
      />
    </Card>
  );
}
