import { type AlertButton, Alert as PhoneAlert } from 'react-native';
import { alertQueue } from './alertQueue';

/** Asks or tells the user something. Android's alert holds three buttons, the app's own any number. */
export const Alert = {
  alert(title: string, message?: string, buttons?: AlertButton[]): void {
    if (buttons && buttons.length > 3) alertQueue.add(title, message, buttons);
    else PhoneAlert.alert(title, message, buttons);
  },
};
