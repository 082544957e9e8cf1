import { View } from 'react-native';
import { useFigureSide } from '#/ui/Direction';
import { type Tone, Txt } from '#/ui/kit';

type Figure = { text: string; tone?: Tone };

/** A stock's figures in even columns, on a line of their own: so the last one is in sight too. */
export function Figures({ of, head }: { of: readonly Figure[]; head?: boolean }) {
  const textAlign = useFigureSide();
  return (
    <View style={{ flexDirection: 'row' }}>
      {of.map(({ text, tone }, place) => (
        <Txt
          // biome-ignore lint/suspicious/noArrayIndexKey: two figures may be alike
          key={place}
          kind={head ? 'label' : 'small'}
          tone={tone}
          adjustsFontSizeToFit
          numberOfLines={1}
          style={{ flex: 1, textAlign }}
        >
          {text}
        </Txt>
      ))}
    </View>
  );
}
