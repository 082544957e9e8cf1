import type { ReactNode, RefObject } from 'react';
import type { TextInput } from 'react-native';
import type { Action } from './action';
import { Buttons, GhostButton, PrimaryButton } from './buttons';
import { Sheet } from './Sheet';

/** A form over the page. It stays open after a failure: close it in the action's `after`. */
export function FormSheet(
  props: {
    title: string;
    onClose: () => void;
    /** For a sheet that stays mounted while it is closed. */
    visible?: boolean;
    saveLabel?: string;
    cancelLabel?: string;
    danger?: boolean;
    disabled?: boolean;
    /** Where the keyboard opens at once. */
    focus?: RefObject<TextInput | null>;
    children: ReactNode;
  } & ({ action: Action; onPress?: undefined } | { action?: undefined; onPress: () => void }),
) {
  const {
    title,
    onClose,
    visible = true,
    saveLabel = 'Save',
    cancelLabel = 'Cancel',
    danger,
    disabled,
    focus,
    children,
    ...save
  } = props;
  const busy = !!save.action?.busy;
  const footer = (
    <Buttons>
      <GhostButton label={cancelLabel} tone="neutral" disabled={busy} onPress={onClose} />
      <PrimaryButton label={saveLabel} danger={danger} disabled={disabled} {...save} />
    </Buttons>
  );
  return (
    <Sheet
      busy={busy}
      danger={danger}
      focus={focus}
      footer={footer}
      onClose={onClose}
      title={title}
      visible={visible}
    >
      {children}
    </Sheet>
  );
}
