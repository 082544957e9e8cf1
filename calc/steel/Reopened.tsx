import { Fragment, type ReactNode } from 'react';
import { useData } from '#/shell/data/queries';
import { Screen } from '#/ui/kit';
import { type SavedSchedule, savedSchedule } from './saved';

/** The form of a saved schedule appears only with its own numbers: defaults would be taken for them. */
export function Reopened(props: { id?: string; children: (saved?: SavedSchedule) => ReactNode }) {
  const { id, children } = props;
  const record = useData({ saved: !!id && savedSchedule(id) });
  if (!record.data) return <Screen data={record}>{() => null}</Screen>;
  return <Fragment key={id}>{children(record.data.saved)}</Fragment>;
}
