// What the fingers do to a photo, without the drawing.
import { clamp } from '#/i18n/numbers';

type Zoom = { scale: number; tx: number; ty: number };
export const WHOLE: Zoom = { scale: 1, tx: 0, ty: 0 };

type Finger = { pageX: number; pageY: number };
type Travel = { dx: number; dy: number };
/** The next photo (1), the previous one (-1), or a tap. */
type Meaning = 1 | -1 | 'tap' | undefined;

const MOST_SCALE = 5;
const NEARLY_WHOLE = 1.03;
const SWIPE_SHARE = 0.22;
const TAP_SLACK = 4;

const within = (value: number, limit: number) => clamp(value, -limit, limit);

/** One gesture on a photo that is `width` wide, from the first finger down to the last one up. */
export function beginGesture(start: Zoom, width: number) {
  let zoom = start;
  let moved = false;
  let pinched = false;
  // Taken anew whenever a finger comes or goes, so that the photo never jumps.
  let base = { ...start, dx: 0, dy: 0, apart: 0 };

  return {
    move([first, second]: readonly Finger[], { dx, dy }: Travel): Zoom {
      const apart =
        first && second ? Math.hypot(first.pageX - second.pageX, first.pageY - second.pageY) : 0;
      if (!apart !== !base.apart) base = { ...zoom, dx, dy, apart };
      pinched ||= apart > 0;
      moved ||= Math.abs(dx) > TAP_SLACK || Math.abs(dy) > TAP_SLACK;

      const scale = apart ? clamp((base.scale * apart) / base.apart, 1, MOST_SCALE) : zoom.scale;
      const [byX, byY] = apart ? [0, 0] : [dx - base.dx, dy - base.dy];
      const room = (width * (scale - 1)) / 2;
      zoom = { scale, tx: within(base.tx + byX, room), ty: within(base.ty + byY, room * 1.6) };
      return zoom;
    },

    end({ dx, dy }: Travel): { zoom: Zoom; meaning: Meaning } {
      const whole = zoom.scale <= NEARLY_WHOLE;
      const swiped = whole && Math.abs(dx) > width * SWIPE_SHARE && Math.abs(dx) > Math.abs(dy);
      const step = dx < 0 ? 1 : -1;
      const meaning = pinched ? undefined : swiped ? step : moved ? undefined : 'tap';
      return { zoom: whole ? WHOLE : zoom, meaning };
    },
  };
}
