/*
 * Lists the signers of a check, each with a signature pad, and lets signers be added, removed or
 * signed for while the check is unlocked. Edits go to the parent as functions of the signer list,
 * so they apply to the list as it stands when they run. A card without an id is the blank place,
 * which is why an edit passes along a fresh id next to the signer's own.
 */
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { prettyDate } from '#/i18n/days';
import { joined } from '#/i18n/words';
import type { Signer } from '#/qualitydocs/model/document';
import { blankSigner, changeSigner, shownSigners } from '#/qualitydocs/model/signatures';
import { stamped, uid } from '#/qualitydocs/model/stamps';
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
  signers: Signer[];
  locked: boolean;
  onChange: (change: (signers: Signer[]) => Signer[]) => void;
}) {
  const { locked, onChange } = props;
  // True only while the pad of the card without an id is open; opening a stored signer's pad
  // leaves it false.
  const [signing, setSigning] = useState(false);
  const shown = shownSigners(props.signers);
  // While the user signs in the blank place it stays, though a colleague's signature arrives.
  const signers = signing && shown.every(({ id }) => id) ? [...shown, blankSigner()] : shown;
  const userName = useAuth().profile?.full_name ?? '';
  // Decides how the add sheet opens: prefilled with the user's name, or empty and with a hint when
  // the user already has a place.
  const userIsHere = signers.some(({ name }) => !name || name === userName);
  // Null means the sheet is closed, an empty string that it is open with nothing typed.
  const [newName, setNewName] = useState<string | null>(null);
  const input = useRef<TextInput>(null);

  /** The strokes are theirs who drew them, whoever approves the check. */
  const nameFor = ({ name }: Signer, paths: string[]) => {
    if (paths.length > 0) return name || userName;
    // Clearing the strokes gives up a place that bears the user's own name, leaving it unnamed,
    // while a colleague's place keeps its name.
    return name === userName ? '' : name;
  };

  const change = ({ id }: Signer, patch: Partial<Signer>) => {
    // Made outside the callback, so the change gives the same id even if it is run more than once.
    const newId = uid();
    onChange((all) => changeSigner(all, id, patch, newId));
  };

  // A name of nothing but spaces adds nobody, yet the sheet still closes.
  const add = () => {
    const name = newName?.trim();
    const added = stamped({ ...blankSigner(), id: uid(), name: name ?? '' });
    if (name) onChange((all) => [...all, added]);
    setNewName(null);
  };

  return (
    <>
      <SectionTitle title="Sign-off" />
      {signers.map((signer) => {
        const name = signer.name || userName || 'Signer';
        return (
          <Card key={signer.id}>
            <Inline>
              <Txt kind="strong" grow>
                {joined(`✍ ${name}`, prettyDate(signer.date))}
              </Txt>
              {signers.length > 1 && !locked && (
                <IconButton
                  icon="close"
                  label={`Remove ${name}`}
                  onPress={() => change(signer, { deleted: true })}
                />
              )}
            </Inline>
            <SignaturePad
              paths={signer.paths}
              vb={signer.vb}
              locked={locked}
              onOpen={(open) => setSigning(open && !signer.id)}
              onChange={(paths, vb) => change(signer, { paths, vb, name: nameFor(signer, paths) })}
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
