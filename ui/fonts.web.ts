import { useEffect, useState } from 'react';

const weights = {
  300: 'Poppins_300Light',
  400: 'Poppins_400Regular',
  500: 'Poppins_500Medium',
  600: 'Poppins_600SemiBold',
  700: 'Poppins_700Bold',
};

// Poppins has no Urdu and no Telugu letters. One file of each script holds all weights.
const otherScripts = {
  'noto-arabic': 'U+0600-06FF,U+0750-077F,U+08A0-08FF,U+FB50-FDFF,U+FE70-FEFC',
  'noto-telugu': 'U+0C00-0C7F',
};

// A browser fetches only the letters that a page shows. Where ranges overlap the later one wins:
// "₹" comes with the small file of signs, not with Hindi.
const letters = {
  devanagari: 'U+0900-097F,U+1CD0-1CF9,U+200C-200D,U+20A8,U+20B9,U+25CC,U+A830-A839,U+A8E0-A8FF',
  'latin-ext':
    'U+0100-02BA,U+02BD-02C5,U+02C7-02CC,U+02CE-02D7,U+1E00-1E9F,U+20A0-20AB,U+20AD-20C0',
  latin: 'U+0000-00FF,U+02BB-02BC,U+02C6,U+02DA,U+02DC,U+2000-206F,U+20AC,U+2122,U+2212,U+2215',
};

// The Urdu font asks for lines half as high again as their neighbours.
const LINE = 'ascent-override: 110%; descent-override: 46%';

const file = (name = '') => `url(/fonts/${name}.woff2) format('woff2')`;
const face = (family: string, source: string, rest: string) =>
  `@font-face { font-family: ${family}; src: ${source}; ${rest} }`;

const style = document.createElement('style');
style.textContent = [
  ...Object.entries(weights).flatMap(([weight, family]) => {
    const files = Object.entries(letters).map(([set, range]) => [
      `poppins-${set}-${weight}`,
      range,
    ]);
    return [...Object.entries(otherScripts), ...files].map(([name, range]) =>
      face(
        family,
        file(name),
        `font-display: swap; font-weight: ${weight}; unicode-range: ${range}; ${name === 'noto-arabic' ? LINE : ''}`,
      ),
    );
  }),
  // A browser takes an empty field for a left-to-right one, whatever its placeholder is written in.
  'input::placeholder, textarea::placeholder { unicode-bidi: plaintext }',
  face('MaterialSymbols_400Regular', file('material-symbols'), 'font-display: block'),
  // Stands in for an icon font that is on its way or lost, so that no symbol's name shows as a word.
  face(
    'NoWords',
    `local(Arial), local(Roboto), local('Liberation Sans'), ${file('poppins-latin-400')}`,
    'size-adjust: 0%',
  ),
].join('\n');
document.head.append(style);

export const hasIcons = () => true;

/** A browser shows text at once and changes the font when it comes. */
export function useAppFonts(): [loaded: boolean, error: Error | null] {
  const [error, setError] = useState<Error | null>(null);
  useEffect(() => {
    const report = () => setError((first) => first ?? new Error('A font could not be loaded'));
    document.fonts?.addEventListener('loadingerror', report);
    return () => document.fonts?.removeEventListener('loadingerror', report);
  }, []);
  return [true, error];
}
