// Makes the four chimes in assets/sounds/ from struck notes: `npx tsx scripts/chimes.ts`.
import { writeFileSync } from 'node:fs';

const RATE = 22_050;
const SECONDS = 1;

/** Notes as [hertz, second of the strike]; `bright` is the share of overtones. */
const CHIMES = {
  chime1: { notes: [[1319, 0]], bright: 0.5, attack: 0.003, peak: 0.9 },
  chime2: {
    notes: [
      [784, 0],
      [1047, 0.16],
    ],
    bright: 0.3,
    attack: 0.005,
    peak: 0.9,
  },
  chime3: { notes: [[587, 0]], bright: 0.1, attack: 0.04, peak: 0.65 },
  chime4: {
    notes: [
      [784, 0],
      [988, 0.11],
      [1175, 0.22],
    ],
    bright: 0.35,
    attack: 0.005,
    peak: 0.9,
  },
};

function wav(samples: number[]): Buffer {
  const file = Buffer.alloc(44 + samples.length * 2);
  file.write('RIFF....WAVEfmt ');
  file.writeUInt32LE(file.length - 8, 4);
  // The format: its length, plain samples in one channel, their rate, bytes a second, 2 bytes of 16 bits.
  for (const [i, value] of [16, 0x1_0001, RATE, RATE * 2, 0x10_0002].entries()) {
    file.writeUInt32LE(value, 16 + i * 4);
  }
  file.write('data', 36);
  file.writeUInt32LE(samples.length * 2, 40);
  for (const [i, sample] of samples.entries()) file.writeInt16LE(sample * 32_767, 44 + i * 2);
  return file;
}

for (const [name, { notes, bright, attack, peak }] of Object.entries(CHIMES)) {
  const strike = (hertz: number, age: number) => {
    if (age < 0) return 0;
    const tone = (n: number) => Math.sin(2 * Math.PI * hertz * n * age) * Math.exp(-5 * n * age);
    return Math.min(1, age / attack) * (tone(1) + bright * tone(2) + bright ** 2 * tone(3));
  };
  const samples = Array.from({ length: RATE * SECONDS }, (_, i) => {
    const time = i / RATE;
    const fade = Math.min(1, (SECONDS - time) / 0.1);
    return fade * notes.reduce((sum, [hertz = 0, at = 0]) => sum + strike(hertz, time - at), 0);
  });
  const loudest = Math.max(...samples.map(Math.abs));
  writeFileSync(`assets/sounds/${name}.wav`, wav(samples.map((s) => (s / loudest) * peak)));
}
