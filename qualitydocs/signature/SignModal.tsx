/*
 * Lets a finger draw on a canvas and gives back the strokes cropped to their own box. The first
 * layout places the given strokes; a touch then begins a stroke, moves lengthen it and the release
 * adds it to the finished ones. The stroke under the finger lives in a ref, which the handlers
 * read, and in state, which the screen draws. Cancel hands nothing back, so the caller's strokes
 * stay as they were.
 */
import { useRef, useState } from 'react';
import { type GestureResponderEvent, type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { Dialog } from '#/ui/Dialog';
import { GhostButton, Inline, PrimaryButton, Txt } from '#/ui/kit';
import { useCoveredEdges } from '#/ui/PageFrame';
import { colors, inks, radius, spacing } from '#/ui/theme';
import { Ink } from './Ink';
import { cropSignature, placeSignature, step, type ViewBox } from './strokes';

/** The whole screen to sign on. Mount it for each opening: it starts from the given strokes. */
export function SignModal(props: {
  paths: string[];
  vb?: ViewBox;
  onCancel: () => void;
  onDone: (paths: string[], vb: ViewBox) => void;
}) {
  const { top, bottom, side } = useCoveredEdges();
  /** Null until the canvas has a size to place the given strokes in. */
  const [strokes, setStrokes] = useState<string[] | null>(null);
  // The stroke under the finger, for display; empty between strokes.
  const [drawing, setDrawing] = useState('');
  // Moves come faster than the screen draws: each must extend the newest text.
  const pen = useRef({ stroke: '', left: 0, top: 0 });

  const draw = (stroke: string) => {
    pen.current.stroke = stroke;
    setDrawing(stroke);
  };
  // Only the first layout counts. A later one must not place the given strokes again over what was
  // drawn or cleared: an empty list is not null and stays.
  const place = ({ nativeEvent: { layout } }: LayoutChangeEvent) =>
    setStrokes(
      (had) => had ?? placeSignature(props.paths, props.vb, [layout.width, layout.height]),
    );
  const begin = ({ nativeEvent: touch }: GestureResponderEvent) => {
    // Beyond the canvas Android measures from another view, so moves go by the page.
    pen.current.left = touch.pageX - touch.locationX;
    pen.current.top = touch.pageY - touch.locationY;
    draw(step('M', [touch.locationX, touch.locationY]));
  };
  const move = ({ nativeEvent: touch }: GestureResponderEvent) => {
    const { stroke, left, top } = pen.current;
    // A canvas that starts at page x 20 turns a move to page x 150 into 130. Without a begun
    // stroke the move is ignored.
    if (stroke) draw(`${stroke} ${step('L', [touch.pageX - left, touch.pageY - top])}`);
  };
  const end = () => {
    const { stroke } = pen.current;
    // A tap without a move has an M but no L and is dropped.
    if (stroke.includes('L')) setStrokes((had) => [...(had ?? []), stroke]);
    draw('');
  };
  const clear = () => {
    setStrokes([]);
    draw('');
  };
  const done = () => {
    // Done before the first layout returns the given strokes, cropped anew, instead of losing
    // them. After a clear it returns no strokes and the box [1, 1].
    const { paths, vb } = cropSignature(strokes ?? props.paths);
    props.onDone(paths, vb);
  };

  // The empty text between strokes is filtered out, so a bare canvas gives an empty list and shows
  // its hint.
  const shown = [...(strokes ?? []), drawing].filter(Boolean);
  const clearOfBars = {
    paddingTop: top + spacing.lg,
    paddingBottom: bottom + spacing.lg,
    paddingHorizontal: side + spacing.lg,
  };
  return (
    <Dialog aria-label="Signature" onRequestClose={props.onCancel}>
      <View style={[styles.page, clearOfBars]}>
        <View>
          <Txt kind="title">Signature</Txt>
          <Txt kind="muted">Neeche box me ungli se sign karein</Txt>
        </View>
        <View
          role="img"
          aria-label="Signature box"
          onLayout={place}
          onResponderGrant={begin}
          onResponderMove={move}
          onResponderRelease={end}
          onResponderTerminate={end}
          onResponderTerminationRequest={() => false}
          onStartShouldSetResponder={() => true}
          pointerEvents="box-only"
          style={styles.canvas}
        >
          {shown.length > 0 ? (
            <>
              <View style={styles.line} />
              <Ink paths={shown} pen={2.6} />
            </>
          ) : (
            <Txt tone="neutral" selectable={false}>
              Sign here
            </Txt>
          )}
        </View>
        <Inline>
          <GhostButton small label="Clear" tone="neutral" onPress={clear} />
          <GhostButton small label="Cancel" tone="neutral" onPress={props.onCancel} />
          <PrimaryButton label="Done" onPress={done} style={styles.widest} />
        </Inline>
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.background, flex: 1, gap: spacing.md },
  canvas: {
    alignItems: 'center',
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    flex: 1,
    justifyContent: 'center',
    overflow: 'hidden',
  },
  line: {
    backgroundColor: colors.borderStrong,
    bottom: '22%',
    height: 1,
    left: '8%',
    position: 'absolute',
    right: '8%',
  },
  widest: { flex: 1 },
});
