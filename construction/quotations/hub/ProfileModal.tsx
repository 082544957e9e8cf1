/*
 * Shows the form for the user's business details, the ones meant for the letterhead of quotations.
 * Typed values stay in the form until the save action passes them all to saveBusinessProfile.
 */
import { EmailInput } from '#/accounts/profile/inputs';
import { LETTERHEAD } from '#/construction/quotations/letterhead';
import type { BusinessProfile } from '#/construction/quotations/quotation';
import { saveBusinessProfile } from '#/construction/quotations/store';
import { reasonOf } from '#/construction/quotations/wording';
import { useAction } from '#/shell/data/useAction';
import { FormSheet, TextField, Txt, useForm } from '#/ui/kit';

export function ProfileModal(props: { profile: BusinessProfile | null; onClose: () => void }) {
  // Without a profile the form starts from an empty name, the one detail that is required; the
  // others may be absent and are shown as empty text.
  const { values, set } = useForm<BusinessProfile>(props.profile ?? { name: '' });
  const field = (name: keyof BusinessProfile) => ({
    ...LETTERHEAD[name],
    value: values[name] ?? '',
    onChange: (text: string) => set({ [name]: text }),
  });
  // A name of blanks alone makes the check return a title and a message instead of false. Closing
  // is left to the after step, so that a failed save does not throw away what was typed.
  const save = useAction(() => saveBusinessProfile(values), {
    check: () =>
      !values.name.trim() && [
        'Business name required',
        'Please enter your firm / contractor name.',
      ],
    failed: 'Could not save',
    explain: reasonOf,
    after: props.onClose,
  });
  return (
    <FormSheet
      title="Your business details"
      saveLabel="Save business details"
      action={save}
      onClose={props.onClose}
    >
      <Txt kind="muted">Ye har quotation ke letterhead par apne aap aayega.</Txt>
      <TextField label="Firm / contractor name *" {...field('name')} />
      <TextField label="Tagline (optional)" {...field('tagline')} />
      <TextField label="Phone" {...field('phone')} />
      <EmailInput label="Email" {...field('email')} />
      <TextField label="Address" {...field('address')} />
      <TextField label="GSTIN (optional)" {...field('gstin')} />
    </FormSheet>
  );
}
