/*
 * Turns a query's data into rows first, then hands `Loaded` the query with those rows in place of
 * its data. So `Loaded` judges emptiness by the row array, whatever shape `T` has, while error and
 * refetch pass through untouched.
 */
import { Fragment, type ReactNode } from 'react';
import { SkeletonCard } from './display';
import { Loaded, type Query } from './Loaded';
import { Rows } from './layout';
import { Card, SectionTitle } from './page';
import { Txt } from './Txt';

/** A short list that loads by itself, as one part of a page. Its title counts the rows. */
export function ListCard<T, Row extends { id: string }>(props: {
  title?: string;
  data: Query<T>;
  rows: (data: NonNullable<T>) => readonly Row[];
  row: (row: Row) => ReactNode;
  empty: string;
}) {
  const { title, data: query, row, empty } = props;
  // Undefined until data arrives, so the title has no count yet; an empty array gives "Title (0)"
  // above the empty card.
  const rows = query.data ? props.rows(query.data) : undefined;
  return (
    <>
      {title ? <SectionTitle title={rows ? `${title} (${rows.length})` : title} /> : null}
      <Loaded
        query={{ ...query, data: rows }}
        loading={<SkeletonCard />}
        empty={
          <Card>
            <Txt tone="neutral">{empty}</Txt>
          </Card>
        }
      >
        {(rows) => (
          <Card>
            <Rows>
              {rows.map((one) => (
                <Fragment key={one.id}>{row(one)}</Fragment>
              ))}
            </Rows>
          </Card>
        )}
      </Loaded>
    </>
  );
}
