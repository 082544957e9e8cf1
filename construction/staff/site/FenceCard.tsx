/*
 * Sets the centre of the site's fence to where the user stands, with the typed radius. The text is
 * turned into a number only at the press, and empty or unreadable text falls back to the default.
 * The button waits for any running site action but spins only for its own.
 */
import { DEFAULT_RADIUS, type Fence, typedRadius } from '#/construction/staff/fence';
import { Card, CardTitle, Inline, NumberField, PrimaryButton, Txt, useForm } from '#/ui/kit';
import type { SiteActions } from './useSiteActions';

export function FenceCard({ fence, actions }: { fence: Fence | null; actions: SiteActions }) {
  const { values, field } = useForm({ radius: String(DEFAULT_RADIUS) });
  return (
    <Card>
      <CardTitle>Site location (geo-fence)</CardTitle>
      <Inline>
        <NumberField grow whole placeholder="Radius (m)" unit="m" {...field('radius')} />
        <PrimaryButton
          label="Set to my location"
          loading={actions.setFence.busy}
          disabled={actions.busy}
          onPress={() => actions.setFence.run(typedRadius(values.radius))}
        />
      </Inline>
      {fence && <Txt kind="muted">Centre set · radius {fence.radiusM} m</Txt>}
    </Card>
  );
}
