/*
 * Wraps a project's screens in a common frame with the title, a notice for unsaved changes, and a
 * spinner or an empty state in place of absent children.
 */
import { Stack } from 'expo-router';
import type { ReactNode } from 'react';
import { EmptyState, Notice, Screen, Spinner } from '#/ui/kit';
import { changeProject, NOT_FOUND, NOT_SAVED, useOpenProject } from './openProject';

/** The frame of a project's screens. Without children, what it should show is not (yet) there. */
export function ProjectPage({ title, children }: { title: string; children: ReactNode }) {
  // A tap on the notice passes on a change that returns the project as it is, so it adds no edit.
  const { place, loading, unsaved } = useOpenProject();
  return (
    <Screen centered={!children}>
      <Stack.Screen options={{ title }} />
      {unsaved && (
        <Notice
          tone="error"
          title={NOT_SAVED}
          text="Phone me jagah banaiye, phir yahan tap kijiye."
          onPress={() => changeProject(place.pid, (same) => same)}
        />
      )}
      {children || (loading ? <Spinner /> : <EmptyState icon="inbox" text={NOT_FOUND} />)}
    </Screen>
  );
}
