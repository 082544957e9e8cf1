import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { leavesVideo, VideoReport, videoPage } from './videoPage';
import { WebPage, type WebPageHandle, type WebPageProps } from './WebPage';

export type VideoState = Extract<VideoReport, { is: 'state' }>['state'];
/** `refused`: the site won't play this video here. */
export type VideoFailure = Extract<VideoReport, { is: 'failure' }>['why'];

type Props = {
  /** The video's id on the video site. A new `key` loads the player anew. */
  id: string;
  title: string;
  /** A change plays or pauses. The viewer has controls too: keep it true to `onState`. */
  playing?: boolean;
  rate?: number;
  onState?: (state: VideoState, seconds: number) => void;
  /** Hears the position `every` so many milliseconds, only while the video plays. */
  onPosition?: (seconds: number) => void;
  every?: number;
  onFailure?: (why: VideoFailure) => void;
  /** Covers, which place themselves over the picture. */
  children?: ReactNode;
};

const SETTINGS: WebPageProps['settings'] = {
  allowsFullscreenVideo: true,
  allowsInlineMediaPlayback: true,
  javaScriptCanOpenWindowsAutomatically: false,
  mediaPlaybackRequiresUserAction: false, // the app resumes it after a question
  setSupportMultipleWindows: false,
  onShouldStartLoadWithRequest: ({ url }) => !leavesVideo(url),
};

function read(text: string): VideoReport | undefined {
  try {
    return VideoReport.parse(JSON.parse(text));
  } catch {
    return undefined; // the site's own scripts run in the page too
  }
}

/** The video site's player, as wide as its place, at 16 : 9. */
export function Video(props: Props) {
  const { id, title, playing, rate = 1, onState, onPosition, every = 500, onFailure } = props;
  const page = useRef<WebPageHandle>(null);
  const [ready, setReady] = useState(false);
  const period = onPosition ? every : 0;

  useEffect(() => {
    if (ready && playing !== undefined) page.current?.run(`steer.play(${playing})`);
  }, [ready, playing]);
  useEffect(() => {
    if (ready) page.current?.run(`steer.rate(${rate})`);
  }, [ready, rate]);
  useEffect(() => {
    if (ready) page.current?.run(`steer.report(${period})`);
  }, [ready, period]);

  function hear(text: string) {
    const report = read(text);
    if (report?.is === 'ready') setReady(true);
    if (report?.is === 'position') onPosition?.(report.seconds);
    if (report?.is === 'state') onState?.(report.state, report.seconds);
    if (report?.is === 'failure') onFailure?.(report.why);
  }

  return (
    <View style={styles.box}>
      <WebPage ref={page} html={videoPage(id)} title={title} onMessage={hear} settings={SETTINGS} />
      {props.children}
    </View>
  );
}

const styles = StyleSheet.create({ box: { aspectRatio: 16 / 9, backgroundColor: 'black' } });
