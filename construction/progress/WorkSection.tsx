/*
 * Shows the work logged on one day below a card that holds the project's open issues and, for
 * editors, the form to add work. A single query loads entries, checks, plan and issues together,
 * and both the head card and the list draw from it. The head card appears at once and fills in as
 * data comes, while the list waits inside Loaded.
 */
import { useState } from 'react';
import { useProject } from '#/construction/useProject';
import { prettyDate } from '#/i18n/days';
import { sum } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import {
  Badge,
  Card,
  CardHead,
  type Day,
  Loaded,
  NotLoaded,
  Panel,
  Row,
  Rows,
  SkeletonCard,
  Stack,
  TextButton,
  Txt,
} from '#/ui/kit';
import { radius, spacing } from '#/ui/theme';
import { AddWork } from './AddWork';
import { highlight, openWork, WorkEntry } from './WorkEntry';
import { segmentOf, type WorkDay, workDayOf } from './workDay';

/**
 * The negative margin and the equal padding cancel out: the highlight's colour reaches past the
 * row, but its text stays in line with the rows around it.
 */
const AROUND_ROW = { borderRadius: radius.sm, margin: -spacing.sm, padding: spacing.sm };

/** The work of one day, and the project's open issues. */
export function WorkSection(props: { day: Day; canEdit: boolean; highlightSeg?: string }) {
  // Highlighting compares strictly: work without a segment holds null and an ended highlight is
  // undefined, so the two don't match and nothing lights up by accident.
  const { canEdit, highlightSeg } = props;
  const date = props.day.value;
  const { id, has, money } = useProject();
  // Failing entries fail the whole query. Failing issues only leave day.whole false, and the
  // entries then show under a notice with a retry.
  const data = useData({ day: workDayOf(id, date) });
  // For editors AddWork stays mounted and is told whether it is open; a saved entry closes it
  // through onAdded.
  const [adding, setAdding] = useState(false);
  const day = data.data?.day;
  // Held amounts are not counted: an entry with 1,000 earned and 200 held adds 1,000. Before the
  // day has loaded the list is empty and no badge shows.
  const total = sum(day?.entries ?? [], ({ earned }) => earned);

  return (
    <>
      <Card>
        <CardHead
          icon="construction"
          title="Aaj ka kaam & quality"
          badge={
            has('builder', 'client') &&
            total > 0 && <Badge label={`= ${money(total)}`} tone="success" />
          }
        >
          {canEdit && (
            <TextButton
              label={adding ? 'Close' : 'Add'}
              icon={adding ? 'close' : 'add'}
              onPress={() => setAdding(!adding)}
            />
          )}
        </CardHead>
        {day && day.issues.length > 0 && <OpenIssues day={day} highlightSeg={highlightSeg} />}
        {canEdit && <AddWork day={props.day} open={adding} onAdded={() => setAdding(false)} />}
      </Card>
      <Loaded query={data} loading={<SkeletonCard lines={3} />}>
        {({ day }) => (
          <>
            {!day.whole && (
              <NotLoaded
                text="Issues, photos ya plan load nahi hue. Dobara try karein."
                retry={data.refetch}
              />
            )}
            {day.entries.length === 0 && (
              <Card>
                <Txt tone="neutral">
                  No work logged for this day. Quality “During-checks” appear here automatically.
                </Txt>
              </Card>
            )}
            {day.entries.map((entry) => (
              <WorkEntry
                key={entry.id}
                entry={entry}
                day={day}
                canEdit={canEdit}
                highlighted={entry.segment_ref === highlightSeg}
              />
            ))}
          </>
        )}
      </Loaded>
    </>
  );
}

/**
 * These issues are the project's, so one raised on another day is listed too. A tap opens the work
 * entry it belongs to, or its quality check if it has no entry.
 */
function OpenIssues({ day, highlightSeg }: { day: WorkDay; highlightSeg?: string }) {
  const { id } = useProject();
  return (
    <Panel>
      <Txt kind="strong" tone="warning">
        ⚠ Open issues · {day.issues.length}
      </Txt>
      <Rows>
        {day.issues.map((issue) => (
          <Stack
            key={issue.id}
            style={issue.segment_ref === highlightSeg && [highlight, AROUND_ROW]}
          >
            <Row
              oneLine
              title={issue.title}
              meta={[
                segmentOf(day.checks, issue.segment_ref).name,
                prettyDate(issue.raised_on),
                issue.raiser_name,
              ]}
              onPress={() => openWork(id, issue.work_log_id ?? issue.check_id, issue)}
            />
          </Stack>
        ))}
      </Rows>
    </Panel>
  );
}
