const PATIENCE = 90_000;

type Watch = { signal: AbortSignal; onProgress: () => void };

/** Lets a transfer take as long as it needs, and gives it up after 90 s in which nothing moved. */
export function whileMoving<T>(transfer: (watch: Watch) => Promise<T>): Promise<T> {
  const stop = new AbortController();
  let timer: ReturnType<typeof setTimeout> | undefined;
  return new Promise<T>((resolve, reject) => {
    const onProgress = () => {
      clearTimeout(timer);
      timer = setTimeout(() => {
        reject(new Error('Network request timed out'));
        stop.abort();
      }, PATIENCE);
    };
    onProgress();
    transfer({ signal: stop.signal, onProgress }).then(resolve, reject);
  }).finally(() => clearTimeout(timer));
}
