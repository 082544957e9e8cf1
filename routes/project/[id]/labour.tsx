/*
 * Lists a project's sub-contractors, takes today's head count and shows the log of earlier counts.
 * Gangs and counts load together, because each log entry is matched to its gang by id. The role
 * decides who adds gangs and sees rates, who can mark labour, and how an entry may be handled.
 */
import { monogram } from '#/accounts/home';
import { CountEntry } from '#/construction/labour/CountEntry';
import { AddSubcontractor, CountForm } from '#/construction/labour/GangForms';
import {
  gangLabel,
  gangName,
  headsOn,
  labourLogOf,
  type Subcontractor,
  subcontractorsOf,
} from '#/construction/labour/gangs';
import { useProject } from '#/construction/useProject';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import { Avatar, Card, EmptyState, ListScreen, Row, Rows, SectionTitle, ShowMore } from '#/ui/kit';

export default function LabourScreen() {
  const { id, role } = useProject();
  const { userId } = useAuth();
  const data = useData({ gangs: subcontractorsOf(id), counts: labourLogOf(id) });
  // Managing covers adding a gang, seeing the rates, and the decides flag on each log entry.
  const manages = role === 'builder' || role === 'supervisor';
  const isSub = role === 'subcontractor';

  return (
    <ListScreen
      data={data}
      header={({ gangs, counts }) => (
        <>
          <SectionTitle title="Sub-contractors" />
          {manages && <AddSubcontractor />}
          <Gangs gangs={gangs} withRates={manages} />
          {(manages || isSub) && (
            <>
              <SectionTitle title="Mark today's labour" />
              <CountForm gangs={gangs} counts={counts.rows} manages={manages} />
            </>
          )}
          <SectionTitle title="Attendance log" />
        </>
      )}
      divided
      rows={({ counts }) => counts.rows}
      footer={({ counts }) => <ShowMore of={counts} />}
      row={(count, { gangs, counts }) => {
        // Undefined when the gang is not in the list, and the entry is then drawn without a label.
        // The id inside the callback is the gang's and hides the project's.
        const gang = gangs.find(({ id }) => id === count.subcontractor_id);
        // The held figure is worked out from the rows loaded so far. An entry counts as a
        // sub-contractor's own if its gang is in the list or if this user created it.
        return (
          <CountEntry
            count={count}
            gang={gang && gangLabel(gang, gangs)}
            held={headsOn(counts.rows, count.subcontractor_id, count.work_date)}
            decides={manages}
            own={isSub && (!!gang || count.created_by === userId)}
          />
        );
      }}
      empty="No labour entries yet."
    />
  );
}

function Gangs({ gangs, withRates }: { gangs: Subcontractor[]; withRates: boolean }) {
  const { price } = useProject();
  // Gives false without a rate, so the row's end stays empty, while a rate of 0 is still shown. A
  // rate of 500 with the basis "per_day" ends in "/day", and without a basis only the price is
  // left.
  const rateText = ({ rate, rate_basis }: Subcontractor) =>
    rate !== null && `${price(rate)}${rate_basis ? `/${rate_basis.replace('per_', '')}` : ''}`;
  if (gangs.length === 0) return <EmptyState icon="groups" text="No sub-contractors yet." />;
  return (
    <Card>
      <Rows>
        {gangs.map((gang) => (
          <Row
            key={gang.id}
            icon={<Avatar name={monogram(gangName(gang))} size={40} />}
            title={gangName(gang)}
            meta={gang.scope_of_work}
            end={withRates && rateText(gang)}
          />
        ))}
      </Rows>
    </Card>
  );
}
