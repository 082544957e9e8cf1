import { useState } from 'react';
import { loadProfile, type UserProfile, useAuth } from '#/shell/session/session';
import type { Bound } from '#/ui/kit';
import { answersOf, updateProfile } from './profile';

type Place = 'state' | 'district' | 'city';
type Fields = Record<'name' | 'mobile' | Place, string>;

const fieldsOf = (profile: UserProfile | null): Fields => {
  const answers = answersOf(profile);
  const place = (name: Place) => String(answers[name] ?? '');
  return {
    name: profile?.full_name ?? '',
    mobile: profile?.mobile ?? '',
    state: place('state'),
    district: place('district'),
    city: place('city'),
  };
};

/**
 * The signed-in person's own data in a form. `write` is the work of its action: it stores name, mobile
 * number and these `places`.
 */
export function useProfileForm(places: Place[]) {
  const { profile } = useAuth();
  // Only what was typed: until then a field shows the profile, whenever that arrives.
  const [typed, setTyped] = useState<Partial<Fields>>({});
  const [written, setWritten] = useState(false);

  async function write() {
    if (!profile) return;
    setWritten(false);
    // The profile here may be an old copy; what was changed elsewhere stays.
    const present = await loadProfile(profile.id);
    const fields = { ...fieldsOf(present), ...typed };
    const place = { ...fields, city: fields.city.trim() };
    await updateProfile(profile.id, {
      full_name: fields.name.trim(),
      mobile: fields.mobile.trim() || null,
      answers: {
        ...answersOf(present),
        ...Object.fromEntries(places.map((name) => [name, place[name]])),
      },
    });
    // What has been typed since then is still unsaved.
    setTyped((now) =>
      Object.fromEntries(
        Object.entries(now).filter(([name, text]) => text !== typed[name as keyof Fields]),
      ),
    );
    setWritten(true);
  }

  const fields = { ...fieldsOf(profile), ...typed };
  // A phone may fill in several fields at once.
  const set = (change: Partial<Fields>) => setTyped((now) => ({ ...now, ...change }));
  const field = (name: keyof Fields): Bound<string> => ({
    value: fields[name],
    onChange: (text) => set({ [name]: text }),
  });
  return { fields, field, set, write, saved: written && Object.keys(typed).length === 0 };
}
