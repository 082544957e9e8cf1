// For tests: phones that take turns, and a cloud between them.
import { vi } from 'vitest';
import { store } from '#/platform/store';
import { SESSION_KEY } from '#/shell/data/phoneClock';
import { documentShape, type ProjectV2 } from './model/document';
import * as cloud from './sync/cloud';

/**
 * Signs the user in at once, so a new phone's disk already holds a session.
 */
export function newPhone(user: string) {
  const phone = {
    user,
    disk: new Map<string, string>(),
    online: true,
    /** After so many more writes the disk takes none: it is full, or the app was killed. */
    writesLeft: Number.POSITIVE_INFINITY,
    // Changes the session only. Whatever the previous user left on the disk stays there for the
    // next one.
    signIn(next: string) {
      phone.user = next;
      phone.disk.set(SESSION_KEY, JSON.stringify({ refresh_token: 'token', user: { id: next } }));
    },
  };
  phone.signIn(user);
  return phone;
}
export type Phone = ReturnType<typeof newPhone>;

/** For this test, the store is that of `world.phone`, and the backend's table is `world.rows`. */
export function newWorld() {
  // The mocks below look up world.phone at each call, so assigning another phone is enough to give
  // it its turn.
  const world = {
    phone: newPhone('ravi'),
    rows: new Map<string, { owner: string; at: string; json: string }>(),
    /** Runs while an upload is on its way. */
    meanwhile: async (): Promise<unknown> => undefined,
    inCloud(id: string): ProjectV2 | null {
      const row = world.rows.get(id);
      return row ? documentShape.parse(JSON.parse(row.json)) : null;
    },
  };
  // Sets and removals both use up a write, reads don't. With writesLeft at 2, two writes succeed
  // and the third throws before it touches the disk.
  const writable = () => {
    if (world.phone.writesLeft-- <= 0) throw new Error('Disk full');
    return world.phone.disk;
  };
  // The mocked cloud calls reach the table through this, so they fail while the phone is offline.
  // A test can still look with inCloud, which reads the table directly.
  const rows = () => {
    if (!world.phone.online) throw new Error('Network request failed');
    return world.rows;
  };

  vi.spyOn(store, 'get').mockImplementation(async (key) => world.phone.disk.get(key) ?? null);
  vi.spyOn(store, 'keys').mockImplementation(async () => [...world.phone.disk.keys()]);
  vi.spyOn(store, 'set').mockImplementation(async (key, text) => void writable().set(key, text));
  vi.spyOn(store, 'remove').mockImplementation(async (key) => void writable().delete(key));

  vi.spyOn(cloud, 'listQualityProjectsCloud').mockImplementation(async (user) =>
    [...rows()].flatMap(([id, row]) => (row.owner === user ? [{ id, updated_at: row.at }] : [])),
  );
  vi.spyOn(cloud, 'readCloudRow').mockImplementation(async (id) => {
    const row = rows().get(id);
    return row ? { doc: world.inCloud(id), updatedAt: row.at } : null;
  });
  vi.spyOn(cloud, 'getQualityProjectCloud').mockImplementation(async (id) =>
    rows().has(id) ? world.inCloud(id) : null,
  );
  vi.spyOn(cloud, 'deleteQualityProjectCloud').mockImplementation(async (id) => {
    rows().delete(id);
  });
  vi.spyOn(cloud, 'saveQualityProjectCloud').mockImplementation(async (doc, user, readAt) => {
    // Must come before the row is read: what a test changes in the meantime, even going offline,
    // then affects this upload.
    await world.meanwhile();
    const row = rows().get(doc.id);
    // A linked document is stored only if its row is still the one that was read. Read at T1 and
    // since saved by another phone at T2, it gets false and the row stays. A document without a
    // link overwrites.
    if (doc.linkedProjectId && row?.at !== readAt) return false;
    // The first owner is kept, whoever uploads later.
    rows().set(doc.id, { owner: row?.owner ?? user, at: doc.updatedAt, json: JSON.stringify(doc) });
    return true;
  });
  return world;
}
