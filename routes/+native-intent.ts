/**
 * Links that reach the app. The two addresses at which a Google sign-in returns (of the account and of
 * the Drive) are for the browser session that waits for them: the screen stays as it is.
 */
export function redirectSystemPath(link: { path: string; initial: boolean }): string | null {
  const returns = /(^|\/)auth\/callback(?=$|[?#/])|:\/oauth2redirect/.test(link.path);
  if (!returns) return link.path;
  return link.initial ? '/' : null;
}
