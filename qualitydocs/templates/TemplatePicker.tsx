/*
 * Lists the templates from `useTemplates` as rows and hands the pressed one to `onChange`. The
 * choice itself lives with the parent and comes back as `value`.
 */
import { router } from 'expo-router';
import { View } from 'react-native';
import type { Level } from '#/qualitydocs/model/document';
import { Fold, Inline, Rows, TextButton, Txt } from '#/ui/kit';
import { PickRow } from './PickRow';
import { type ChecklistTemplate, countPoints } from './template';
import { groupsOf, useTemplates } from './useTemplates';

/** The checklists without a group, then the groups folded, then the way to make one's own. */
export function TemplatePicker(props: {
  /**
   * Decides only the number of points shown; no template is hidden by it.
   */
  level: Level;
  value: ChecklistTemplate | undefined;
  onChange: (template: ChecklistTemplate) => void;
}) {
  const { level, value, onChange } = props;
  const templates = useTemplates();
  // A missing group counts as the empty name, so `rowsOf('')` finds the templates that belong to
  // none.
  const inGroup = (name: string) => templates.filter(({ group = '' }) => group === name);
  // Chosen is decided by id, not by object, so a template that was loaded again still shows its
  // tick. Without a `value` no row matches.
  const rowsOf = (group: string) => (
    <View>
      {inGroup(group).map((template) => (
        <PickRow
          key={template.id}
          icon={template.icon}
          title={template.title}
          end={`${countPoints(template, level)} pts`}
          chosen={template.id === value?.id}
          onPress={() => onChange(template)}
        />
      ))}
    </View>
  );
  // The heading of the chosen template's group is tinted, which shows where the choice is while
  // the group is folded.
  return (
    <>
      <Rows>
        {rowsOf('')}
        {groupsOf(templates).map((group) => (
          <Fold
            key={group}
            head={
              <Inline>
                <Txt kind="strong" grow tone={group === value?.group ? 'primary' : undefined}>
                  {group}
                </Txt>
                <Txt kind="muted">{`${inGroup(group).length} works`}</Txt>
              </Inline>
            }
          >
            {rowsOf(group)}
          </Fold>
        ))}
      </Rows>
      <TextButton
        label="＋ Create a custom checklist template"
        onPress={() => router.push('/quality/new')}
      />
    </>
  );
}
