/*
 * Lets the user edit one of the three name lists of a project's catalog. One text field serves
 * both adding and renaming: `target` holds the name being renamed and is null while a new one is
 * typed. Changes go to the backend as catalog entries, and a built-in name, which has no entry of
 * its own, is taken away by saving an entry that hides it. Hidden names appear below the list,
 * where deleting that entry restores them.
 */
import { useState } from 'react';
import { FlatList } from 'react-native';
import type { Plan } from '#/construction/plan/editor/usePlan';
import { useAction } from '#/shell/data/useAction';
import { humanError } from '#/shell/errors/humanError';
import {
  Badge,
  Divider,
  IconButton,
  Inline,
  Notice,
  PrimaryButton,
  Stack,
  TextButton,
  TextField,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import {
  CATALOG_SQL_HINT,
  type CatalogKind,
  type CatalogName,
  deleteCatalogEntry,
  isCatalogRpcMissing,
  saveCatalogEntry,
  type WbsCatalog,
} from './catalog';

/**
 * Brings the three kinds to one shape, so the component needs no cases of its own. Categories
 * carry `label` where the others carry `name`, hence the mapping.
 */
const listsOf = (catalog: WbsCatalog) => ({
  stage: {
    hint: `"${catalog.projectCategory}" project type ke default + aapke custom stage naam.`,
    names: catalog.stages,
    hidden: catalog.hiddenStages,
  },
  activity: {
    hint: 'Work activity ke naam — activity dropdown me yahi list aati hai.',
    names: catalog.activities,
    hidden: catalog.hiddenActivities,
  },
  category: {
    hint: 'Work categories — material auto-calc isi se filter hota hai.',
    names: catalog.categories.map(
      ({ label, ...entry }): CatalogName => ({ name: label, ...entry }),
    ),
    hidden: catalog.hiddenCategories,
  },
});

const FAILURE = {
  failed: 'Save nahi hua',
  // Where the backend lacks the catalog functions, a retry cannot help, so the user is told what
  // to have installed; other errors get their usual wording.
  explain: (error: unknown) => (isCatalogRpcMissing(error) ? CATALOG_SQL_HINT : humanError(error)),
};

/** Adds, renames, hides and brings back the names that one of the form's pickers offers. */
export function ListManager({ plan, kind }: { plan: Plan; kind: CatalogKind }) {
  const { catalog } = plan;
  const { hint, names, hidden } = listsOf(catalog)[kind];
  // The category goes along for each kind, but `saveCatalogEntry` sends it for stages alone.
  const list = { projectId: plan.id, kind, projectCategory: catalog.projectCategory };
  const [text, setText] = useState('');
  const [target, setTarget] = useState<CatalogName | null>(null);
  // Sets target and text together; null clears both and so returns the field to adding.
  const rename = (row: CatalogName | null) => {
    setTarget(row);
    setText(row?.name ?? '');
  };
  const hide = (name: string) => saveCatalogEntry({ ...list, name, hidden: true });

  // Adding "Tiling" is one save. Renaming the built-in "Plaster" to "Plastering" is two: hide
  // "Plaster", then save "Plastering" as a custom name. Renaming a custom name is one save that
  // also gives the old name.
  async function saveName(name: string) {
    // A change of case alone does not count as a rename. Going from "Plaster" to "PLASTER" with a
    // hide would store a hiding entry and a visible one under the same name; the plain save just
    // lays the new spelling over the built-in.
    const old = target?.name.toLowerCase() === name.toLowerCase() ? null : target;
    // Built-in names cannot be altered in place; without this step the old and the new name would
    // both be offered.
    if (old && !old.custom) await hide(old.name);
    await saveCatalogEntry({ ...list, name, oldName: old?.custom ? old.name : undefined });
  }
  const submitCatalogEntry = useAction(() => plan.hold(saveName(text.trim())), {
    ...FAILURE,
    after: () => rename(null),
  });
  // A name with an entry loses that entry, while a built-in one gets a hiding entry. Deleting a
  // custom entry that lay over a built-in name therefore uncovers the built-in again.
  const remove = useAction(
    async ({ name, entryId }: CatalogName) => (entryId ? deleteCatalogEntry(entryId) : hide(name)),
    {
      ...FAILURE,
      confirm: ({ name }) => ({
        title: 'List se hataein?',
        message: `"${name}" dropdown list se hat jayega (project ke bane hue tree par asar nahi).`,
        label: 'Hatao',
        danger: true,
      }),
    },
  );
  // Takes the id of the hiding entry, not the name.
  const restoreCatalogItem = useAction(deleteCatalogEntry, FAILURE);

  return (
    <>
      <Txt
        kind="muted"
        style={{ flexShrink: 0 }} // the list below gives way
      >{`${hint} Yahan add / rename / hataye — project ka bana hua tree change nahi hota.`}</Txt>
      {catalog.cloudOk ? null : <Notice tone="warning" text={CATALOG_SQL_HINT} />}
      <Inline>
        <TextField
          grow
          placeholder={target ? `"${target.name}" ka naya naam` : 'Naya naam add karo'}
          value={text}
          onChange={setText}
        />
        <PrimaryButton
          small
          label={target ? 'Rename' : 'Add'}
          action={submitCatalogEntry}
          disabled={!text.trim() || plan.busy}
        />
      </Inline>
      {target ? <TextButton label="Rename cancel" onPress={() => rename(null)} /> : null}
      <FlatList
        data={names}
        initialNumToRender={14}
        ItemSeparatorComponent={Divider}
        keyboardShouldPersistTaps="handled"
        keyExtractor={({ name }) => name}
        style={{ flexGrow: 0, flexShrink: 1 }}
        renderItem={({ item }) => (
          <Inline gap="xs">
            <Txt kind="small" grow numberOfLines={1}>
              {item.name}
            </Txt>
            {item.custom ? (
              <Stack>
                <Badge label="custom" tone="primary" />
              </Stack>
            ) : null}
            <IconButton
              small
              icon="edit"
              label={`Rename ${item.name}`}
              onPress={() => rename(item)}
            />
            <IconButton
              small
              icon="close"
              tone="error"
              label={`Remove ${item.name}`}
              onPress={() => remove.run(item)}
            />
          </Inline>
        )}
        ListFooterComponent={
          hidden.length > 0 ? (
            <Stack gap="xs" style={{ marginTop: spacing.md }}>
              <Txt kind="strong">Hataye hue defaults</Txt>
              {hidden.map(({ name, entryId }) => (
                <Inline key={entryId}>
                  <Txt kind="muted" grow>
                    {name}
                  </Txt>
                  <TextButton label="Wapas lao" onPress={() => restoreCatalogItem.run(entryId)} />
                </Inline>
              ))}
            </Stack>
          ) : null
        }
      />
    </>
  );
}
