/*
 * Keeps one unsaved activity in state and sends it to the lecture when the button is pressed. The
 * draft lives in `ActivityForm`; `Options` holds no state of its own and hands back a whole new
 * draft for each change. The second in the video is not part of the draft: it belongs to the
 * parent and is read and changed through `due`. A draft has to pass `faultOf` before `addActivity`
 * should get it.
 */
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { ErrorLine, useSubmit } from '#/learning/class/refusals';
import { useRetryId } from '#/shell/data/useRetryId';
import {
  type Bound,
  Card,
  CardTitle,
  Choice,
  IconButton,
  Inline,
  NumberField,
  PrimaryButton,
  Stack,
  TextButton,
  TextField,
  Txt,
} from '#/ui/kit';
import { addActivity } from './activities';
import {
  ACTIVITY_KINDS,
  type ActivityDraft,
  type ActivityKind,
  FEWEST_OPTIONS,
  faultOf,
  isGraded,
  MOST_OPTIONS,
  newDraft,
  withoutOption,
} from './activityDraft';
import { videoTime } from './lectures';

/** Adds an activity at the second that is `due`. Kind and time stay for the next one. */
export function ActivityForm({ lecture, due }: { lecture: string; due: Bound<number> }) {
  const { t } = useTranslation();
  const [draft, setDraft] = useState(() => newDraft('mcq'));
  const once = useRetryId();
  // The id is asked for under the second and the draft together. `addActivity` ignores a row whose
  // id is already stored, so sending the same id again adds no second activity.
  const save = () => once([due.value, draft], (id) => addActivity(id, lecture, due.value, draft));
  const add = useSubmit(save, {
    // Gives the text to show, or false when `faultOf` finds nothing. The fault is also the end of
    // the translation key: 'needOptions' reads `activity.needOptions`. Only 'markCorrect' has its
    // words here.
    check: () => {
      const fault = faultOf(draft);
      if (fault === 'markCorrect') return 'Mark the correct answer.';
      return fault !== null && t(`activity.${fault}`);
    },
    // Compared by identity, which works because every edit makes a new object. A draft edited in
    // the meantime is kept, and only an unchanged one gives way to an empty draft of the same
    // kind.
    after: () => setDraft((now) => (now === draft ? newDraft(now.type) : now)),
  });

  return (
    <Card>
      <CardTitle>{t('activity.addTitle')}</CardTitle>
      <Choice
        options={ACTIVITY_KINDS}
        value={draft.type}
        onChange={(type: ActivityKind) => setDraft(newDraft(type, draft.question))}
      />
      <NumberField
        whole
        label={t('activity.atTime')}
        maxLength={6}
        unit={videoTime(due.value)}
        value={String(due.value)}
        onChange={(typed) => due.onChange(Number(typed.replace(/\D/g, '')))}
      />
      <TextField
        multiline
        maxLength={2000}
        placeholder={t('activity.questionPlaceholder')}
        value={draft.question}
        onChange={(question) => setDraft({ ...draft, question })}
      />
      {draft.type !== 'note' && <Options value={draft} onChange={setDraft} />}
      <PrimaryButton label={t('activity.add')} action={add} />
      <ErrorLine text={add.error} />
    </Card>
  );
}

function Options({ value: draft, onChange }: Bound<ActivityDraft>) {
  const { t } = useTranslation();
  const { type, options, tick } = draft;
  // A true/false question has fixed wording, so its fields are read-only and no option can be
  // added. With two options it is also never above `FEWEST_OPTIONS`, so no remove button shows.
  const typed = type !== 'truefalse';
  // Leaves `tick` alone, which is right only while no option changes its place, as when a text is
  // edited or a blank is added at the end. Removing one moves the later ones up and must go
  // through `withoutOption`.
  const setOptions = (options: string[]) => onChange({ ...draft, options });

  return (
    <Stack gap="sm">
      <Txt kind="label">
        {t(isGraded(type) ? 'activity.optionsTapCorrect' : 'activity.options')}
      </Txt>
      {options.map((text, place) => {
        // Counted from one for the reader, so place 0 is shown as 1. It also serves as the row's
        // key, which makes a row belong to a place and not to its text.
        const name = `${t('activity.option')} ${place + 1}`;
        return (
          <Inline key={name}>
            {isGraded(type) && (
              <IconButton
                icon={tick === place ? 'check' : 'radio_button_unchecked'}
                label={tick === place ? `${name} is correct` : `Mark ${name} correct`}
                filled={tick === place}
                tone={tick === place ? 'success' : 'neutral'}
                onPress={() => onChange({ ...draft, tick: place })}
              />
            )}
            <TextField
              grow
              editable={typed}
              placeholder={name}
              value={text}
              onChange={(text) => setOptions(options.map((old, at) => (at === place ? text : old)))}
            />
            {options.length > FEWEST_OPTIONS && (
              <IconButton
                icon="close"
                label={`Remove ${name}`}
                onPress={() => onChange(withoutOption(draft, place))}
              />
            )}
          </Inline>
        );
      })}
      {typed && options.length < MOST_OPTIONS && (
        <TextButton
          label={`＋ ${t('activity.addOption')}`}
          onPress={() => setOptions([...options, ''])}
        />
      )}
    </Stack>
  );
}
