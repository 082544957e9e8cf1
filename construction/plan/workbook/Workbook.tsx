/*
 * Exports a plan as a spreadsheet and imports one through a preview. A picked file is parsed into
 * stages and errors, and these are kept with the file name and the import mode in the one
 * `preview` state. While that state is set, a card lists the contents, lets the user switch mode,
 * and sends the import. Nothing is sent to the backend before the Import button is pressed, and
 * any parse error keeps that button disabled. Cancelling clears the preview.
 */
import { useState } from 'react';
import { agreementErr } from '#/construction/agreement/wording';
import { isCatalogRpcMissing } from '#/construction/plan/catalog/catalog';
import type { Plan } from '#/construction/plan/editor/usePlan';
import { importWbs } from '#/construction/plan/wbs';
import { formatPercent, formatQty } from '#/i18n/numbers';
import { counted, joined } from '#/i18n/words';
import { Alert } from '#/platform/alert';
import { pickFile } from '#/platform/pickFile';
import { useAction } from '#/shell/data/useAction';
import { useRetryId } from '#/shell/data/useRetryId';
import { messageOf } from '#/shell/errors/failures';
import {
  Buttons,
  Card,
  Choice,
  GhostButton,
  Notice,
  Panel,
  PrimaryButton,
  Row,
  Stack,
  Txt,
} from '#/ui/kit';
import { spacing } from '#/ui/theme';
import { parseWbsFile, type ReadPlan } from './read';
import { toImportStages, toSheetStages, type WbsSheetStage, XLSX_TYPE } from './sheet';
import { exportWbsTemplate } from './write';

/**
 * The mode is stored with the file it belongs to, so picking another file drops the earlier
 * choice.
 */
type Preview = ReadPlan & { fileName: string; mode: 'append' | 'replace' };

/**
 * CSV stands here under more than one type because systems disagree on it: where Excel is
 * installed, a .csv file is often reported as `application/vnd.ms-excel`.
 */
const FILE_TYPES = [
  XLSX_TYPE,
  'text/csv',
  'application/vnd.ms-excel',
  'text/comma-separated-values',
];
const MODES = [
  { key: 'append', label: 'Append' },
  { key: 'replace', label: 'Replace' },
] as const;
const ERRORS_SHOWN = 8;
const LINES_SHOWN = 10;

/**
 * Null means that no file was picked. A file that can't be read still yields a preview, because
 * `parseWbsFile` puts the failure into `errors`. The mode starts as append, the one that leaves
 * the existing plan in place.
 */
async function pickPlan(): Promise<Preview | null> {
  const file = await pickFile(FILE_TYPES);
  if (!file) return null;
  const fileName = file.name || 'file';
  return { ...(await parseWbsFile(file.uri, fileName)), fileName, mode: 'append' };
}

/**
 * Tells the refusals apart from the most specific to the most general: a locked plan is known by a
 * code inside the message, a backend without the needed function by its own check, and the rest
 * goes to the agreement wording.
 */
function tellRefusal(error: unknown): void {
  if (messageOf(error).includes('WBS_LOCKED'))
    Alert.alert(
      'Replace nahi ho sakta',
      'Client ne payment schedule approve kar liya hai — ab Replace nahi chalega, Append mode use karein.',
    );
  else if (isCatalogRpcMissing(error))
    Alert.alert(
      'SQL pending',
      'Excel import ke liye admin se naya SQL (supabase/migrations) chalwana hoga.',
    );
  else Alert.alert('Import nahi hua', agreementErr(error));
}

/** Takes the plan out as a spreadsheet, and brings one in after a look at it. */
export function Workbook({ plan }: { plan: Plan }) {
  const [preview, setPreview] = useState<Preview | null>(null);
  const doExportExcel = useAction(
    () => exportWbsTemplate(plan.name, toSheetStages(plan.groups, plan.catalog)),
    {
      failed: 'Export nahi hua',
      reloads: false,
    },
  );
  const pickImportFile = useAction(pickPlan, {
    failed: 'File nahi khuli',
    reloads: false,
    // A cancelled pick gives null, and the guard then leaves an open preview as it was.
    after: (picked) => picked && setPreview(picked),
  });
  const once = useRetryId();
  // Floor costs are worked out here, at the moment of import, from the floors the plan holds now
  // and not from those it had when the file was picked.
  const importPlan = useAction(
    ({ stages, mode }: Preview) =>
      plan.hold(
        once(stages, (id) => importWbs(plan.id, toImportStages(stages, plan.floors), mode, id)),
      ),
    {
      failed: tellRefusal,
      after: () => setPreview(null),
      done: ({ stages, activities }) =>
        `Import ho gaya — ${stages} stage, ${activities} activities.`,
    },
  );
  // One error blocks the whole import, since the parser puts 0 in place of a number it can't read,
  // and that 0 would otherwise be stored as if it had been typed.
  return (
    <>
      <Buttons>
        <GhostButton icon="download" label="Excel format" action={doExportExcel} />
        <GhostButton icon="upload" label="Excel import" action={pickImportFile} />
      </Buttons>
      {preview ? (
        <Card>
          <Contents {...preview} />
          <Choice
            options={MODES}
            value={preview.mode}
            onChange={(mode: Preview['mode']) => setPreview({ ...preview, mode })}
          />
          {preview.mode === 'replace' ? (
            <Notice
              tone="warning"
              text="Replace purana PURA plan hata kar naya banayega. Client-approved payment schedule ho to Replace block hai — Append use karein."
            />
          ) : null}
          {preview.errors.length > 0 ? (
            <Notice
              tone="warning"
              text="Pehle upar wale errors Excel me theek karke dobara import karein."
            />
          ) : null}
          <Buttons>
            <GhostButton
              label="Cancel"
              tone="neutral"
              disabled={importPlan.busy}
              onPress={() => setPreview(null)}
            />
            <PrimaryButton
              label="Import"
              disabled={plan.busy || preview.errors.length > 0}
              loading={importPlan.busy}
              onPress={() => importPlan.run(preview)}
            />
          </Buttons>
        </Card>
      ) : null}
    </>
  );
}

/**
 * Flattens the stages to display lines, each stage directly followed by its activities. `place` is
 * the index in the finished list and serves as the React key, because names may repeat. A quantity
 * of 0 is left out of the text.
 */
const linesOf = (stages: WbsSheetStage[]) =>
  stages
    .flatMap(({ name, pct, floor_label, activities }) => [
      { text: joined(`${name} — ${formatPercent(pct)}`, floor_label), activity: false },
      ...activities.map(({ name, pct, qty, unit }) => ({
        text: joined(`↳ ${name} — ${formatPercent(pct)}`, qty > 0 && formatQty(qty, unit)),
        activity: true,
      })),
    ])
    .map((line, place) => ({ ...line, place }));

/**
 * Each stage gives exactly one line, so the lines less the stages are the activities: 12 lines
 * from 2 stages mean 10 activities, shown as 10 lines and "… aur 2 rows".
 */
function Contents({ fileName, stages, errors }: Preview) {
  const lines = linesOf(stages);
  const faults = errors.slice(0, ERRORS_SHOWN).map((error) => `• ${error}`);
  // The count comes from the full `errors` list, as `faults` is already cut: 11 errors show 8 and
  // then "… aur 3 errors".
  if (errors.length > ERRORS_SHOWN) faults.push(`… aur ${errors.length - ERRORS_SHOWN} errors`);
  return (
    <>
      <Row
        icon="upload"
        title={fileName}
        meta={`${counted(stages.length, 'stage')}, ${lines.length - stages.length} activities milenge.`}
      />
      {faults.length > 0 ? <Notice tone="error" text={faults.join('\n')} /> : null}
      {lines.length > 0 ? (
        <Panel>
          <Stack gap="xs">
            {lines.slice(0, LINES_SHOWN).map(({ text, activity, place }) => (
              <Txt
                key={place}
                kind={activity ? 'muted' : 'small'}
                numberOfLines={1}
                style={activity && { marginStart: spacing.md }}
              >
                {text}
              </Txt>
            ))}
            {lines.length > LINES_SHOWN ? (
              <Txt kind="muted">{`… aur ${lines.length - LINES_SHOWN} rows`}</Txt>
            ) : null}
          </Stack>
        </Panel>
      ) : null}
    </>
  );
}
