import { useMutation } from '@tanstack/react-query';
import { useState } from 'react';
import { useAuth } from '#/shell/session';
import { answersOf, updateProfile } from './profile';

type Place = 'state' | 'district' | 'city';
type Fields = Record<'name' | 'mobile' | Place, string>;

/** The signed-in person's own data in a form that writes name, mobile number and these `places`. */
export function useProfileForm(places: Place[], onError?: (error: Error) => void) {
  const { profile, refreshProfile } = useAuth();
  // Only what was typed: until then a field shows the profile, whenever that arrives.
  const [typed, setTyped] = useState<Partial<Fields>>({});
  const answers = answersOf(profile);
  const place = (name: Place) => String(answers[name] ?? '');
  const fields: Fields = {
    name: profile?.full_name ?? '',
    mobile: profile?.mobile ?? '',
    state: place('state'),
    district: place('district'),
    city: place('city'),
    ...typed,
  };

  const save = useMutation({
    mutationFn: async (id: string) => {
      const written = { ...fields, city: fields.city.trim() };
      await updateProfile(id, {
        full_name: fields.name.trim(),
        mobile: fields.mobile.trim() || null,
        answers: { ...answers, ...Object.fromEntries(places.map((name) => [name, written[name]])) },
      });
      await refreshProfile();
    },
    onError,
  });

  return {
    profile,
    fields,
    // A phone may fill in several fields at once.
    type: (change: Partial<Fields>) => setTyped((now) => ({ ...now, ...change })),
    save: () => profile && save.mutate(profile.id),
    saving: save.isPending,
    saved: save.isSuccess,
    error: save.error,
  };
}
