// What server functions have without importing it. An installation mounts `functions/` alone, so no file there
// imports from outside it, not even a type.

/** What they use of their runtime. */
declare const Deno: {
  env: { get(name: string): string | undefined };
  serve(handler: (request: Request) => Response | Promise<Response>): void;
};

/** The tables and procedures that their clients know. */
type BackendTypes = import('./types').Database;
