import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import type { Signature } from '#/qualitydocs/model/document';
import { emptySignature } from '#/qualitydocs/model/signatures';
import { SignaturePad } from '#/qualitydocs/signature/SignaturePad';
import { useAuth } from '#/shell/session/session';
import {
  Card,
  FormSheet,
  GhostButton,
  IconButton,
  Inline,
  Input,
  SectionTitle,
  Txt,
} from '#/ui/kit';

/** The signers of a check. One without a name is the user. */
export function SignOff(props: {
  signers: Signature[];
  locked: boolean;
  onChange: (change: (signers: Signature[]) => Signature[]) => void;
}) {
  const { signers, locked, onChange } = props;
  const userName = useAuth().profile?.full_name ?? '';
  const userIsHere = signers.some(({ name }) => !name || name === userName);
  const [newName, setNewName] = useState<string | null>(null);
  const input = useRef<TextInput>(null);

  /** The strokes are theirs who drew them, whoever approves the check. */
  const nameFor = ({ name }: Signature, paths: string[]) => {
    if (paths.length > 0) return name || userName;
    return name === userName ? '' : name;
  };

  const add = () => {
    const name = newName?.trim();
    if (name) onChange((all) => [...all, { ...emptySignature(), name }]);
    setNewName(null);
  };

  return (
    <>
      <SectionTitle title="Sign-off" />
      {signers.map((signer, at) => {
        const name = signer.name || userName || 'Signer';
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: signers have no identity but their place
          <Card key={at}>
            <Inline>
              <Txt kind="strong" grow>
                {joined(`✍ ${name}`, prettyDate(signer.date))}
              </Txt>
              {signers.length > 1 && !locked && (
                <IconButton
                  icon="close"
                  label={`Remove ${name}`}
                  onPress={() => onChange((all) => all.filter((_, place) => place !== at))}
                />
              )}
            </Inline>
            <SignaturePad
              paths={signer.paths}
              vb={signer.vb}
              locked={locked}
              onChange={(paths, vb) =>
                onChange((all) =>
                  all.map((one, place) =>
                    place === at ? { ...one, paths, vb, name: nameFor(one, paths) } : one,
                  ),
                )
              }
            />
          </Card>
        );
      })}
      {!locked && (
        <GhostButton label="＋ Add signer" onPress={() => setNewName(userIsHere ? '' : userName)} />
      )}
      <FormSheet
        title="Kiska signature?"
        saveLabel="Add"
        focus={input}
        visible={newName !== null}
        onPress={add}
        onClose={() => setNewName(null)}
      >
        {userIsHere && (
          <Txt kind="muted">Aapka naam pehle se hai. Naye signer ka naam likhiye.</Txt>
        )}
        <Input
          ref={input}
          autoCapitalize="words"
          placeholder="Signer ka naam"
          value={newName ?? ''}
          onChange={setNewName}
          onSubmitEditing={add}
        />
      </FormSheet>
    </>
  );
}
