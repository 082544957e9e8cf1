/*
 * Shows the page in an iframe and talks with it through window messages. The injected channel
 * passes the page's texts up and evaluates the scripts that `run` sends down.
 */
import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import type { WebPageProps } from './WebPage';

// Gives the frame the channel that a page has on the phone.
const CHANNEL = `<script>
  window.ReactNativeWebView = { postMessage: (text) => parent.postMessage(text, origin) };
  addEventListener('message', ({ source, data }) => source === parent && (0, eval)(data));
</script>`;

export function WebPage({ html, title, onMessage, ref }: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  useImperativeHandle(ref, () => ({
    run: (script) => frame.current?.contentWindow?.postMessage(script, origin),
  }));

  // Sees the latest `onMessage`, so the listener is added only once.
  const hear = useEffectEvent(({ source, data }: MessageEvent) => {
    if (source === frame.current?.contentWindow && typeof data === 'string') onMessage(data);
  });
  useEffect(() => {
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);

  // Comes first in the head, before the page's own scripts need it. A page without a literal
  // `<head>` gets no channel.
  const page = html.replace('<head>', `<head>${CHANNEL}`);
  return (
    <iframe
      ref={frame}
      title={title}
      srcDoc={page}
      allow="autoplay; fullscreen"
      style={{ border: 0, flex: 1 }}
    />
  );
}
