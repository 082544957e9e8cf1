import { useState } from 'react';
import { Alert } from '#/platform/alert';
import { humanError } from '#/shell/errors/humanError';
import { showToast } from '#/shell/errors/toast';
import type { SoundEvent } from '#/shell/notices/chimes';
import { playEvent } from '#/shell/notices/sounds';
import {
  askReason,
  askSum,
  askToConfirm,
  type Confirm,
  type Question,
  type Reason,
  type Sum,
} from '#/ui/questions';
import { reload } from './queries';

type None = false | null | undefined | '' | 0;
/** A value, or a function of the action's arguments that gives one or none. */
type Given<A extends unknown[], T> = T | None | ((...args: A) => T | None);
type Toast = string | Parameters<typeof showToast>;

type Options<A extends unknown[], R> = {
  /** The title of the alert for a failure; or a function that tells of it in its own way. */
  failed: string | ((error: unknown) => void);
  /** The text of that alert, where `humanError` says too little. */
  explain?: (error: unknown) => string;
  /** What is wrong with the form, as the title and text of an alert. */
  check?: (...args: A) => [title: string, message?: string] | None;
  /** Asks first: with two buttons, or with a sum to solve. */
  confirm?: Given<A, Confirm>;
  sum?: Given<A, Sum>;
  /** Off for work that changes nothing which a query reads, such as an export. */
  reloads?: boolean;
  after?: (result: R, ...args: A) => void;
  sound?: SoundEvent | ((result: R, ...args: A) => SoundEvent | None);
  done?: Toast | ((result: R, ...args: A) => Toast | None);
};

/** For work that asked a question of its own, and got a no: nothing is done, and nothing to tell. */
export class Declined extends Error {}

/** `run` answers whether the work was done. */
export type Runner<A extends unknown[] = []> = {
  run: (...args: A) => Promise<boolean>;
  busy: boolean;
};

/**
 * Something that the user does: check, ask, work, reload, `after`, sound, toast. While it runs, a second
 * tap does nothing. A failure is told and changes nothing on the screen. With `reason` the user must
 * write one, and the work gets it first.
 */
export function useAction<A extends unknown[], R>(
  work: (reason: string, ...args: A) => Promise<R>,
  options: NoInfer<Options<A, R>> & { reason: Reason },
): Runner<A>;
export function useAction<A extends unknown[], R>(
  work: (...args: A) => Promise<R>,
  options: NoInfer<Options<A, R>> & { reason?: never },
): Runner<A>;
export function useAction<A extends unknown[], R>(
  work: (...args: never[]) => Promise<R>,
  options: AllOptions<A, R>,
): Runner<A> {
  const [busy, setBusy] = useState(false);
  const [perform] = useState(() => performer<A, R>(setBusy));
  return { busy, run: (...args) => perform(work, options, args) };
}

// As a method it leaves its arguments open: the overloads have checked them.
type Work<R> = { run(...args: unknown[]): Promise<R> }['run'];
type AllOptions<A extends unknown[], R> = Options<A, R> & { reason?: Reason };

// So long a finished action waits for the screen to show its effect.
const RELOAD_PATIENCE = 3_000;

function performer<A extends unknown[], R>(setBusy: (busy: boolean) => void) {
  let running = false;
  let reason = ''; // outlives a failure, so that it needn't be typed again

  async function agreed(options: AllOptions<A, R>, args: A): Promise<boolean> {
    const wrong = options.check?.(...args);
    if (wrong) {
      Alert.alert(...wrong);
      return false;
    }
    const confirm = resolve(options.confirm, args);
    if (confirm && !(await askToConfirm(confirm))) return false;
    const sum = resolve(options.sum, args);
    if (sum && !(await askSum(sum))) return false;
    if (!options.reason) return true;
    reason = (await askReason(options.reason, reason)) ?? '';
    return reason !== '';
  }

  return async (work: Work<R>, options: AllOptions<A, R>, args: A): Promise<boolean> => {
    if (running) return false;
    running = true;
    const { failed, explain = humanError, reloads = true, after, sound, done } = options;
    try {
      if (!(await agreed(options, args))) return false;
      setBusy(true);
      const result = await (options.reason ? work(reason, ...args) : work(...args));
      reason = '';
      if (reloads) await atMost(RELOAD_PATIENCE, reload());
      after?.(result, ...args);
      const event = typeof sound === 'function' ? sound(result, ...args) : sound;
      if (event) playEvent(event);
      const toast = typeof done === 'function' ? done(result, ...args) : done;
      if (toast) typeof toast === 'string' ? showToast(toast, 'success') : showToast(...toast);
      return true;
    } catch (error) {
      // The work may be done though its answer was lost, or somebody else was quicker.
      if (reloads) void reload();
      if (error instanceof Declined) return false;
      if (typeof failed === 'string') Alert.alert(failed, explain(error));
      else failed(error);
      return false;
    } finally {
      running = false;
      setBusy(false);
    }
  };
}

const resolve = <A extends unknown[], T extends Question>(given: Given<A, T>, args: A): T | None =>
  typeof given === 'function' ? given(...args) : given;

const atMost = (time: number, waiting: Promise<void>) =>
  new Promise<void>((end) => {
    const timer = setTimeout(end, time);
    void waiting.finally(() => {
      clearTimeout(timer);
      end();
    });
  });
