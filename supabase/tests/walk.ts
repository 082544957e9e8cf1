import { expect, test } from 'vitest';
import { refusal } from './people';

/** What a random life is made of. The same seed lives the same one, and `story` tells it when a rule is broken. */
export function newWalk(seed: number) {
  let state = seed * 7919 + 1;
  const random = () => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  };
  const upTo = (most: number) => 1 + Math.floor(random() * most);
  const pick = <T>(list: readonly T[]): T | undefined => list[upTo(list.length) - 1];
  const told = [`seed ${seed}`];
  const story = () => told.join('\n');

  /** Whether it was done. Anything but a refusal that a screen explains is a fault. */
  async function done(answer: PromiseLike<{ error: { message: string } | null }>) {
    const why = await refusal(answer);
    if (why) {
      told.push(`  ${why}`);
      expect(why, story()).toMatch(/^(not possible now|already exists)|_LOCKED/);
    }
    return !why;
  }

  /** Takes so many random steps, those named in `often` more often, and checks the rules after each. */
  async function wander<Name extends string>(
    steps: number,
    moves: Record<Name, () => Promise<unknown>>,
    often: readonly NoInfer<Name>[],
    check: (name: Name) => Promise<unknown>,
  ) {
    const all = [...often, ...(Object.keys(moves) as Name[])];
    for (let n = 0; n < steps; n++) {
      const name = pick(all) as Name;
      told.push(name);
      await moves[name]();
      await check(name);
    }
  }

  return { random, upTo, pick, told, story, done, wander };
}

/** A test for each of some seeds. `MONEY_WALK="7 100 60"` goes on from seed 7 with 100 walks of 60 steps. */
export function testWalks(rule: string, walk: (seed: number, steps: number) => Promise<void>) {
  const [first = 1, seeds = 6, steps = 40] = (process.env.MONEY_WALK ?? '')
    .split(' ')
    .filter(Boolean)
    .map(Number);
  test.each(Array.from({ length: seeds }, (_, n) => first + n))(
    `${rule}: %i`,
    { timeout: 60_000 },
    (seed) => walk(seed, steps),
  );
}
