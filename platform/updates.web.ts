// A browser has the newest script whenever it opens the page.

export const useUpdate = () => null;
export const checkForUpdate = async (): Promise<void> => {};
export const downloadUpdate = async (): Promise<void> => {};
