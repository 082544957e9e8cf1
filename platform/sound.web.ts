const LONGEST = 15_000;

/** A browser refuses to play before the page was first touched: that is silence too. */
export function playSound(source: number | string): void {
  const player = new Audio(String(source));
  setTimeout(() => player.pause(), LONGEST);
  player.play().catch(() => {});
}
