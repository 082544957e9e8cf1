import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { loadProfile, type UserProfile, useAuth } from '#/shell/session/session';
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

/** The signed-in person's own data in a form that writes name, mobile number and these `places`. */
export function useProfileForm(places: Place[], onError?: (error: Error) => void) {
  const { profile } = useAuth();
  // Only what was typed: until then a field shows the profile, whenever that arrives.
  const [typed, setTyped] = useState<Partial<Fields>>({});
  const save = useMutation({
    mutationFn: async (id: string) => {
      // The profile here may be an old copy; what was changed elsewhere stays.
      const present = await loadProfile(id);
      const fields = { ...fieldsOf(present), ...typed };
      const written = { ...fields, city: fields.city.trim() };
      await updateProfile(id, {
        full_name: fields.name.trim(),
        mobile: fields.mobile.trim() || null,
        answers: {
          ...answersOf(present),
          ...Object.fromEntries(places.map((name) => [name, written[name]])),
        },
      });
      // What has been typed since then is still unsaved.
      setTyped((now) =>
        Object.fromEntries(
          Object.entries(now).filter(([name, text]) => text !== typed[name as keyof Fields]),
        ),
      );
    },
    onError,
  });

  return {
    profile,
    fields: { ...fieldsOf(profile), ...typed },
    // A phone may fill in several fields at once.
    type: (change: Partial<Fields>) => setTyped((now) => ({ ...now, ...change })),
    save: () => profile && save.mutate(profile.id),
    saving: save.isPending,
    saved: save.isSuccess && Object.keys(typed).length === 0,
    error: save.error,
  };
}
