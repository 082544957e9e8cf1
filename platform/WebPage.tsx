import { type Ref, useImperativeHandle, useRef } from 'react';
import { WebView, type WebViewProps } from 'react-native-webview';

export type WebPageHandle = { run: (script: string) => void };

export type WebPageProps = {
  /** A page of the app's own making, never a stranger's. */
  html: string;
  title: string;
  /** What the page gives to `ReactNativeWebView.postMessage`. */
  onMessage: (text: string) => void;
  /** For the phone's web view; a browser has none of these. */
  settings?: WebViewProps;
  ref?: Ref<WebPageHandle>;
};

/** A web page that fills its box and talks with the app. */
export function WebPage({ html, title, onMessage, settings, ref }: WebPageProps) {
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({
    run: (script) => view.current?.injectJavaScript(`${script}; true`),
  }));
  return (
    <WebView
      ref={view}
      aria-label={title}
      // Public map services turn away a page that has no origin and doesn't say whose it is.
      applicationNameForUserAgent="KolVane"
      source={{ html, baseUrl: 'https://localhost/' }}
      originWhitelist={['*']}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      {...settings}
    />
  );
}
