/*
 * Shows one batch to an administrator as a row of tabs with the chosen tab's content below. The
 * batch list and the students are loaded above the tabs and passed down to those that need them;
 * the other tabs get only the batch id.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import { useTranslation } from '#/i18n';
import { AttendanceTab } from '#/learning/class/AttendanceTab';
import { allBatches, batchLabel, studentsOf } from '#/learning/class/batches';
import { DocumentsTab } from '#/learning/class/DocumentsTab';
import { HomeworkTab } from '#/learning/class/HomeworkTab';
import { LecturesTab } from '#/learning/class/LecturesTab';
import { StudentsTab } from '#/learning/class/StudentsTab';
import { useData } from '#/shell/data/queries';
import { useAuth } from '#/shell/session/session';
import { Screen, Stack, Tabs, Txt, ui } from '#/ui/kit';

/**
 * The order here is the order on screen, and each key is also the end of a translation key, as in
 * batch.homework. The const assertion lets the tab state accept these names alone.
 */
const TABS = ['attendance', 'homework', 'documents', 'lectures', 'students'] as const;

export default function BatchScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  // A new id remounts the batch, which puts it back on the attendance tab.
  return useAuth().isAdmin ? <Batch key={id} id={id} /> : null;
}

function Batch({ id }: { id: string }) {
  const { t } = useTranslation();
  const data = useData({ batches: allBatches(), students: studentsOf(id) });
  const [tab, setTab] = useState<(typeof TABS)[number]>('attendance');
  // The tabs need the students, so until the data is there Screen gets the query alone, with a
  // child that draws nothing.
  if (!data.data) return <Screen data={data}>{() => null}</Screen>;

  const { batches, students } = data.data;
  // An id without a match only loses the heading; the tabs work from the id of the route.
  const batch = batches.find((one) => one.id === id);
  return (
    <>
      <Stack gap="sm" style={[ui.content, { paddingBottom: 0 }]}>
        {batch && (
          <Txt kind="strong" role="heading">
            {batchLabel(batch)}
          </Txt>
        )}
        <Tabs
          tight
          options={TABS.map((key) => ({ key, label: t(`batch.${key}`) }))}
          value={tab}
          onChange={setTab}
        />
      </Stack>
      {tab === 'attendance' && <AttendanceTab batch={id} students={students} />}
      {tab === 'homework' && <HomeworkTab batch={id} />}
      {tab === 'documents' && <DocumentsTab batch={id} />}
      {tab === 'lectures' && <LecturesTab batch={id} />}
      {tab === 'students' && <StudentsTab batch={id} data={data} />}
    </>
  );
}
