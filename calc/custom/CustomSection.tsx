/*
 * Shows the calculators that a user has filed under one section, with a button to make another.
 * Both open through the `OpenPage` context, so the list needn't know whether a navigator or the
 * tool sheet holds it. A skeleton stands in until there is data or an error, and the notice for an
 * error retries when tapped.
 */
import { useContext } from 'react';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import { GhostButton, Notice, Row, Rows, SectionTitle, Skeleton, Stack } from '#/ui/kit';
import { calcsOf } from './customCalc';
import { OpenPage } from './OpenPage';

/** The calculators under which users file their own; null is the material hub. */
export type SectionKey =
  | 'excavation'
  | 'concrete'
  | 'brick'
  | 'plaster'
  | 'flooring'
  | 'painting'
  | 'railing'
  | 'plumbing'
  | 'electrical';

/** Lists the user's own calculators, to open one or make another. */
export function CustomSection(props: {
  /**
   * Null goes to the list query as it is, but becomes undefined in the builder's parameters, so a
   * calculator made from the hub has no section.
   */
  sectionKey: SectionKey | null;
  title?: string;
  addLabel?: string;
}) {
  const { sectionKey, title = 'My items', addLabel = '＋ Add custom item to this section' } = props;
  const open = useContext(OpenPage);
  const { userId } = useAuth();
  // Without a user the entry is false and not a query. The check on `length` below treats that
  // like an empty list and draws no rows.
  const { data, error, refetch } = useData({ calcs: userId !== null && calcsOf(sectionKey) });
  return (
    <Stack>
      <SectionTitle title={title} />
      {!data && !error && <Skeleton height={48} />}
      {data?.calcs?.length ? (
        <Rows>
          {data.calcs.map(({ id, name }) => (
            <Row
              key={id}
              icon="🧮"
              tone="secondary"
              title={name}
              oneLine
              onPress={() => open({ pathname: '/custom/[id]', params: { id } })}
            />
          ))}
        </Rows>
      ) : null}
      {!data && error !== null && (
        <Notice
          tone="error"
          text="Could not load. Tap to try again."
          endIcon="refresh"
          onPress={refetch}
        />
      )}
      <GhostButton
        label={addLabel}
        onPress={() =>
          open({ pathname: '/custom/edit', params: { section: sectionKey ?? undefined } })
        }
        small
      />
    </Stack>
  );
}
