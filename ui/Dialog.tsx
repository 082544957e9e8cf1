import { Modal, type ModalProps } from 'react-native';
import { useInView } from './useInView';

/**
 * What lies over the whole window, while its screen is in view: Android closes the dialog of a covered
 * screen and wouldn't show it again. Keep outside of it what must still be there when it comes back.
 */
export function Dialog({ visible = true, ...rest }: ModalProps) {
  const inView = useInView();
  return (
    <Modal
      animationType="fade"
      navigationBarTranslucent
      statusBarTranslucent
      {...rest}
      visible={visible && inView}
    />
  );
}
