/*
 * Offers the app's languages in three forms: a plain list, a dropdown and a globe that opens a
 * sheet. The dropdown and the globe both wrap LanguagePicker and keep only whether they are open;
 * the current language comes from useTranslation. A tap first tells the wrapper through onSelect,
 * so it can close, and then applies the language.
 */
import { useState } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { applyLanguage, LANGUAGES, type LanguageOption, useTranslation } from '#/i18n';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';
import { Sheet } from '#/ui/kit';
import { markChosen } from '#/ui/markChosen';
import { colors, font, fontSize, inks, radius, spacing } from '#/ui/theme';

/** The app's languages; a tap switches to one. */
export function LanguagePicker({ onSelect }: { onSelect?: (code: string) => void }) {
  const { language: shown } = useTranslation();
  const choose = (code: string) => {
    // Runs before the comparison below, so tapping the current language still closes the dropdown
    // or sheet, although nothing is switched.
    onSelect?.(code);
    if (code === shown) return;
    // Only a browser has to fetch a language's texts.
    const offline = () =>
      Alert.alert('Could not load', humanError(new Error('Network request failed')));
    // Not awaited: the list may already be closed when loading fails, so the failure is shown as
    // an alert. Every rejection is reported as a network failure, whatever its cause.
    applyLanguage(code).catch(offline);
  };
  return LANGUAGES.map((language) => {
    // Compared with the language in use, not the one last tapped, so the tick stays where it was
    // if a switch fails.
    const current = language.code === shown;
    return (
      <Pressable
        key={language.code}
        role="button"
        {...markChosen(current)}
        android_ripple={{ color: colors.ripple }}
        onPress={() => choose(language.code)}
        style={[styles.row, current && { backgroundColor: colors.resultBg }]}
      >
        <Names language={language} strong={current} />
        {current ? <Text style={styles.tick}>✓</Text> : null}
      </Pressable>
    );
  });
}

/** Shows the current language; a tap opens the list below it. */
export function LanguageDropdown({ style }: { style?: StyleProp<ViewStyle> }) {
  // Read here as well as in the picker, so the closed box shows the new name after a switch.
  const { language: shown } = useTranslation();
  const [open, setOpen] = useState(false);
  // A code that is not in the list falls back to the first language, so the box still shows a
  // name.
  const current = LANGUAGES.find(({ code }) => code === shown) ?? LANGUAGES[0];
  return (
    <View style={[styles.box, style]}>
      <Pressable
        role="button"
        aria-expanded={open}
        android_ripple={{ color: colors.ripple }}
        onPress={() => setOpen(!open)}
        style={styles.row}
      >
        {current ? <Names language={current} /> : null}
        <Text style={styles.caret}>{open ? '▴' : '▾'}</Text>
      </Pressable>
      {open ? <LanguagePicker onSelect={() => setOpen(false)} /> : null}
    </View>
  );
}

/** A globe that opens the list in a sheet, for places without room. */
export default function LanguageSwitcher() {
  const { t } = useTranslation();
  const [shown, setShown] = useState(false);
  // Serves both as the sheet's close handler and as onSelect, so dismissing and choosing end the
  // same way.
  const hide = () => setShown(false);
  return (
    <>
      <Pressable
        role="button"
        aria-label={t('language.title')}
        onPress={() => setShown(true)}
        style={styles.globe}
      >
        <Text style={styles.globeText}>🌐</Text>
      </Pressable>
      <Sheet dismissable onClose={hide} title={t('language.title')} visible={shown}>
        <View>
          <LanguagePicker onSelect={hide} />
        </View>
      </Sheet>
    </>
  );
}

/**
 * The language's own name above its label. Only the picker passes strong, to colour the current
 * row; the dropdown's box leaves it out.
 */
function Names({ language, strong }: { language: LanguageOption; strong?: boolean }) {
  return (
    <View style={styles.names}>
      <Text style={[styles.native, strong && { color: colors.primary }]}>{language.native}</Text>
      <Text style={styles.label}>{language.label}</Text>
    </View>
  );
}

/**
 * The box clips its content, or the square background of the current row would cover the rounded
 * corners.
 */
const styles = StyleSheet.create({
  box: {
    backgroundColor: colors.surface,
    borderColor: inks.borderStrong,
    borderRadius: radius.md,
    borderWidth: 1,
    overflow: 'hidden',
  },
  row: {
    alignItems: 'center',
    flexDirection: 'row',
    minHeight: 56,
    paddingHorizontal: spacing.md,
    paddingVertical: spacing.sm,
  },
  // At the start of the row in either direction, whatever script a name has.
  names: { alignItems: 'flex-start', flex: 1 },
  native: font('semibold', 'md'),
  label: font('regular', 'sm', 'textMuted'),
  tick: font('bold', 'lg', 'primary'),
  caret: { color: colors.textMuted, fontSize: fontSize.md },
  globe: { alignItems: 'center', height: 44, justifyContent: 'center', width: 44 },
  globeText: { fontSize: fontSize.xl },
});
