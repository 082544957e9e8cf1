/*
 * Shows a tradesman's trades, city and availability, and swaps to a form when he edits them or has
 * no profile yet. WorkProfile decides which of the two is drawn. On saving, the form reads the
 * stored profile afresh and lays only his changes over it before writing it back.
 */
import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  CardTitle,
  Chip,
  Choice,
  IconLine,
  Inline,
  PrimaryButton,
  TextButton,
  TextField,
  Txt,
  useForm,
} from '#/ui/kit';
import { getMySubProfile, type SubProfile, setSubProfile } from './board';
import { TRADES, tradeText } from './trades';

export function WorkProfile({ profile }: { profile: SubProfile | null }) {
  const [editing, setEditing] = useState(false);
  // With no profile the form stays whatever editing says; after a first save the card appears once
  // the loaded profile arrives.
  if (!profile || editing)
    return <ProfileForm profile={profile} onSaved={() => setEditing(false)} />;
  return (
    <Card>
      <Inline between>
        <Inline grow wrap gap="xs">
          <Txt kind="strong">{profile.available ? '🟢 Available' : '⚪ Not available'}</Txt>
          <Txt kind="strong">·</Txt>
          <IconLine icon="location_on" text={profile.city} />
        </Inline>
        <TextButton label="Edit" onPress={() => setEditing(true)} />
      </Inline>
      <Inline wrap>
        {profile.trades.map((trade) => (
          <Badge key={trade} label={tradeText(trade)} tone="primary" />
        ))}
      </Inline>
    </Card>
  );
}

const OPTIONS = TRADES.map(({ key }) => ({ key, label: tradeText(key) }));

function ProfileForm({ profile, onSaved }: { profile: SubProfile | null; onSaved: () => void }) {
  // A new profile starts with no trades and no city, but available.
  const { values, changed, field, set } = useForm({
    trades: profile?.trades ?? [],
    city: profile?.city ?? '',
    available: profile?.available ?? true,
  });
  const { trades, city, available } = values;
  async function store() {
    const now = await getMySubProfile(); // perhaps changed on his other phone
    // Later spreads win: the form's values, then what is stored now, then the fields changed here.
    // If he edits only the city while his other phone added plaster, both survive. The stored bio,
    // which the form doesn't show, is carried along too; without it setSubProfile would send null.
    // When nothing is stored, now is null, adds nothing, and the form's values stand.
    const profile = { ...values, ...now, ...changed };
    return setSubProfile({ ...profile, city: profile.city.trim() });
  }
  // At least one trade and a city that isn't just spaces are required.
  const save = useAction(store, {
    check: () => {
      if (trades.length === 0)
        return ['Trade chuniye', 'Aap kaun-kaun se kaam karte hain — kam se kam ek chuniye.'];
      if (!city.trim())
        return [
          'City likhiye',
          'Aap kis city me kaam karte hain? Isi se aapko wahan ke kaam ki notification milegi.',
        ];
    },
    failed: 'Could not save',
    after: () => {
      onSaved();
      Alert.alert(
        'Profile saved ✓',
        'Ab aapke trades ka koi bhi kaam post hote hi aapko notification milegi — kaam ki city post me dikhegi.',
      );
    },
  });
  return (
    <Card>
      <CardTitle>Aap kaun se kaam karte hain?</CardTitle>
      <Txt kind="muted">
        Jo trades chunenge, unke naye kaam ki notification aapko milegi — aapka number kisi ko nahi
        dikhta.
      </Txt>
      <Choice many options={OPTIONS} {...field('trades')} />
      <TextField label="City (kaam ka area)" placeholder="e.g. Indore" {...field('city')} />
      <Inline between>
        <Txt>Naye kaam ke liye available hoon</Txt>
        <Chip
          label={available ? 'Haan' : 'Nahi'}
          active={available}
          onPress={() => set({ available: !available })}
        />
      </Inline>
      <PrimaryButton label="Save profile" action={save} />
    </Card>
  );
}
