/*
 * Lists the saved bar bending schedules with their weight, and lets each be reopened or deleted.
 * Schedules of single shapes and of whole elements share the list; the stored type tells which
 * calculator a row belongs to.
 */
import { router } from 'expo-router';
import { savedSchedules, shapeCodeOf } from '#/calc/steel/saved';
import { TEMPLATE_BY_KEY } from '#/calc/steel/templates/registry';
import { fmt } from '#/i18n/numbers';
import { Alert } from '#/platform/alert';
import { useData } from '#/shell/data/queries';
import { deleteBbs, deletingSaved, type listBbs } from '#/shell/data/saved';
import { useAction } from '#/shell/data/useAction';
import { IconButton, ListScreen, Row, Txt } from '#/ui/kit';

export default function SavedBbs() {
  const data = useData({ schedules: savedSchedules() });
  return (
    <ListScreen
      data={data}
      top={
        <Txt kind="muted">
          Aapke save kiye hue bar bending schedules. Kisi par tap karke dobara kholiye ya edit
          kijiye.
        </Txt>
      }
      rows={({ schedules }) => schedules}
      row={(schedule) => <Schedule {...schedule} />}
      divided
      empty={'Abhi koi saved BBS nahi hai. Shape ya element BBS bana ke "Save" kijiye.'}
    />
  );
}

/**
 * The row's type follows from what `listBbs` returns, so a change of that query's fields shows up
 * here at compile time.
 */
function Schedule(schedule: Awaited<ReturnType<typeof listBbs>>[number]) {
  const { id, name, element_type: type, total_weight } = schedule;
  // `element_type` stands for either a shape or a template key, so both are looked up. If neither
  // fits, the row still shows the raw type and can be deleted.
  const code = shapeCodeOf(type);
  const template = TEMPLATE_BY_KEY.get(type);

  // The shape is tried first, then the template. The id goes along so that the calculator can load
  // the saved inputs, and a type that neither knows gets a message instead of a broken screen.
  function open() {
    if (code) router.navigate({ pathname: '/steel/shape/[code]', params: { code, id } });
    else if (template) router.navigate({ pathname: '/steel/element/[type]', params: { type, id } });
    else Alert.alert('Cannot open', 'This schedule type is no longer available.');
  }

  const remove = useAction(() => deleteBbs(id), deletingSaved('Delete BBS', name));
  return (
    <Row
      title={name}
      meta={code ? `Shape ${code}` : (template?.label ?? type)}
      onPress={open}
      arrow={false}
      end={
        <>
          <Txt kind="strong">{fmt(total_weight)} kg</Txt>
          <IconButton icon="delete" label={`Delete ${name}`} action={remove} />
        </>
      }
    />
  );
}
