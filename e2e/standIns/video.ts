import { type BrowserContext, expect, type Page } from '@playwright/test';

// Its clock stands still: a journey says where the video is.
const PLAYER = `
  window.YT = { Player: function (place, { videoId, events }) {
    const video = (window.video = { id: videoId, state: -1, seconds: 0, rate: 1 });
    const become = (state) => {
      if (state === video.state) return;
      video.state = state;
      events.onStateChange({ data: state });
    };
    Object.assign(video, { become, fail: () => events.onError({ data: 150 }) });
    this.getCurrentTime = () => video.seconds;
    this.playVideo = () => become(1);
    this.pauseVideo = () => become(2);
    this.setPlaybackRate = (rate) => { video.rate = rate; };
    setTimeout(events.onReady);
  } };
  onYouTubeIframeAPIReady();`;

/** Answers for the video site's player. Call it before the page with the video opens. */
export async function standInForVideo(context: BrowserContext): Promise<void> {
  await context.route(/youtube\.com\/iframe_api/, (route) =>
    route.fulfill({ contentType: 'text/javascript', body: PLAYER }),
  );
}

/** The controls of the video that a page shows, as its viewer has them. */
export function videoOf(page: Page) {
  const frame = `[...document.querySelectorAll('iframe')].at(-1)?.contentWindow`;
  const run = async <T>(script: string): Promise<T> => {
    await expect.poll(() => page.evaluate(`Boolean(${frame}?.video)`)).toBe(true);
    return page.evaluate<T>(`(({ video }) => (${script}))(${frame})`);
  };
  return {
    /** Jumps there and plays. */
    playAt: (seconds: number) => run(`video.seconds = ${seconds}, video.become(1)`),
    pause: () => run('video.become(2)'),
    end: () => run('video.become(0)'),
    /** As when the owner forbids embedding. */
    fail: () => run('video.fail()'),
    now: () =>
      run<{ id: string; playing: boolean; rate: number }>(
        '{ id: video.id, playing: video.state === 1, rate: video.rate }',
      ),
  };
}
