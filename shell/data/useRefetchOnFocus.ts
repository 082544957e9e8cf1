import type { UseQueryResult } from '@tanstack/react-query';
import { useFocusEffect } from 'expo-router';
import { useCallback } from 'react';

/** Loads a query again whenever its screen comes back into view. */
export function useRefetchOnFocus({ refetch }: Pick<UseQueryResult, 'refetch'>, enabled = true) {
  useFocusEffect(
    useCallback(() => {
      if (enabled) void refetch({ cancelRefetch: false });
    }, [enabled, refetch]),
  );
}
