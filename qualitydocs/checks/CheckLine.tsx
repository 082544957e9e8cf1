/*
 * Shows one checklist point as a card with a tick, a remark, photos and an N/A chip, and reports
 * each edit through setLine without keeping its own copy of the answer. What is shown comes from
 * the response prop, so an edit appears once the parent passes a new one. Photo changes go out as
 * functions of the saved list, because picking takes time and the list may have changed meanwhile.
 * The one state held here is whether the gallery is open.
 */
import { useState } from 'react';
import { Pressable, StyleSheet } from 'react-native';
import { Alert } from '#/platform/alert';
import { ImageGalleryModal } from '#/qualitydocs/gallery/ImageGalleryModal';
import { Thumbnail, useShownPhotos } from '#/qualitydocs/gallery/Thumbnail';
import { isOpenIssue } from '#/qualitydocs/model/checks';
import type { LineResponse, Photo, StageItem } from '#/qualitydocs/model/document';
import { answerPhotos } from '#/qualitydocs/model/photos';
import { patchById } from '#/qualitydocs/model/tree';
import { showToast } from '#/shell/errors/toast';
import { Card, Chip, Icon, IconButton, Inline, Input, TextButton, Txt } from '#/ui/kit';
import { colors, inks, spacing, TARGET } from '#/ui/theme';
import { pickPhoto } from './pickPhoto';

/** The change may be a function of the line's photos, as those are when it is saved. */
export type SetLine = (
  lineId: string,
  change: Partial<LineResponse> | ((photos: Photo[]) => Photo[]),
) => void;

type Props = {
  line: StageItem;
  number: number;
  /**
   * Undefined reads as unticked, applicable and without a remark.
   */
  response: LineResponse | undefined;
  /**
   * Blocks the tick, the remark, N/A and photo changes, while guidance and the gallery still open.
   * A remark that was written and an active N/A stay visible; empty ones are hidden.
   */
  locked: boolean;
  /** Photos would stay on this phone for good. */
  withoutDrive: boolean;
  /**
   * A tick also sends na: false and N/A also sends checked: false, so no edit made here sets both.
   */
  setLine: SetLine;
  onGuidance: (line: StageItem) => void;
};

/** One point of a check with its answer. */
export function CheckLine(props: Props) {
  const { line, number, response, locked, withoutDrive, setLine, onGuidance } = props;
  const { checked = false, na = false, remark = '' } = response ?? {};
  const photos = answerPhotos(response);
  const issue = isOpenIssue(response);
  const label = `${number}. ${line.text}`;

  // The inner photos is the list at the time of saving and hides the outer one, which may be stale
  // when the camera returns. A cancelled pick gives null and saves nothing. The toast answers a
  // failed pick only: an error thrown by setLine would not reach that handler.
  const addPhoto = (camera: boolean) =>
    pickPhoto(camera).then(
      (photo) => photo && setLine(line.id, (photos) => [...photos, photo]),
      () => showToast('Save nahi hua', 'error'),
    );
  const askForPhoto = () =>
    Alert.alert('Add photo', 'Camera ya gallery se photo jodein.', [
      { text: '📷 Camera', onPress: () => addPhoto(true) },
      { text: '🖼 Gallery', onPress: () => addPhoto(false) },
      { text: 'Cancel', style: 'cancel' },
    ]);

  return (
    <Card style={[styles.card, checked && styles.done, issue && styles.issue]}>
      <Inline gap="xs">
        <Pressable
          role="checkbox"
          aria-checked={checked}
          aria-label={label}
          disabled={locked}
          onPress={() => setLine(line.id, { checked: !checked, na: false })}
          style={styles.tick}
        >
          <Icon
            name={checked ? 'check_box' : 'check_box_outline_blank'}
            size={32}
            color={checked ? inks.success : inks.textMuted}
          />
          <Txt grow>{label}</Txt>
        </Pressable>
        <IconButton
          icon="info"
          tone="info"
          label={`Guidance for point ${number}`}
          onPress={() => onGuidance(line)}
        />
      </Inline>
      {(!locked || remark !== '') && (
        <Input
          grows
          aria-label={`Remark on point ${number}`}
          placeholder={checked ? 'Note (optional)…' : 'Issue likhe → open issue banega'}
          invalid={issue}
          readOnly={locked}
          value={remark}
          onChange={(remark) => setLine(line.id, { remark })}
        />
      )}
      {photos.length > 0 && (
        <Photos
          photos={photos}
          onRemove={(id) =>
            locked ||
            setLine(line.id, (all) => patchById(all, id, (photo) => ({ ...photo, deleted: true })))
          }
        />
      )}
      {photos.length > 0 && withoutDrive && (
        <Txt kind="small" tone="warning">
          ⚠ Google Drive connect nahi — ye photo sirf phone me hai, app hatne par chali jayegi.
        </Txt>
      )}
      {(!locked || na) && (
        <Inline between>
          <Chip
            label="N/A"
            active={na}
            disabled={locked}
            onPress={() => setLine(line.id, { na: !na, checked: false })}
          />
          {!locked && <TextButton label="📷 Photo" onPress={askForPhoto} />}
        </Inline>
      )}
    </Card>
  );
}

/**
 * A tap on any thumbnail opens the gallery with the whole list, and a long press hands that
 * photo's id to onRemove. CheckLine then marks the photo as deleted instead of taking it out of
 * the list, and ignores the press when locked. useShownPhotos is a hook, so its call must stay
 * unconditional.
 */
function Photos({ photos, onRemove }: { photos: Photo[]; onRemove: (id: string) => void }) {
  const [open, setOpen] = useState(false);
  return (
    <Inline wrap>
      {useShownPhotos(photos).map((shown, at) => (
        <Thumbnail
          key={shown.photo.id}
          {...shown}
          at={at}
          size={64}
          onPress={() => setOpen(true)}
          onLongPress={() => onRemove(shown.photo.id)}
        />
      ))}
      <ImageGalleryModal visible={open} photos={photos} onClose={() => setOpen(false)} />
    </Inline>
  );
}

/**
 * The coloured edge is taken out of the start padding, so the content keeps its distance of
 * spacing.lg: 4 of border plus lg - 4 of padding.
 */
const EDGE = 4;

/**
 * The card lists issue after done, so the error colour wins if both styles apply.
 */
const styles = StyleSheet.create({
  card: {
    borderStartColor: colors.surface,
    borderStartWidth: EDGE,
    gap: spacing.xs,
    paddingStart: spacing.lg - EDGE,
    paddingVertical: spacing.sm,
  },
  done: { borderStartColor: colors.success },
  issue: { borderStartColor: colors.error },
  tick: { alignItems: 'center', flex: 1, flexDirection: 'row', gap: spacing.sm, minHeight: TARGET },
});
