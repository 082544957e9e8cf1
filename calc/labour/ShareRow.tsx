import { View } from 'react-native';
import { useTranslation } from '#/i18n';
import { share } from '#/shell/share';
import { GhostButton, PrimaryButton, ui } from '#/ui/kit';
import { exportLabourCsv, exportLabourPdf, type ReportSection } from './labourReport';

export function ShareRow({ sections, name }: { sections: ReportSection[]; name: string }) {
  const { t } = useTranslation();
  const header = { name, subtitle: t('labour.reviewNote') };
  const send = (make: typeof exportLabourPdf) =>
    share(t('labour.shareFailed'), () => make(header, sections));
  return (
    <View style={ui.row2}>
      <PrimaryButton
        label={t('labour.sharePdf')}
        onPress={() => send(exportLabourPdf)}
        style={{ flex: 1 }}
      />
      <GhostButton
        label={t('labour.shareCsv')}
        onPress={() => send(exportLabourCsv)}
        style={{ flex: 1 }}
      />
    </View>
  );
}
