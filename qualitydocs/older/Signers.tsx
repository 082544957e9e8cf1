/*
 * Edits the list of people who sign a unit off. It holds no copy of the list: each action hands
 * `onChange` a function from the old list to the new one, so the owner can apply it to the list it
 * has at that moment.
 */
import type { Signature } from '#/qualitydocs/model/document';
import { emptySignature } from '#/qualitydocs/model/signatures';
import { SignaturePad } from '#/qualitydocs/signature/SignaturePad';
import {
  Card,
  Columns,
  DatePickerField,
  GhostButton,
  IconButton,
  Inline,
  SectionTitle,
  TextField,
} from '#/ui/kit';
import type { Change } from './edits';

/** Those who sign a unit off. */
export function Signers(props: {
  signers: Signature[];
  onChange: (change: Change<Signature[]>) => void;
}) {
  const { signers, onChange } = props;
  return (
    <>
      <SectionTitle title="Sign-off" />
      {signers.map((signer, at) => {
        // The patch finds its signer by place: with `at` 1, the second entry is replaced and the
        // others stay the same objects. The pad sends `paths` and `vb` in one patch, so neither is
        // stored without the other.
        const set = (patch: Partial<Signature>) =>
          onChange((all) => all.map((one, place) => (place === at ? { ...one, ...patch } : one)));
        // Pairs the value of a property with its setter, to be spread into a field. The name is
        // limited to the four properties that hold text.
        const field = (name: 'role' | 'name' | 'designation' | 'date') => ({
          value: signer[name],
          onChange: (text: string) => set({ [name]: text }),
        });
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: signers have no identity but their place
          <Card key={at}>
            <Inline gap="xs">
              <TextField grow placeholder="Role (e.g. Project Manager)" {...field('role')} />
              <IconButton
                icon="close"
                tone="error"
                label={`Remove signer ${at + 1}`}
                onPress={() => onChange((all) => all.filter((_, place) => place !== at))}
              />
            </Inline>
            <TextField autoCapitalize="words" placeholder="Full name" {...field('name')} />
            <Columns min={140}>
              <TextField placeholder="Designation" {...field('designation')} />
              <DatePickerField placeholder="Date" {...field('date')} />
            </Columns>
            <SignaturePad
              paths={signer.paths}
              vb={signer.vb}
              onChange={(paths, vb) => set({ paths, vb })}
            />
          </Card>
        );
      })}
      <GhostButton
        label="＋ Add signer"
        onPress={() => onChange((all) => [...all, emptySignature()])}
      />
    </>
  );
}
