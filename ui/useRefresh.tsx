import { useState } from 'react';
import { RefreshControl } from 'react-native';
import { colors } from './theme';

/** A query, or anything else that can be loaded again. */
export type Refreshable = { refetch: () => Promise<unknown> };

/** The `refreshControl` of a scroll view or list: a pull loads the queries again. */
export function useRefresh(target?: Refreshable | Refreshable[]) {
  const [pulled, setPulled] = useState(false);
  if (!target) return undefined;

  const refresh = async () => {
    setPulled(true);
    await Promise.allSettled([target].flat().map((query) => query.refetch()));
    setPulled(false);
  };
  return <RefreshControl colors={[colors.primary]} refreshing={pulled} onRefresh={refresh} />;
}
