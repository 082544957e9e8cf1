import { useQuery } from '@tanstack/react-query';
import { type Href, router } from 'expo-router';
import { listCustomCalcs } from '#/shell/data/saved';
import { useRefetchOnFocus } from '#/shell/data/useRefetchOnFocus';
import { useAuth } from '#/shell/session/session';
import { GhostButton, Notice, Row, Rows, SectionTitle, Skeleton, Stack } from '#/ui/kit';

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

/** The user's own calculators of a section, read again whenever the screen comes back into view. */
export function useCustomCalcs(section: SectionKey | null) {
  const user = useAuth().session?.user.id;
  const query = useQuery({
    queryKey: ['customCalcs', user, section],
    queryFn: () => listCustomCalcs(section),
    enabled: user !== undefined,
  });
  useRefetchOnFocus(query, user !== undefined);
  return query;
}

/** Lists the user's own calculators, to open one or make another. */
export function CustomSection(props: {
  sectionKey: SectionKey | null;
  title?: string;
  addLabel?: string;
  onOpen?: (href: Href) => void;
}) {
  const { sectionKey, title = 'My items', addLabel = '＋ Add custom item to this section' } = props;
  const open = props.onOpen ?? router.push;
  const calcs = useCustomCalcs(sectionKey);
  return (
    <Stack>
      <SectionTitle title={title} />
      {!calcs.data && calcs.isFetching && <Skeleton height={48} />}
      {calcs.data?.length ? (
        <Rows>
          {calcs.data.map(({ id, name }) => (
            <Row
              key={id}
              icon="🧮"
              tone="secondary"
              title={name}
              onPress={() => open({ pathname: '/custom/[id]', params: { id } })}
            />
          ))}
        </Rows>
      ) : null}
      {!calcs.data && !calcs.isFetching && calcs.isError && (
        <Notice
          tone="error"
          text="Could not load. Tap to try again."
          endIcon="refresh"
          onPress={() => calcs.refetch()}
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
