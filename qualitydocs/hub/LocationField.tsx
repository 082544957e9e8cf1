/*
 * Edits a single `Geo` value that the parent owns: typing replaces its label, and a GPS fix adds
 * coordinates and a map link. Both send the whole object through `onChange`, so each must spread
 * the current value to keep what the other wrote.
 */
import { useEffect, useRef } from 'react';
import { Alert } from '#/platform/alert';
import { shareMessage } from '#/platform/links';
import { currentPosition } from '#/platform/location';
import { pointText } from '#/platform/point';
import { mapsLink } from '#/qualitydocs/model/profile';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import { GhostButton, Inline, Input, Stack, Txt } from '#/ui/kit';
import type { Geo } from './profileForm';

/** A typed address, and the phone's position with a map link. Neither is looked up from the other. */
export function LocationField(props: { value: Geo | undefined; onChange: (value: Geo) => void }) {
  const { value = { label: '' }, onChange } = props;
  const { label, lat, lng, mapLink } = value;

  // The user types on while the phone looks for satellites.
  const latest = useRef({ value, onChange });
  // Without a dependency list this runs after every render, so the ref holds the newest value and
  // callback.
  useEffect(() => {
    latest.current = { value, onChange };
  });

  const capture = useAction(
    async () => {
      // An empty result is treated as a missing permission and gets its own alert; a thrown error
      // goes to `explain` instead.
      const fix = await currentPosition();
      // Read after the wait. The outer `value` dates from the press, and spreading it would undo
      // an address typed meanwhile.
      const { value, onChange } = latest.current;
      if (fix) onChange({ ...value, ...fix, mapLink: mapsLink(fix.lat, fix.lng) });
      else Alert.alert('Location', 'Location permission chahiye. Settings me jaake allow karein.');
    },
    {
      failed: 'Location',
      explain: (error) => humanError(error, 'Location nahi mili. Dobara try karein (GPS on hai?).'),
      reloads: false,
    },
  );
  // The button appears only with a `mapLink`, so the message has one. A rejected share is ignored.
  const share = () => shareMessage(`${label || 'Project location'}: ${mapLink}`).catch(() => {});

  return (
    <Stack gap="sm">
      <Input
        placeholder="Site location / address"
        value={label}
        onChange={(label) => onChange({ ...value, label })}
      />
      <Inline wrap>
        <GhostButton
          small
          label={`📍 ${lat === undefined ? 'Use current location' : 'Update GPS'}`}
          action={capture}
        />
        {mapLink ? <GhostButton small label="↗ Share" onPress={share} /> : null}
      </Inline>
      {lat !== undefined && lng !== undefined && (
        <Txt kind="muted">{`📌 ${pointText({ lat, lng })} — Maps link ready`}</Txt>
      )}
    </Stack>
  );
}
