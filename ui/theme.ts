import { Platform } from 'react-native';

export const colors = {
  primary: '#A3155C',
  primaryDark: '#7C0E45',
  primaryLight: '#C21A6E',
  secondary: '#1B4287',
  secondaryLight: '#DDE5F3',
  /** The tinted page behind white cards. */
  background: '#F3EFF0',
  surface: '#FFFFFF',
  surfaceAlt: '#F6F3F4',
  raised: '#F3EFF0',
  sunken: '#ECE7E8',
  border: '#EBE6E8',
  borderStrong: '#D6CFD2',
  text: '#23262C',
  textMuted: '#6E7683',
  textFaint: '#98A0AC',
  /** Titles of pages and headers. */
  textMax: '#13306A',
  navy: '#1B4287',
  /** Touch ripples, on light and on filled controls. */
  ripple: 'rgba(35,38,44,0.08)',
  rippleOnPrimary: 'rgba(255,255,255,0.30)',
  accent: '#FFD84D',
  /** The pale tint of results, active chips and primary badges. */
  resultBg: 'rgba(163,21,92,0.12)',
  accentWash: 'rgba(163,21,92,0.06)',
  avatarBg: '#F0DEE7',
  /** Darkens the page behind a dialog. */
  scrim: 'rgba(25,18,21,0.45)',
  cta: '#28A428',
  ctaPressed: '#1F8720',
  onCta: '#FFFFFF',
  success: '#28A428',
  successBg: 'rgba(40,164,40,0.12)',
  error: '#D93B3B',
  errorBg: 'rgba(217,59,59,0.12)',
  warning: '#B45309',
  warningBg: 'rgba(240,177,20,0.18)',
  info: '#2E5FBF',
  infoBg: 'rgba(46,95,191,0.12)',
  violet: '#8B44C9',
  violetBg: 'rgba(139,68,201,0.12)',
} as const;

/** The colours as text: each reaches a contrast of 4.5 on white, on the page and on its own wash. */
export const inks = {
  ...colors,
  textMuted: '#5C6470',
  textFaint: '#5C6470',
  success: '#17701A',
  error: '#B92626',
  warning: '#92400E',
  info: '#27519F',
  violet: '#7434AD',
  /** The edge of an input, which needs a contrast of 3. */
  borderStrong: '#8A8488',
} as const;

/** The least height and width of what takes a tap. */
export const TARGET = 44;

/**
 * The top of the tool bubble, above the window's bottom, until it is dragged. Every page ends in
 * this much room, so that whatever lies under the bubble can be scrolled clear of it.
 */
export const BUBBLE_TOP = 206;

// Poppins has no Urdu or Telugu letters. A phone takes those from its own font by itself;
// a browser would fall back to a serif unless told otherwise.
const family = (name: string) => (Platform.OS === 'web' ? `${name}, System` : name);

export const fonts = {
  light: family('Poppins_300Light'),
  regular: family('Poppins_400Regular'),
  medium: family('Poppins_500Medium'),
  semibold: family('Poppins_600SemiBold'),
  bold: family('Poppins_700Bold'),
};

export const spacing = { xs: 4, sm: 8, md: 12, lg: 16, xl: 24, xxl: 32 } as const;
export const radius = { sm: 8, md: 12, lg: 12, xl: 20, pill: 999 } as const;
export const fontSize = { sm: 13, md: 15, lg: 18, xl: 24, xxl: 31 } as const;

/** How a text looks: `font('bold', 'lg', 'textMax')`. */
export const font = (
  weight: keyof typeof fonts,
  size: keyof typeof fontSize,
  color: keyof typeof colors = 'text',
) => ({ color: inks[color], fontFamily: fonts[weight], fontSize: fontSize[size] });

const shadow = (color: string, y: number, opacity: number, blur: number, elevation: number) => ({
  shadowColor: color,
  shadowOffset: { width: 0, height: y },
  shadowOpacity: opacity,
  shadowRadius: blur,
  elevation,
});

export const elevation = {
  low: shadow('transparent', 0, 0, 0, 0),
  medium: shadow('#000', 4, 0.07, 14, 4),
  /** Dialogs and pop-up menus. */
  high: shadow('#000', 8, 0.12, 24, 10),
  /** Floating controls in the primary colour. */
  accentGlow: shadow(colors.primary, 6, 0.3, 16, 6),
};
