// A browser gets no pushes: there the bell alone tells of what is new.

export const receivesPush = (): boolean => false;
export const setPushChannel = async (): Promise<void> => {};
export const allowPush = async (): Promise<boolean> => false;
export const devicePushToken = async (): Promise<string> => '';
export const onPushTap = () => () => {};
