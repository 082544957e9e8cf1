import { now } from '#/platform/clock';
import { store } from '#/platform/store';
import { isRoute } from './isRoute';

const RECORD = 'restore.route.v1';
const LASTS = 30_000;

type Params = Record<string, unknown>;
type Leaf = { name: string; params?: object };
type NavRoute = Leaf & { state?: NavState };
type NavState = { type?: string; index?: number; routes?: readonly NavRoute[] };

/** Remembers the open screens, bottom first, for the start that follows at once. */
export async function saveRestoreStack(stack: string[]): Promise<void> {
  if (stack.length === 0) return;
  await store.set(RECORD, JSON.stringify({ stack, ts: now() })).catch(() => {});
}

/** The screens saved at most 30 seconds ago. They are handed out once. */
export async function takeRestoreStack() {
  try {
    const text = await store.get(RECORD);
    if (text === null) return [];
    await store.remove(RECORD);
    const { stack, href, ts } = JSON.parse(text);
    if (typeof ts !== 'number' || now() - ts > LASTS) return [];
    const saved: unknown[] = Array.isArray(stack) ? stack : [href];
    return saved.filter(isRoute);
  } catch {
    return [];
  }
}

/** The links that open the visible screens again, in their order. */
export function hrefsFromNavState(state?: NavState): string[] {
  return flattenNavState(state)
    .map(({ name, params }) => routeToHref(name, { ...params }))
    .filter((href) => href !== '/' && !href.startsWith('/auth'))
    .filter((href, i, hrefs) => href !== hrefs[i - 1]);
}

/** The screens of the visible stack. Of tabs only the open one counts. */
export function flattenNavState(state?: NavState): Leaf[] {
  const routes = state?.routes ?? [];
  const focused = state?.index ?? routes.length - 1;
  const tabs = state?.type === 'tab' || state?.type === 'drawer';
  const visible = tabs ? routes.slice(focused, focused + 1) : routes;
  return visible.flatMap(({ name, params, state: inner }) => {
    if (!inner?.routes) return { name, params };
    // Screens of an area with a stack of its own are named relative to it.
    const area = isGroup(name) ? '' : `${name}/`;
    return flattenNavState(inner).map((leaf) => ({ ...leaf, name: area + leaf.name }));
  });
}

const isGroup = (segment: string) => /^\(.*\)$/.test(segment);

/** The link of a screen: `project/[id]/index` with its parameters gives `/project/p1?tab=work`. */
export function routeToHref(name: string, params: Params = {}): string {
  const rest = { ...params, screen: undefined, params: undefined };
  const segments = name.split('/').flatMap((segment) => {
    if (segment === 'index' || isGroup(segment)) return [];
    const slot = /^\[(?:\.\.\.)?(.+)\]$/.exec(segment)?.[1];
    if (!slot) return segment;
    const value = params[slot] ?? [];
    Object.assign(rest, { [slot]: undefined });
    return Array.isArray(value) ? value.map(String) : String(value);
  });
  const plain = Object.entries(rest).filter(([, value]) => typeof value !== 'object');
  const path = segments.filter(Boolean).map(encodeURIComponent).join('/');
  return `/${path}${queryOf(plain, segments)}`;
}

/** A path with its parameters as a query, but for those that the path already holds. */
export function buildHref(path: string, params: Params = {}): string {
  return path + queryOf(Object.entries(params), path.split('/'));
}

function queryOf(params: [string, unknown][], segments: string[]): string {
  const query = params
    .map(([name, value]) => [name, Array.isArray(value) ? value.join(',') : String(value ?? '')])
    .filter(([, text = '']) => text !== '' && !segments.includes(text));
  return query.length > 0 ? `?${new URLSearchParams(query)}` : '';
}
