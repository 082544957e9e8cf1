/*
 * Tells how one point of a checklist is checked: method and tolerance come with the point, picture
 * and video from a guide that is fetched for it. Admins also get an editor under it, which saves a
 * new picture or video link. `GuidanceSheet` is the frame, `Guidance` loads and lays out the
 * content, and `MediaEditor` keeps what is typed and whether a save failed.
 */
import { Image } from 'expo-image';
import { type ReactNode, useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { openLink } from '#/platform/links';
import { choosePhoto } from '#/platform/photo';
import { useData } from '#/shell/data/queries';
import { useAction } from '#/shell/data/useAction';
import { showToast } from '#/shell/errors/toast';
import { useAuth } from '#/shell/session/session';
import {
  Buttons,
  GhostButton,
  Icon,
  Inline,
  Input,
  Notice,
  Panel,
  PrimaryButton,
  Sheet,
  Spinner,
  Stack,
  Txt,
} from '#/ui/kit';
import { colors, radius, spacing } from '#/ui/theme';
import { guideOf, saveGuideImage, saveGuideYoutube, youtubeId, youtubeThumb } from './guides';

type GuidePoint = {
  text: string;
  method?: string;
  tolerance?: string;
  /**
   * Without it no guide is fetched and no editor is shown; the point's own texts still are.
   */
  checklistId?: string;
};

/** How a point is checked on site. It is open while a point is given. */
export function GuidanceSheet({
  point,
  onClose,
}: {
  point: GuidePoint | null;
  onClose: () => void;
}) {
  // The key changes with the point, so a link half typed for one point never turns up under
  // another.
  return (
    <Sheet
      dismissable
      label="Guidance"
      visible={!!point}
      onClose={onClose}
      footer={<PrimaryButton label="Samajh gaya" onPress={onClose} />}
    >
      {point && <Guidance key={`${point.checklistId}:${point.text}`} {...point} />}
    </Sheet>
  );
}

function Guidance({ text, method, tolerance, checklistId }: GuidePoint) {
  const { isAdmin } = useAuth();
  // A guide is found by its checklist and the wording of the point together, and the editor saves
  // under the same pair.
  const { data } = useData({ guide: !!checklistId && guideOf(checklistId, text) });
  const image = data?.guide?.image_url;
  const link = data?.guide?.youtube_url ?? '';
  // The video's picture depends on this, not on the link: a link that yields no thumbnail gets no
  // picture to press.
  const thumbnail = youtubeThumb(link);
  // A link that was typed without "https://" opens by its video's id.
  const watch = async () =>
    (await openLink(link)) || openLink(`https://youtu.be/${youtubeId(link)}`);

  // The line that no guidance exists appears when method, tolerance, image and thumbnail are all
  // lacking; any one of them suppresses it.
  return (
    <>
      <Inline>
        <Txt kind="heading" grow>
          {text}
        </Txt>
        {!!image && <Txt>🖼</Txt>}
        {!!link && <Txt>🎬</Txt>}
      </Inline>
      {!!method && (
        <Section label="Site Method — kaise check karein">
          <Txt>{method}</Txt>
        </Section>
      )}
      {!!tolerance && (
        <Section label="Sahi value / Tolerance">
          <Panel tone="success">
            <Txt kind="strong" tone="success">
              {tolerance}
            </Txt>
          </Panel>
        </Section>
      )}
      {!!image && <Picture label="Reference image" uri={image} onPress={() => openLink(image)} />}
      {!!thumbnail && (
        <Picture label="How-to video" uri={thumbnail} onPress={watch}>
          <Icon name="play_arrow" size={36} color={colors.surface} style={styles.play} />
        </Picture>
      )}
      {!(method || tolerance || image || thumbnail) && (
        <Txt kind="muted">Is point ke liye guidance abhi nahi jodi gayi.</Txt>
      )}
      {isAdmin && !!checklistId && (
        <MediaEditor checklistId={checklistId} text={text} link={link} />
      )}
    </>
  );
}

const Section = ({ label, children }: { label: string; children: ReactNode }) => (
  <Stack gap="xs">
    <Txt kind="label">{label}</Txt>
    {children}
  </Stack>
);

/**
 * The label is both the heading and the name of the link, so the image has none of its own. The
 * image fills the box absolutely, which lets `children`, such as the play icon, lie centred on top
 * of it.
 */
function Picture(props: { label: string; uri: string; onPress: () => void; children?: ReactNode }) {
  const { label, uri, onPress, children } = props;
  return (
    <Section label={label}>
      <Pressable role="link" aria-label={label} onPress={onPress} style={styles.picture}>
        <Image
          accessibilityLabel=""
          contentFit="contain"
          source={uri}
          style={StyleSheet.absoluteFill}
        />
        {children}
      </Pressable>
    </Section>
  );
}

function MediaEditor(props: { checklistId: string; text: string; link: string }) {
  const { checklistId, text } = props;
  // Undefined until something is typed, so the field follows the stored link even if that arrives
  // after mounting. Clearing the field gives '', which `??` keeps: the old link does not spring
  // back.
  const [typed, setTyped] = useState<string>();
  const link = typed ?? props.link;

  // The sheet may cover the toast.
  const [unsaved, setUnsaved] = useState(false);
  // Used for three cases: an action that fails, a save that answers with nothing, and a photo that
  // could not be chosen. The notice stays in the panel after the toast has gone.
  const failed = () => {
    setUnsaved(true);
    showToast('Save nahi hua', 'error');
  };
  // Shared by both actions, so there is one notice for the panel, and a successful save takes it
  // away. An action can finish without an error and still not have saved, hence the look at
  // `saved`.
  const told = { failed, after: (saved: unknown) => (saved ? setUnsaved(false) : failed()) };
  const upload = useAction((uri: string) => saveGuideImage(checklistId, text, uri), told);
  const saveLink = useAction(() => saveGuideYoutube(checklistId, text, link), told);
  // Choosing nothing gives no `uri`, so nothing is uploaded and no error shown. `failed` as second
  // argument covers `choosePhoto` alone; a failed upload reports through `told`.
  const choose = (camera: boolean) =>
    choosePhoto(camera).then((uri) => !!uri && upload.run(uri), failed);

  return (
    <Panel>
      <Inline between>
        <Txt kind="strong">Admin — guide media</Txt>
        {upload.busy && <Spinner />}
      </Inline>
      <Buttons>
        <GhostButton label="📷 Camera" onPress={() => choose(true)} />
        <GhostButton label="🖼 Gallery" onPress={() => choose(false)} />
      </Buttons>
      <Input
        autoCapitalize="none"
        autoCorrect={false}
        inputMode="url"
        placeholder="YouTube link (how-to video)"
        value={link}
        onChange={setTyped}
      />
      {unsaved && <Notice tone="error" text="Save nahi hua" />}
      <GhostButton label="Save video link" action={saveLink} />
    </Panel>
  );
}

/**
 * The picture lies absolutely and lends the box no height, so the box takes its own from
 * `aspectRatio`: 300 points wide makes it 225 high.
 */
const styles = StyleSheet.create({
  picture: {
    alignItems: 'center',
    aspectRatio: 4 / 3,
    backgroundColor: colors.sunken,
    borderRadius: radius.md,
    justifyContent: 'center',
    overflow: 'hidden',
  },
  play: { backgroundColor: colors.primary, borderRadius: radius.pill, margin: spacing.sm },
});
