/** Where a text may hold the id, in the order in which to look. */
const PLACES = [
  /^([\w-]{11})$/,
  /[?&]v=([\w-]{11})/,
  /youtu\.be\/([\w-]{11})/,
  /\/embed\/([\w-]{11})/,
  /\/shorts\/([\w-]{11})/,
  /\/live\/([\w-]{11})/,
];

/** The video's id in whatever was pasted: the id itself, or any kind of link to the video. */
export function parseYouTubeId(pasted?: string | null): string | null {
  const text = pasted?.trim() ?? '';
  return PLACES.map((place) => place.exec(text)?.[1]).find(Boolean) ?? null;
}
