import { ScrollView, type ScrollViewProps } from 'react-native';

export function KeyboardAwareScrollView(props: ScrollViewProps & { extraScroll?: number }) {
  return <ScrollView keyboardShouldPersistTaps="handled" {...props} />;
}
