import { Component, type ReactNode } from 'react';
import { View } from 'react-native';
import { restartApp } from '#/platform/restart';
import { EmptyState, ui } from '#/ui/kit';
import { humanError } from './humanError';
import { showToast } from './toast';

type Props = { children: ReactNode };

/**
 * For every navigator. A browser fetches a screen's code when the screen is first opened: without a
 * network the screen offers to try again, and the others stay open.
 */
export const screenLayout = ({ children }: Props) => <CodeBoundary>{children}</CodeBoundary>;

class CodeBoundary extends Component<Props, { error: unknown }> {
  override state: { error: unknown } = { error: null };

  static getDerivedStateFromError = (error: unknown) => ({ error });

  override render() {
    const { error } = this.state;
    if (error === null) return this.props.children;
    if (!(error instanceof Error && error.name === 'AsyncRequireError')) throw error;
    return (
      <View style={ui.center}>
        <EmptyState
          icon="cloud_off"
          text={humanError(new Error('Network request failed'))}
          actionLabel="Try again"
          onAction={openAgain}
        />
      </View>
    );
  }
}

/** Only a fresh page asks again for code that it once missed. */
async function openAgain() {
  try {
    await fetch(location.href, { cache: 'no-store' });
    await restartApp();
  } catch (error) {
    showToast(humanError(error), 'error');
  }
}
