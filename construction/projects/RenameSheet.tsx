/*
 * A form with one field that renames a project. The name is sent trimmed, and one of spaces alone
 * keeps the form disabled.
 */
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useAction } from '#/shell/data/useAction';
import { useMembership } from '#/shell/session/membership';
import { type OrgProject, renameProject } from '#/shell/session/projects';
import { FormSheet, Input } from '#/ui/kit';

export function RenameSheet({ project, onClose }: { project: OrgProject; onClose: () => void }) {
  const { refresh } = useMembership();
  // Taken once, at mount: a later change of `project` doesn't overwrite what is being typed.
  const [name, setName] = useState(project.name);
  const input = useRef<TextInput>(null);
  // The action lasts until `refresh` is through too; a failed rename skips it.
  const rename = useAction(() => renameProject(project.id, name.trim()).then(refresh), {
    failed: 'Could not rename',
    after: onClose,
  });
  return (
    <FormSheet
      title="Rename project"
      focus={input}
      action={rename}
      disabled={!name.trim()}
      onClose={onClose}
    >
      <Input
        ref={input}
        placeholder="Project name"
        maxLength={200}
        value={name}
        onChange={setName}
      />
    </FormSheet>
  );
}
