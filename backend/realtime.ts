/*
 * Serves websocket clients that join topics, and passes on to them which rows have changed in
 * Postgres. `start` puts triggers on the published tables before it listens; a notification then
 * makes `deliverChanges` take the recorded changes and send them to channels whose subscriptions
 * fit and whose claims may read the row. `connect` keeps a queue of messages and a map of joined
 * topics for its client, while `channels` holds the channels of all clients, which is how
 * broadcasts and presence reach the others.
 */
import type { IncomingMessage, Server } from 'node:http';
import { type WebSocket, WebSocketServer } from 'ws';
import { z } from 'zod';
import type { Access } from './access.ts';
import type { Catalog, Table } from './catalog.ts';
import type { Claims, Database } from './database.ts';
import { megabyte } from './limits.ts';
import { decode, encode, type Message } from './realtime-message.ts';
import { Builder } from './rest/build.ts';
import { parseQuery } from './rest/parse.ts';
import { ident, join, type Sql, sql } from './sql.ts';

/**
 * A missing `config` is replaced by `{}` before it is parsed, so the inner default applies and
 * `postgres_changes` is an empty list.
 */
const joinPayload = z.object({
  access_token: z.string().nullish(),
  config: z
    .object({
      private: z.boolean().nullish(),
      broadcast: z.object({ ack: z.boolean().nullish(), self: z.boolean().nullish() }).nullish(),
      presence: z.object({ key: z.string().nullish() }).nullish(),
      postgres_changes: z
        .array(
          z.object({
            event: z.string(),
            schema: z.string(),
            table: z.string().optional(),
            filter: z.string().max(8000).optional(),
          }),
        )
        .max(100)
        .default([]),
    })
    .prefault({}),
});
type JoinConfig = z.infer<typeof joinPayload>['config'];
type Subscription = JoinConfig['postgres_changes'][number] & { id: number };
type Presence = { phx_ref: string; [field: string]: unknown };
/**
 * One client's membership of one topic. `claims` may be replaced while it lasts, and `presence` is
 * set only while the client is tracked.
 */
type Channel = {
  topic: string;
  claims: Claims;
  config: JoinConfig;
  subscriptions: Subscription[];
  presence?: Presence;
  send: (event: string, payload: unknown) => void;
};
type Row = Record<string, unknown>;
type Change = {
  schema_name: string;
  table_name: string;
  type: 'INSERT' | 'UPDATE' | 'DELETE';
  record: Row | null;
  old_record: Row | null;
  committed_at: Date;
};

/** The websocket protocol of supabase-js: database changes, broadcast and presence. */
export class Realtime {
  private channels = new Set<Channel>();
  /**
   * The end of a chain of deliveries. Each waits for the one before, so two notifications in quick
   * succession can't send their changes out of order.
   */
  private delivering: Promise<void> = Promise.resolve();
  /**
   * Shared by subscriptions and presences of all clients, so no two of them have the same number.
   */
  private lastId = 0;
  /**
   * Filled by `start`: a table that is published later is still refused by `problemOf`.
   */
  private published = new Set<string>();

  constructor(
    private readonly database: Database,
    private readonly access: Access,
    private readonly catalog: Catalog,
  ) {}

  async start(server: Server) {
    await this.watchPublishedTables();
    await this.database.listen('local_changes', () => {
      // The catch is part of each link in the chain: a failed delivery is logged, and the next one
      // still runs.
      this.delivering = this.delivering
        .then(() => this.deliverChanges())
        .catch((error) => console.error('Realtime:', error));
    });
    const sockets = new WebSocketServer({ noServer: true, maxPayload: megabyte });
    server.on('upgrade', async (request, socket, head) => {
      socket.on('error', () => socket.destroy()); // an error that nobody hears ends the process
      const [path, query] = (request.url ?? '').split('?');
      // The key comes in the address because browsers can't set headers on a websocket. One that
      // fails leaves `claims` undefined, which leads to the 401.
      const claims = await this.access
        .verify(new URLSearchParams(query).get('apikey') ?? '')
        .catch(() => undefined);
      if (path !== '/realtime/v1/websocket' || !claims)
        return socket.end('HTTP/1.1 401 Unauthorized\r\n\r\n');
      sockets.handleUpgrade(request, socket, head, (client) =>
        this.connect(client, request, claims),
      );
    });
  }

  private connect(client: WebSocket, request: IncomingMessage, keyClaims: Claims) {
    const usesArrays = request.url?.includes('vsn=2') ?? false;
    const joined = new Map<string, Channel>();
    const send = (message: Message) => client.send(encode(message, usesArrays));

    // Handles one message. If it throws, for instance because a payload doesn't fit its schema,
    // the queue below closes the connection.
    const handle = async (message: Message) => {
      const { topic, event, payload } = message;
      const reply = (status: 'ok' | 'error', response: object = {}) =>
        send({ ...message, event: 'phx_reply', payload: { status, response } });
      const channel = joined.get(topic);
      if (event === 'heartbeat') {
        // As on the platform, the service closes a channel whose token has run out.
        for (const [topic, old] of joined) {
          // `exp` is in seconds, the clock in milliseconds. A missing `exp` turns into NaN, for
          // which the comparison is false, so that channel is closed too.
          if (Number(old.claims.exp) > Date.now() / 1000) continue;
          joined.delete(topic);
          this.leave(old);
          old.send('phx_close', {});
        }
        return reply('ok');
      }
      if (event === 'phx_join') {
        const { access_token, config } = joinPayload.parse(payload);
        const claims = access_token
          ? await this.access.verify(access_token).catch(() => undefined)
          : keyClaims;
        if (!claims) return reply('error', { reason: 'Invalid or expired access token' });
        // The subscriptions are checked side by side, but the problem reported is the first in the
        // order of the list.
        const problem = config.private
          ? 'Private channels need a hosted Supabase'
          : (await Promise.all(config.postgres_changes.map((item) => this.problemOf(item)))).find(
              Boolean,
            );
        if (problem) return reply('error', { reason: problem });
        // A second join of a topic replaces the first, but only once it has passed the checks: a
        // refused one leaves the old channel in place.
        if (channel) this.leave(channel);
        const created: Channel = {
          topic,
          claims,
          config,
          subscriptions: config.postgres_changes.map((item) => ({ ...item, id: ++this.lastId })),
          // What the channel sends by itself carries the reference of its join but no `ref`,
          // because it answers no message.
          send: (event, payload) =>
            send({ joinRef: message.joinRef, ref: null, topic, event, payload }),
        };
        joined.set(topic, created);
        this.channels.add(created);
        // Nothing is awaited between adding the channel and this reply, so the client learns the
        // ids of its subscriptions before a change can name them.
        reply('ok', { postgres_changes: created.subscriptions });
        if (created.subscriptions.length)
          created.send('system', {
            message: 'Subscribed to PostgreSQL',
            status: 'ok',
            extension: 'postgres_changes',
            channel: topic.replace('realtime:', ''),
          });
        return created.send('presence_state', this.presence(topic));
      }
      if (!channel) return reply('error', { reason: 'unmatched topic' });
      if (event === 'phx_leave') {
        joined.delete(topic);
        this.leave(channel);
        reply('ok');
      } else if (event === 'access_token') {
        const token = z.object({ access_token: z.string() }).parse(payload).access_token;
        // A token that fails leaves the former claims in force until a heartbeat finds them
        // expired.
        channel.claims = await this.access.verify(token).catch(() => channel.claims);
      } else if (event === 'broadcast') {
        // This covers the channels of all clients. The sender hears its own broadcast only if it
        // joined with `self`.
        for (const other of this.on(topic))
          if (other !== channel || channel.config.broadcast?.self) other.send('broadcast', payload);
        if (channel.config.broadcast?.ack) reply('ok');
      } else if (event === 'presence') {
        const wanted = z.object({ event: z.string(), payload: z.looseObject({}).optional() });
        const { event: change, payload: data } = wanted.parse(payload);
        // Anything but `track` ends the presence, and so does a `track` without a payload.
        this.track(channel, change === 'track' ? data : undefined);
        reply('ok');
      }
    };
    // A client's messages are handled one at a time. Without this, a broadcast sent right after a
    // join could arrive while the join's token is still being verified, and be refused as an
    // unmatched topic.
    let turn = Promise.resolve();
    client.on('message', (data, isBinary) => {
      turn = turn
        .then(() => handle(decode(data, isBinary)))
        .catch(() => client.close(1003, 'Malformed message'));
    });
    client.on('error', () => client.terminate());
    client.on('close', () => {
      // In turn, since a join may still be on its way.
      turn = turn.then(() => {
        for (const channel of joined.values()) this.leave(channel);
      });
    });
  }

  private on = (topic: string) => [...this.channels].filter((channel) => channel.topic === topic);

  /**
   * The presence must end while the channel is still in the set: `track` finds its listeners
   * there, and so the leaving channel is told as well.
   */
  private leave(channel: Channel) {
    this.track(channel, undefined);
    this.channels.delete(channel);
  }

  /**
   * Channels with the same key share an entry: two tabs with the key `7` give `{ 7: { metas: [a,
   * b] } }`. Without a key `phx_ref` takes its place. `track` chooses the key in the same way, so
   * that its diffs fit this state.
   */
  private presence(topic: string) {
    const state: Record<string, { metas: Presence[] }> = {};
    for (const { config, presence } of this.on(topic)) {
      if (!presence) continue;
      const key = config.presence?.key || presence.phx_ref;
      state[key] ??= { metas: [] };
      state[key].metas.push(presence);
    }
    return state;
  }

  private track(channel: Channel, data: Row | undefined) {
    const before = channel.presence;
    // A channel that was never tracked can leave without a message to the others.
    if (!before && !data) return;
    // `phx_ref` follows the client's data, so a field of that name can't replace it. An update
    // gets a new number, and the others hear the old presence as a leave and the new one as a join
    // in the same message.
    channel.presence = data && { ...data, phx_ref: String(++this.lastId) };
    const entry = (presence?: Presence) =>
      presence && { [channel.config.presence?.key || presence.phx_ref]: { metas: [presence] } };
    for (const other of this.on(channel.topic))
      other.send('presence_diff', {
        joins: entry(channel.presence) ?? {},
        leaves: entry(before) ?? {},
      });
  }

  /** Why a wish to hear changes could never be met. */
  private async problemOf({ table: name, filter }: JoinConfig['postgres_changes'][number]) {
    const table = this.catalog.tables.find((item) => item.name === name);
    // A subscription to all tables has no single table on which its filter could be tried.
    if (!name || name === '*') return undefined;
    if (!table || !this.published.has(name))
      return `Table "${name}" is not in the publication supabase_realtime`;
    try {
      const where = this.where(table, filter);
      // With `limit 0` Postgres still checks the filter's columns, operators and values, but
      // returns no row.
      await this.database.run(sql`select from public.${ident(name)} as changed ${where} limit 0`);
      return undefined;
    } catch (error) {
      return `Table "${name}" can't be filtered by "${filter}": ${error instanceof Error ? error.message : error}`;
    }
  }

  /** The condition that a filter such as `user_id=eq.7` puts on a row called "changed". */
  private where(table: Table, filter = ''): Sql {
    // The row limit of 1 has no effect here, since only conditions are built and no `select`.
    const builder = new Builder(this.catalog, 1);
    // Only a comma before a name and `=` separates filters: `id=in.(1,2),name=eq.x` gives
    // `id=in.(1,2)` and `name=eq.x`.
    const parameters = filter
      .split(/,(?=\w+=)/)
      .filter(Boolean)
      .map((part): [string, string] => {
        // Cuts at the first `=` only, so `name=eq.a=b` gives `name` and `eq.a=b`.
        const [column = '', test = ''] = part.split(/=(.*)/s);
        return [column, test];
      });
    return builder.where(
      parseQuery(parameters, () => false).conditions.map((condition) =>
        builder.condition(condition, table, 'changed'),
      ),
    );
  }

  /** Tables in the publication `supabase_realtime` get a trigger that notes their changes. */
  private async watchPublishedTables() {
    const tables = await this.database.run<{ schemaname: string; tablename: string }>(
      sql`select schemaname, tablename from pg_publication_tables where pubname = 'supabase_realtime'`,
    );
    this.published = new Set(tables.map((table) => table.tablename));
    // An existing trigger is replaced, so this can run again at each start.
    const triggers = tables.map(
      ({ schemaname, tablename }) => sql`
        create or replace trigger local_realtime after insert or update or delete on ${ident(schemaname, tablename)}
        for each row execute function realtime.local_record_change();`,
    );
    if (triggers.length) await this.database.run(join(triggers, ''));
  }

  private async deliverChanges() {
    // Reading and deleting are one statement, so a change is taken once. A `delete` returns its
    // rows in no certain order, hence the sort by `id`.
    const changes = await this.database.run<Change>(
      sql`with taken as (delete from realtime.local_changes returning *) select * from taken order by id`,
    );
    for (const change of changes) {
      const table = this.catalog.tables.find((item) => item.name === change.table_name);
      if (!table || change.schema_name !== 'public') continue;
      // Only the primary key of the old row is sent: `{ id: 7, name: 'a' }` becomes `{ id: 7 }`.
      const key = (record: Row) =>
        Object.fromEntries(table.primaryKey.map((name) => [name, record[name]]));
      const data = {
        schema: change.schema_name,
        table: change.table_name,
        type: change.type,
        commit_timestamp: change.committed_at,
        errors: null,
        columns: table.columns.map((column) => ({ name: column.name, type: column.base })),
        ...(change.record && { record: change.record }),
        ...(change.old_record && { old_record: key(change.old_record) }),
      };
      // A channel gets one message for a change, with the ids of all its subscriptions that fit,
      // such as `[4, 5]`. Each may have its own filter, so `mayRead` is asked for each.
      for (const channel of this.channels) {
        const ids: number[] = [];
        for (const subscription of channel.subscriptions) {
          const matches =
            ['*', change.type].includes(subscription.event) &&
            ['*', 'public'].includes(subscription.schema) &&
            [undefined, '*', table.name].includes(subscription.table);
          if (matches && (await this.mayRead(channel.claims, table, change, subscription.filter)))
            ids.push(subscription.id);
        }
        if (ids.length) channel.send('postgres_changes', { ids, data });
      }
    }
  }

  /** As on a hosted project, a deleted row can't be checked: everyone subscribed hears its key, and no more. */
  private async mayRead(
    claims: Claims,
    table: Table,
    { record }: Change,
    filter?: string,
  ): Promise<boolean> {
    if (!record) return true;
    // The recorded row is joined to the stored one by primary key. The filter sees the values as
    // recorded, while the stored row must be readable with the subscriber's claims. If the row is
    // gone by now, or the query fails, nothing is sent.
    const sameRow = join(
      table.primaryKey.map((name) => sql`${ident('current', name)} = ${ident('changed', name)}`),
      ' and ',
    );
    const rows = await this.database
      .as(
        claims,
        sql`
      select 1 from jsonb_populate_record(null::public.${ident(table.name)}, ${record}) as changed
      join public.${ident(table.name)} as current on ${sameRow} ${this.where(table, filter)}`,
      )
      .catch(() => []);
    return rows.length > 0;
  }
}
