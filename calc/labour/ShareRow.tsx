/*
 * Offers the labour report as a PDF or a CSV, building both from the same header and sections.
 */
import { useTranslation } from '#/i18n';
import { share } from '#/shell/share';
import { Buttons, GhostButton, PrimaryButton } from '#/ui/kit';
import { exportLabourCsv, exportLabourPdf, type ReportSection } from './labourReport';

export function ShareRow({ sections, name }: { sections: ReportSection[]; name: string }) {
  const { t } = useTranslation();
  const header = { name, subtitle: t('labour.reviewNote') };
  // Both exporters take the same header and sections, so the type of one serves for both. The
  // report is made inside the callback, when share calls it.
  const send = (make: typeof exportLabourPdf) =>
    share(t('labour.shareFailed'), () => make(header, sections));
  return (
    <Buttons>
      <PrimaryButton label={t('labour.sharePdf')} onPress={() => send(exportLabourPdf)} />
      <GhostButton label={t('labour.shareCsv')} onPress={() => send(exportLabourCsv)} />
    </Buttons>
  );
}
