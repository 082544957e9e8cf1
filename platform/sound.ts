const LONGEST = 15_000;

/** Plays a sound file of the app, or a link, for 15 s at most. A failure is silence. */
export function playSound(source: number | string): void {
  try {
    // Looked up here, so that a phone without audio still starts the app.
    const audio: typeof import('expo-audio') = require('expo-audio');
    const player = audio.createAudioPlayer(source);
    setTimeout(() => player.release(), LONGEST);
    player.play();
  } catch {
    // Silence.
  }
}
