import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';

/** Runs an export and tells the user why it brought them no file. */
export async function share(failedTitle: string, send: () => Promise<boolean>): Promise<void> {
  try {
    if (!(await send())) Alert.alert(failedTitle, 'Sharing is not available on this phone.');
  } catch (error) {
    Alert.alert(failedTitle, humanError(error));
  }
}
