/** A page turns at once. */
export async function setRightToLeft(rtl: boolean): Promise<void> {
  document.documentElement.dir = rtl ? 'rtl' : 'ltr';
}
