/*
 * Tells the user of a new Android release and opens its download link. An optional one shows a
 * banner, whose button leads to a dialog with the notes and the way to install; a mandatory one
 * shows a sheet that downloads directly. Both end in `download`.
 */
import { Alert } from '#/platform/alert';
import { openLink } from '#/platform/links';
import { PrimaryButton, Sheet, Txt } from '#/ui/kit';
import { Banner } from './Banner';
import type { AppRelease } from './releases';

const HOW_TO_INSTALL =
  'Download karke install karein. Agar Android "unknown apps" install ki permission maange to allow kar dein.';

/**
 * Leaves out null and empty texts, so a release without notes leaves no blank paragraph.
 */
const paragraphs = (...texts: (string | null)[]) => texts.filter(Boolean).join('\n\n');

/** Offers a new Android release: in a strip, or over the whole screen when it is mandatory. */
export function ApkUpdateNotice({
  release,
  onClose,
}: {
  release: AppRelease;
  onClose: () => void;
}) {
  const { version_name, apk_url, notes, mandatory } = release;

  async function download() {
    // A false answer means that the link didn't open; only then is the user asked to try again.
    if (await openLink(apk_url)) return;
    Alert.alert('Download nahi ho paaya', 'Internet check karke dobara try karein.');
  }

  // The install hint stands only here; the sheet below shows the notes without it.
  const explain = () =>
    Alert.alert(`Naya version ${version_name}`, paragraphs(notes, HOW_TO_INSTALL), [
      { text: 'Abhi nahi', style: 'cancel' },
      { text: 'Download', onPress: download },
    ]);

  if (!mandatory) {
    return (
      <Banner
        text={`Naya update ${version_name} available`}
        label="Update"
        onPress={explain}
        onClose={onClose}
      />
    );
  }
  return (
    <Sheet
      visible
      label="Update zaroori hai"
      onClose={onClose}
      footer={<PrimaryButton label="Download & Update" onPress={download} />}
    >
      <Txt aria-hidden kind="title" center>
        ⬆️
      </Txt>
      <Txt kind="heading" center>
        Update zaroori hai
      </Txt>
      <Txt center>
        {paragraphs(
          `Naya version ${version_name} aaya hai. Aage badhne ke liye update karein.`,
          notes,
        )}
      </Txt>
    </Sheet>
  );
}
