/*
 * Shows the saved rate areas with a way to open or delete them. Opening runs in steps: the area is
 * loaded, the screen's focus is checked, the area takes the draft's place on the phone, and then
 * the parent is told. One open action serves the whole list, while deletion has an action in each
 * row.
 */
import { useNavigation } from 'expo-router';
import { type ReactNode, useState } from 'react';
import { saveDraft } from '#/pricing/rates/draft';
import { loadArea, type SavedArea, savedAreas } from '#/pricing/rates/savedAreas';
import { useOwner } from '#/pricing/rates/useRateDraft';
import { useData } from '#/shell/data/queries';
import { deleteRateArea, deletingSaved } from '#/shell/data/saved';
import { useAction } from '#/shell/data/useAction';
import { messageOf } from '#/shell/errors/failures';
import { IconButton, ListScreen, Row, Spinner } from '#/ui/kit';

const explain = (error: unknown) => messageOf(error, 'Try again.');

/** The page of the user's saved areas. A tap makes one the draft. */
export function AreaList(props: {
  top: ReactNode;
  empty: string;
  /** Whether an area opens on a screen of its own. */
  arrow?: boolean;
  /**
   * Called after the new draft is stored and held, so whatever it leads to finds that area. It is
   * not called if loading or writing fails, or if the user has left the screen.
   */
  onOpened: () => void;
}) {
  const { top, empty, arrow, onOpened } = props;
  const data = useData({ areas: savedAreas() });
  const owner = useOwner();
  const navigation = useNavigation();
  // Tells which row shows the spinner, since `open.busy` is shared by the list. It is not cleared
  // afterwards, as it counts only together with `busy`.
  const [tapped, setTapped] = useState<string>();

  const open = useAction(
    async (id: string) => {
      setTapped(id);
      const draft = await loadArea(id);
      // Whoever didn't wait for a slow answer may be typing into another area by now.
      if (!navigation.isFocused()) return;
      // This replaces the draft for the other screens too. If the write fails, the present one
      // stays and the error is reported.
      await saveDraft(owner, draft);
      onOpened();
    },
    { failed: 'Could not open', explain, reloads: false },
  );

  return (
    <ListScreen
      data={data}
      top={top}
      rows={({ areas }) => areas}
      row={(area) => (
        <AreaRow
          area={area}
          arrow={arrow}
          opening={open.busy && tapped === area.id}
          onPress={() => open.run(area.id)}
        />
      )}
      divided
      empty={empty}
    />
  );
}

function AreaRow(props: {
  area: SavedArea;
  arrow?: boolean;
  opening: boolean;
  onPress: () => void;
}) {
  const { area, arrow, opening, onPress } = props;
  // A hook for each row, so this must stay in a component of its own and not move into the list's
  // `row` callback.
  const remove = useAction(() => deleteRateArea(area.id), deletingSaved('Delete area', area.name));
  return (
    <Row
      title={area.name}
      meta={area.region}
      onPress={onPress}
      arrow={false}
      end={
        <>
          <IconButton icon="delete" label={`Delete ${area.name}`} action={remove} />
          {opening ? (
            <Spinner />
          ) : (
            arrow && (
              <IconButton icon="chevron_right" label={`Open ${area.name}`} onPress={onPress} />
            )
          )}
        </>
      }
    />
  );
}
