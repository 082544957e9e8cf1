/*
 * Lists the saved rate areas as chips; a tap loads that area, turns it into a rate sheet and hands
 * the sheet to `onApply`. No rates are kept here, so what happens to them is up to the parent. One
 * query drives the error, the spinner, the empty text and the chips. The chips depend on the data
 * alone, so areas already loaded stay usable next to an error message.
 */
import { router } from 'expo-router';
import { Alert } from '#/platform/alert';
import type { RateSheet } from '#/pricing/estimate/rates';
import { areaToRateSheet } from '#/pricing/rates/analysis';
import { loadArea, type SavedArea, savedAreas } from '#/pricing/rates/savedAreas';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { humanError } from '#/shell/errors/humanError';
import { Chip, Inline, NotLoaded, Panel, Sideways, Spinner, TextButton, Txt } from '#/ui/kit';

/** The user's saved rate areas: a tap prices the estimate with one of them. */
export function AreaBox({ onApply }: { onApply: (rates: RateSheet) => void }) {
  const { data, error, refetch } = useData({ areas: savedAreas() });
  // One action serves all the chips, so its `busy` disables every chip while an area loads, not
  // just the one tapped.
  const applyArea = useAction(({ id }: SavedArea) => loadArea(id), {
    failed: 'Could not apply',
    explain: (error) => messageOf(error, 'Try again.'),
    reloads: false,
    // The first argument is what `loadArea` returned, the second the tapped chip's own entry,
    // which supplies the name for the message. The rates are handed over before the message
    // appears.
    after: ({ area }, { name }) => {
      onApply(areaToRateSheet(area));
      Alert.alert('Rates applied', `"${name}" ke rates lag gaye. Neeche edit bhi kar sakte ho.`);
    },
  });
  return (
    <Panel tone="primary">
      <Txt kind="strong">📍 Rate sheet (Area)</Txt>
      {error ? <NotLoaded text={humanError(error)} retry={refetch} /> : !data && <Spinner />}
      {data?.areas.length === 0 && !error && (
        <Txt kind="muted">
          Koi saved area nahi. Rate Analysis section me area bana ke save karo.
        </Txt>
      )}
      {!!data?.areas.length && (
        <Sideways>
          <Inline>
            {data.areas.map((area) => (
              <Chip
                key={area.id}
                label={area.name}
                disabled={applyArea.busy}
                onPress={() => applyArea.run(area)}
              />
            ))}
          </Inline>
        </Sideways>
      )}
      <TextButton label="＋ Manage rate areas" onPress={() => router.push('/rate')} />
    </Panel>
  );
}
