// The Labour tab of the day on site.

import { useProject } from '#/construction/useProject';
import { sum } from '#/i18n/numbers';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import {
  Badge,
  Card,
  CardHead,
  Columns,
  Inline,
  NotLoaded,
  Panel,
  PrimaryButton,
  StatTile,
  Txt,
  useForm,
} from '#/ui/kit';
import { crewTotal, labourTotal, readHeads, TRADES, type Trade } from './crew';
import {
  type DayHeadcount,
  gangLabel,
  headcountOf,
  type LabourAttendance,
  labourOf,
  saveLabourAttendance,
} from './gangs';
import { HeadFields } from './pieces';
import { type WorkOrder, workOrdersOf } from './workOrders';

/**
 * Shows the day's tiles and gangs, and edits the general head count. The form lies over the saved
 * record: what was typed wins, and the saved number shows through elsewhere.
 */
export function LabourSection({ date }: { date: string }) {
  const { id: projectId } = useProject();
  // Heads and counts come in one query, so the tiles, the gang cards and the save button become
  // ready together, and one retry fetches both again.
  const day = useData({
    heads: headcountOf(projectId, date),
    counts: labourOf(projectId, date),
  });
  // Loaded apart from the day's labour. While it loads or after it fails, the list is empty and
  // the gang section stays hidden, but the form still works.
  const orders = useData({ orders: workOrdersOf(projectId) }).data?.orders ?? [];
  const { heads, counts } = day.data ?? {};

  // A count that waits or was rejected is a sub-contractor's, and not this form's to replace.
  const general = counts?.find((count) => !count.subcontractor_id && count.status === 'approved');
  // What is typed belongs to its day, and waits there when the screen goes on to the next.
  const typed = useForm<Record<string, string | undefined>>({});
  // One form serves all days, so the date is part of the field's name. Without it, a number typed
  // for one day would show up on the next.
  const nameOf = (trade: Trade) => `${date} ${trade}`;
  // The ?? lets an emptied field stay empty instead of springing back to the saved number. The ||
  // makes a saved 0, or no record, show as an empty field.
  const shown = (trade: Trade) => typed.values[nameOf(trade)] ?? String(general?.[trade] || '');

  const save = useAction(
    () => {
      // Somebody else may be filling in the other trades.
      const heads = readHeads(shown);
      // Compares with undefined and not with '', so a field the user has emptied counts as
      // changed. With 4 typed for mason and nothing else touched, the request carries mason alone.
      const changed = TRADES.filter((trade) => typed.values[nameOf(trade)] !== undefined);
      // The id is that of the approved general count, so saving updates it; with no such count the
      // id is undefined. The button waits for day.data because before that an existing record
      // could not be told from none.
      return saveLabourAttendance({
        ...Object.fromEntries(changed.map((trade) => [trade, heads[trade]])),
        id: general?.id,
        projectId,
        date,
      });
    },
    {
      failed: 'Could not save',
      // Clears the names of this date only. Numbers typed for other days stay in the form until
      // they are saved.
      after: () => typed.reset(...TRADES.map(nameOf)),
      done: 'Today’s labour updated.',
    },
  );

  return (
    <Card>
      <CardHead icon="engineering" title="Aaj ka labour" />
      {heads && <HeadTiles heads={heads} />}
      {!!day.error && (
        <NotLoaded text="Is din ka labour load nahi hua. Dobara try karein." retry={day.refetch} />
      )}
      {counts && orders.length > 0 && (
        <>
          <Txt kind="strong">Sub-contractor gangs — promise vs aaj</Txt>
          {orders.map((order) => (
            <GangCard
              key={order.id}
              order={order}
              name={gangLabel(order, orders)}
              counts={counts}
            />
          ))}
        </>
      )}
      <Txt kind="strong">Labour gang (head-count)</Txt>
      <HeadFields field={(trade) => ({ ...typed.field(nameOf(trade)), value: shown(trade) })} />
      <PrimaryButton label="Save labour" action={save} disabled={!day.data} />
      <Txt kind="muted">
        Staff present is auto from HRMS attendance. Sub-contractor gangs are logged in the Labour
        screen.
      </Txt>
    </Card>
  );
}

/**
 * The client's view of the day, with totals and trades but no gangs and no form. Staff and gang
 * heads that add up to 0 count as no report, so an empty day shows the line of text and not tiles
 * with zeros.
 */
export function ClientLabourStrip({ date }: { date: string }) {
  const day = useData({ heads: headcountOf(useProject().id, date) });
  const heads = day.data?.heads;
  return (
    <Card>
      <CardHead icon="engineering" title="Aaj site par labour" />
      {heads && heads.staff_present + heads.gang_total > 0 ? (
        <>
          <HeadTiles heads={heads} />
          <Txt kind="muted">
            Mason {heads.mason} · Skilled {heads.skilled} · Unskilled {heads.unskilled} · Others{' '}
            {heads.others}
          </Txt>
        </>
      ) : (
        <Txt kind="muted">Is din ki labour report abhi nahi aayi.</Txt>
      )}
      {!heads && !!day.error && (
        <NotLoaded text="Is din ka labour load nahi hua. Dobara try karein." retry={day.refetch} />
      )}
    </Card>
  );
}

/**
 * Compares a gang's promised crew with the heads written down for the day.
 */
function GangCard(props: { order: WorkOrder; name: string; counts: LabourAttendance[] }) {
  const { order, name, counts } = props;
  // Rejected counts are left out, but pending ones stay in. The heads may therefore include people
  // not yet approved, which the badge points out.
  const own = counts.filter(
    (one) => one.subcontractor_id === order.id && one.status !== 'rejected',
  );
  const came = sum(own, labourTotal);
  const promise = crewTotal(order.planned_crew);
  // Strictly less, so a gang with no promise is not marked: 0 came of 0 promised is not short.
  // With 8 promised and 5 come, the card turns red and shows 5/8.
  const short = came < promise;
  return (
    <Panel tone={short ? 'error' : 'neutral'}>
      <Inline>
        <Txt kind="strong" numberOfLines={1} grow>
          {name}
        </Txt>
        {own.some(({ status }) => status === 'pending') ? (
          <Badge label="approval baaki" tone="warning" />
        ) : (
          own.length > 0 && <Badge label="approved" tone="success" />
        )}
      </Inline>
      <Txt kind="small">
        Promise: {promise > 0 ? `${promise} log` : '—'} · Aaj aaye: {came}
      </Txt>
      {short && (
        <Txt kind="strong" tone="error">
          ⚠ {came}/{promise} — kam log aaye
        </Txt>
      )}
    </Panel>
  );
}

const HeadTiles = ({ heads }: { heads: DayHeadcount }) => (
  <Columns>
    <StatTile label="Staff present" value={heads.staff_present} tone="success" />
    <StatTile label="Gang total" value={heads.gang_total} />
  </Columns>
);
