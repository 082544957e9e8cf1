import { Stack } from 'expo-router';
import type { ReactNode } from 'react';
import { EmptyState, Screen, Spinner } from '#/ui/kit';
import { Breadcrumb } from './Breadcrumb';
import { OnlyHere } from './OnlyHere';
import type { Place } from './usePlace';

/** The frame of a document's screens. Without children, what it should show is not (yet) there. */
export function DocumentPage(props: {
  open: Place;
  title: string;
  /** The last crumb, on the pages below the activity's own. */
  page?: string;
  children: ReactNode;
}) {
  const { open, title, page, children } = props;
  return (
    <Screen centered={!children}>
      <Stack.Screen options={{ title }} />
      {children ? <OnlyHere projectId={open.doc?.linkedProjectId} /> : null}
      {children ? <Breadcrumb items={open.crumbs(page)} /> : null}
      {children || (open.loading ? <Spinner /> : <EmptyState icon="inbox" text={MISSING} />)}
    </Screen>
  );
}

const MISSING = 'Ye is phone par nahi mila — delete ho gaya, ya abhi sync nahi hua.';
