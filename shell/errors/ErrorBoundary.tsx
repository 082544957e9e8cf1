/*
 * Catches what the children throw while they are drawn, reports it and shows a page with two ways
 * out. The error sits in state: while it is set, `render` gives that page in place of the
 * children, and clearing it mounts them afresh. React calls `getDerivedStateFromError` to learn
 * what to draw and `componentDidCatch` afterwards for the report. Errors from event handlers and
 * promises do not come here, since React boundaries don't catch them.
 */
import { Component, type ErrorInfo, type ReactNode } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { restartApp } from '#/platform/restart';
import { GhostButton, PrimaryButton } from '#/ui/kit';
import { colors, font, spacing } from '#/ui/theme';
import { reportError } from './reportError';

type Props = { children: ReactNode; scope?: string };

/** Guards an area of screens: when drawing it fails, the user can try again or restart the app. */
export class ErrorBoundary extends Component<Props, { error: unknown }> {
  override state: { error: unknown } = { error: null };

  static getDerivedStateFromError(error: unknown) {
    // Null in state means that nothing failed, so a thrown null or undefined needs an Error in its
    // place to bring up the page.
    return { error: error ?? new Error('unknown error') };
  }

  override componentDidCatch(error: unknown, { componentStack }: ErrorInfo) {
    const tag = this.props.scope ? `ErrorBoundary:${this.props.scope}` : 'ErrorBoundary';
    console.error(`[${tag}]`, error, componentStack);
    reportError(tag, error, componentStack);
  }

  /**
   * An arrow function, as it is handed over as a bare callback and must keep `this`. If the cause
   * persists, the children fail again and the page returns.
   */
  reset = () => this.setState({ error: null });

  /**
   * When the restart itself fails, the button at least tries the children again.
   */
  restart = () => restartApp().catch(this.reset);

  override render() {
    if (!this.state.error) return this.props.children;
    return (
      <ScrollView bounces={false} contentContainerStyle={styles.page} style={styles.background}>
        <View style={styles.column}>
          <Text style={styles.picture}>🛠️</Text>
          <Text accessibilityRole="header" style={styles.title}>
            Kuch technical dikkat aa gayi
          </Text>
          <Text style={styles.text}>
            Is screen me ek error aaya, par aapka data bilkul safe hai. Neeche se phir se koshish
            karein ya app restart karein.
          </Text>
          <PrimaryButton label="Phir se koshish karein" onPress={this.reset} />
          <GhostButton label="App restart karein" onPress={this.restart} />
        </View>
      </ScrollView>
    );
  }
}

const styles = StyleSheet.create({
  background: { flex: 1, backgroundColor: colors.background },
  page: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', padding: spacing.xl },
  column: { width: '100%', maxWidth: 420, gap: spacing.md },
  picture: { fontSize: 48, textAlign: 'center' },
  title: { ...font('bold', 'lg', 'textMax'), textAlign: 'center' },
  text: {
    ...font('regular', 'md', 'textMuted'),
    lineHeight: 22,
    marginBottom: spacing.md,
    textAlign: 'center',
  },
});
