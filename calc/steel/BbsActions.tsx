import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { newUuid } from '#/platform/random';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { share } from '#/shell/share';
import { Buttons, GhostButton, PrimaryButton, Stack, TextField } from '#/ui/kit';
import { type BbsHeader, exportBbsCsv, exportBbsPdf } from './report';
import { type SavedSchedule, type Schedule, saveSchedule } from './saved';

const NOT_SHARED = 'Could not share';

/**
 * Naming, saving and exporting a schedule; `unnamed` heads one that is given no name. The screen holds
 * this, because the bar itself is drawn anew when the phone is turned.
 */
export function useBbsActions(schedule: Schedule, unnamed: BbsHeader, saved?: SavedSchedule) {
  const [name, onChangeName] = useState(saved?.name ?? '');
  // Known before the first save, so that one whose answer was lost can be repeated.
  const [place, setPlace] = useState(() => ({ id: saved?.id ?? newUuid(), seen: saved?.seen }));
  const header = { ...unnamed, name: name.trim() || unnamed.name };

  const save = useAction(() => saveSchedule(place, header.name, schedule), {
    failed: 'Could not save',
    explain: (error) => messageOf(error, 'Sign in and try again.'),
    after: (stored) => {
      setPlace({ id: stored.id, seen: stored.updated_at });
      if (stored.id !== place.id) onChangeName(stored.name); // a copy
      Alert.alert('Saved', 'BBS saved to your account.');
    },
  });
  const send = (make: typeof exportBbsPdf) =>
    share(NOT_SHARED, () => make(header, schedule.summary));
  const pdf = useAction(() => send(exportBbsPdf), { failed: NOT_SHARED, reloads: false });
  const csv = useAction(() => send(exportBbsCsv), { failed: NOT_SHARED, reloads: false });

  const disabled = schedule.summary.totalWeightKg <= 0 || save.busy || pdf.busy || csv.busy;
  return { name, onChangeName, save, pdf, csv, disabled };
}

export function BbsActions(props: ReturnType<typeof useBbsActions>) {
  const { name, onChangeName, save, pdf, csv, disabled } = props;
  return (
    <Stack>
      <TextField
        label="Schedule name"
        placeholder="e.g. Plinth beam B1"
        maxLength={200}
        value={name}
        onChange={onChangeName}
      />
      <Buttons>
        <PrimaryButton label="💾 Save" action={save} disabled={disabled} />
        <GhostButton label="📄 PDF" action={pdf} disabled={disabled} />
        <GhostButton label="📊 CSV" action={csv} disabled={disabled} />
      </Buttons>
    </Stack>
  );
}
