// The scheduler that React Native gives React (RuntimeScheduler_Modern.cpp). Where there is none React
// makes do with timers, and a screen that keeps a phone busy for good comes to rest.

type Task = { run: ((late: boolean) => unknown) | null; expires: number };

/** How many milliseconds a task waits before it counts as late, by its priority. */
const PATIENCE = [0, 0, 250, 5_000, 10_000, 300_000];

/** `soon` does a piece of work once the script engine is free. */
export function makeScheduler(soon: (work: () => void) => void) {
  /** The most urgent first; what is done or called off leaves when its turn comes. */
  const queue: Task[] = [];
  let current: Task | undefined;
  let awake = false;

  function work() {
    while (queue[0]?.run === null) queue.shift();
    current = queue[0];
    awake = current !== undefined;
    if (!current?.run) return;
    soon(work);
    const { run, expires } = current;
    current.run = null;
    const rest = run(expires <= performance.now());
    if (typeof rest === 'function') current.run = rest as Task['run'];
  }

  return {
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
    unstable_now: () => performance.now(),
    unstable_requestPaint() {},
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_shouldYield: () => queue.length > 0 && queue[0] !== current,
    unstable_scheduleCallback(priority: number, run: Task['run']) {
      const task = { run, expires: performance.now() + (PATIENCE[priority] ?? 5_000) };
      queue.push(task);
      queue.sort((a, b) => a.expires - b.expires);
      if (!awake) soon(work);
      awake = true;
      return task;
    },
    unstable_cancelCallback(task: Task) {
      task.run = null;
    },
  };
}
