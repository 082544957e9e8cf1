import { type ReactNode, useContext } from 'react';
import { Text as PlainText, type TextProps } from 'react-native';
import { RightToLeft } from './Direction';
import { inReadingOrder } from './readingOrder';

function ordered(children: ReactNode): ReactNode {
  const pieces = [children].flat().filter((piece) => piece || piece === 0);
  const plain = pieces.every((piece) => typeof piece !== 'object');
  return plain ? inReadingOrder(pieces.join('')) : children;
}

/** Text without a look of its own, for the kit's pieces. In Urdu its signs and arrows stay right. */
export function Text(props: TextProps) {
  const rightToLeft = useContext(RightToLeft);
  return <PlainText {...props}>{rightToLeft ? ordered(props.children) : props.children}</PlainText>;
}
