/*
 * Fetches a drawing's PDF as base64 and shapes it as a chat attachment.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { useTranslation } from '#/i18n';
import { Alert } from '#/platform/alert';
import { downloadDriveFileBase64, downloadPublicPdfBase64 } from '#/shell/drive/drive';
import type { AiMessage } from './client';

/**
 * The second download is tried when the first yields nothing.
 */
const loadPdf = async (fileId: string) =>
  (await downloadDriveFileBase64(fileId, 'drawing.pdf')) ||
  downloadPublicPdfBase64(fileId, 'drawing.pdf');

/** The drawing that a chat is about. After a failure, which is told, there is none. */
export function useDrawing(fileId?: string): Pick<AiMessage, 'attachment'> & { loading: boolean } {
  const { t } = useTranslation();
  // Undefined while no answer has come, null after a failure: `loading` depends on the difference.
  const [data, setData] = useState<string | null>();
  // An effect event sees the current `t` without making the effect depend on it, so a change of
  // language doesn't download the file again.
  const arrived = useEffectEvent((pdf: string | null) => {
    setData(pdf);
    if (pdf) return;
    Alert.alert(
      t('screens.ai'),
      'Drawing load nahi hua. Internet / Drive connection check karein.',
    );
  });

  // An answer that comes after unmounting or for an earlier file is dropped, along with its alert.
  useEffect(() => {
    let wanted = true;
    if (fileId) void loadPdf(fileId).then((pdf) => wanted && arrived(pdf));
    return () => {
      wanted = false;
    };
  }, [fileId]);

  return {
    loading: !!fileId && data === undefined,
    attachment: data ? { mimeType: 'application/pdf', data } : undefined,
  };
}
