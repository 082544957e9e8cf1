/*
 * Builds the page that plays one video in a web view, and describes the messages it posts back.
 * The page loads the player's script, which calls `onYouTubeIframeAPIReady`; `steer` works only
 * after that, because its methods use `player`. Each change of state restarts or stops the timer,
 * so positions come only while the video plays and `steer.report` has set a period above 0.
 * Reports travel as JSON text, so a `tell` call in the page and the union below must change
 * together.
 */
import * as v from '@badrap/valita';

/** What the page tells the app. */
export const VideoReport = v.union(
  v.object({ is: v.literal('ready') }),
  v.object({ is: v.literal('position'), seconds: v.number() }),
  v.object({
    is: v.literal('state'),
    state: v.union(...(['playing', 'paused', 'ended', 'waiting'] as const).map(v.literal)),
    seconds: v.number(),
  }),
  v.object({ is: v.literal('failure'), why: v.union(v.literal('network'), v.literal('refused')) }),
);
/**
 * Shares its name with the schema, so that one import gives both the check and the type. Testing
 * `is` narrows a report to its own fields.
 */
export type VideoReport = v.Infer<typeof VideoReport>;

/** The video site's own player, filling a page. The app steers it through `steer`. */
export const videoPage = (id: string) => `<!doctype html>
<html lang="en"><head>
<meta name="viewport" content="width=device-width, initial-scale=1">
<style>html, body, #player { display: block; width: 100%; height: 100%; margin: 0; background: #000 }</style>
</head><body><div id="player"></div>
<script>
  const STATES = { 0: 'ended', 1: 'playing', 2: 'paused' };
  const tell = (report) => ReactNativeWebView.postMessage(JSON.stringify(report));
  let player, timer, state, every = 0;
  const seconds = () => player.getCurrentTime() || 0;

  function follow() {
    clearInterval(timer);
    if (state === 'playing' && every) timer = setInterval(() => tell({ is: 'position', seconds: seconds() }), every);
  }
  const steer = {
    play: (on) => (on ? player.playVideo() : state && player.pauseVideo()),
    rate: (rate) => player.setPlaybackRate(rate),
    report: (period) => { every = period; follow(); },
  };
  function onYouTubeIframeAPIReady() {
    player = new YT.Player('player', {
      videoId: "${encodeURIComponent(id)}",
      playerVars: { controls: 1, modestbranding: 1, rel: 0, iv_load_policy: 3, playsinline: 1 },
      events: {
        onReady: () => tell({ is: 'ready' }),
        onError: () => tell({ is: 'failure', why: 'refused' }),
        onStateChange: ({ data }) => {
          state = STATES[data] || 'waiting';
          follow();
          tell({ is: 'state', state, seconds: seconds() });
        },
      },
    });
  }
</script>
<script src="https://www.youtube.com/iframe_api" onerror="tell({ is: 'failure', why: 'network' })"></script>
</body></html>`;

/** Whether an address leads from the embedded video to the rest of the site. */
export const leavesVideo = (url: string): boolean =>
  /\/watch|youtu\.be\/|\/channel\/|\/@|\/playlist|\/results/.test(url);

/**
 * The encoding keeps an id with `&` or `#` inside the `v` parameter. `leavesVideo` matches the
 * address made here.
 */
export const watchPage = (id: string) =>
  `https://www.youtube.com/watch?v=${encodeURIComponent(id)}`;
