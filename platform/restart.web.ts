/**
 * Reloads the page, which in a browser serves for both restarts.
 */
export const restartApp = async (): Promise<void> => location.reload();

export const refreshApp = restartApp;
