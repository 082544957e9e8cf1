import type { IncomingMessage, Server } from 'node:http';
import { type RawData, type WebSocket, WebSocketServer } from 'ws';
import type { Access } from './access.ts';
import type { Catalog, Table } from './catalog.ts';
import type { Claims, Database, Row } from './database.ts';
import { Builder } from './rest/build.ts';
import { parseQuery } from './rest/parse.ts';
import { ident, join, sql } from './sql.ts';

type Message = {
  joinRef: string | null;
  ref: string | null;
  topic: string;
  event: string;
  payload: any;
};
type Subscription = { id: number; event: string; schema: string; table?: string; filter?: string };
type Channel = {
  topic: string;
  joinRef: string | null;
  claims: Claims;
  config: any;
  subscriptions: Subscription[];
  presence?: Row;
  send: (event: string, payload: unknown, ref?: string | null) => void;
};

/** The websocket protocol of supabase-js: database changes, broadcast and presence. */
export class Realtime {
  private channels = new Set<Channel>();
  private delivering: Promise<void> = Promise.resolve();
  private lastId = 0;

  constructor(
    private readonly database: Database,
    private readonly access: Access,
    private readonly catalog: Catalog,
  ) {}

  async start(server: Server) {
    await this.watchPublishedTables();
    await this.database.listen('local_changes', () => {
      this.delivering = this.delivering
        .then(() => this.deliverChanges())
        .catch((error) => console.error('Realtime:', error));
    });
    const sockets = new WebSocketServer({ noServer: true });
    server.on('upgrade', async (request, socket, head) => {
      const url = new URL(request.url!, 'http://localhost');
      const claims = await this.access
        .verify(url.searchParams.get('apikey') ?? '')
        .catch(() => undefined);
      if (url.pathname !== '/realtime/v1/websocket' || !claims)
        return socket.end('HTTP/1.1 401 Unauthorized\r\n\r\n');
      sockets.handleUpgrade(request, socket, head, (client) =>
        this.connect(client, request, claims),
      );
    });
  }

  private connect(client: WebSocket, request: IncomingMessage, keyClaims: Claims) {
    const usesArrays = request.url!.includes('vsn=2');
    const joined = new Map<string, Channel>();
    const send = ({ joinRef, ref, topic, event, payload }: Message) =>
      client.send(
        JSON.stringify(
          usesArrays
            ? [joinRef, ref, topic, event, payload]
            : { join_ref: joinRef, ref, topic, event, payload },
        ),
      );

    client.on('message', async (data, isBinary) => {
      const message = decode(data, isBinary);
      const { topic, event, payload } = message;
      const reply = (status: string, response: object = {}) =>
        send({ ...message, event: 'phx_reply', payload: { status, response } });
      const channel = joined.get(topic);
      if (event === 'heartbeat') reply('ok');
      else if (event === 'phx_join') {
        const claims = payload.access_token
          ? await this.access.verify(payload.access_token).catch(() => undefined)
          : keyClaims;
        if (!claims) return reply('error', { reason: 'Invalid or expired access token' });
        if (payload.config?.private)
          return reply('error', { reason: 'Private channels need a hosted Supabase' });
        const created: Channel = {
          topic,
          joinRef: message.joinRef,
          claims,
          config: payload.config ?? {},
          subscriptions: (payload.config?.postgres_changes ?? []).map((wanted: Subscription) => ({
            ...wanted,
            id: ++this.lastId,
          })),
          send: (event, payload, ref = null) =>
            send({ joinRef: message.joinRef, ref, topic, event, payload }),
        };
        if (channel) this.leave(channel);
        joined.set(topic, created);
        this.channels.add(created);
        reply('ok', { postgres_changes: created.subscriptions });
        if (created.subscriptions.length)
          created.send('system', {
            message: 'Subscribed to PostgreSQL',
            status: 'ok',
            extension: 'postgres_changes',
            channel: topic.replace('realtime:', ''),
          });
        created.send('presence_state', this.presence(topic));
      } else if (!channel) reply('error', { reason: 'unmatched topic' });
      else if (event === 'phx_leave') {
        joined.delete(topic);
        this.leave(channel);
        reply('ok');
      } else if (event === 'access_token') {
        channel.claims = await this.access.verify(payload.access_token).catch(() => channel.claims);
      } else if (event === 'broadcast') {
        for (const other of this.on(topic))
          if (other !== channel || channel.config.broadcast?.self) other.send('broadcast', payload);
        if (channel.config.broadcast?.ack) reply('ok');
      } else if (event === 'presence') {
        this.track(channel, payload.event === 'track' ? payload.payload : undefined);
        reply('ok');
      }
    });
    client.on('close', () => joined.forEach((channel) => this.leave(channel)));
  }

  private on = (topic: string) => [...this.channels].filter((channel) => channel.topic === topic);

  private leave(channel: Channel) {
    this.track(channel, undefined);
    this.channels.delete(channel);
  }

  private presence(topic: string) {
    const state: Record<string, { metas: Row[] }> = {};
    for (const { config, presence } of this.on(topic)) {
      if (presence)
        (state[config.presence?.key || presence.phx_ref] ??= { metas: [] }).metas.push(presence);
    }
    return state;
  }

  private track(channel: Channel, data: object | undefined) {
    const before = channel.presence;
    if (!before && !data) return;
    channel.presence = data && { ...data, phx_ref: String(++this.lastId) };
    const entry = (presence?: Row) =>
      presence ? { [channel.config.presence?.key || presence.phx_ref]: { metas: [presence] } } : {};
    for (const other of this.on(channel.topic))
      other.send('presence_diff', { joins: entry(channel.presence), leaves: entry(before) });
  }

  /** Tables in the publication `supabase_realtime` get a trigger that notes their changes. */
  private async watchPublishedTables() {
    const tables = await this.database.run(
      sql`select schemaname, tablename from pg_publication_tables where pubname = 'supabase_realtime'`,
    );
    for (const { schemaname, tablename } of tables) {
      await this.database.run(sql`create or replace trigger local_realtime after insert or update or delete on ${ident(schemaname, tablename)}
        for each row execute function realtime.local_record_change()`);
    }
  }

  private async deliverChanges() {
    const changes = await this.database.run(
      sql`with taken as (delete from realtime.local_changes returning *) select * from taken order by id`,
    );
    for (const change of changes) {
      const table = this.catalog.tables.find((item) => item.name === change.table_name);
      if (!table || change.schema_name !== 'public') continue;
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
    change: Row,
    filter?: string,
  ): Promise<boolean> {
    if (change.type === 'DELETE') return true;
    const builder = new Builder(this.catalog, 1);
    const parameters = (filter ?? '')
      .split(/,(?=\w+=)/)
      .filter(Boolean)
      .map((part) => part.split(/=(.*)/s).slice(0, 2) as [string, string]);
    const conditions = parseQuery(parameters, () => false).conditions.map((condition) =>
      builder.condition(condition, table, 'changed'),
    );
    const sameRow = join(
      table.primaryKey.map((name) => sql`${ident('current', name)} = ${ident('changed', name)}`),
      ' and ',
    );
    const rows = await this.database
      .as(
        claims,
        sql`
      select 1 from jsonb_populate_record(null::public.${ident(table.name)}, ${change.record}) as changed
      join public.${ident(table.name)} as current on ${sameRow} ${builder.where(conditions)}`,
      )
      .catch(() => []);
    return rows.length > 0;
  }
}

/** Broadcasts arrive packed: a kind, six lengths, the texts they measure, then the payload. */
function decode(data: RawData, isBinary: boolean): Message {
  if (!isBinary) {
    const parsed = JSON.parse(data.toString());
    if (!Array.isArray(parsed)) return { ...parsed, joinRef: parsed.join_ref ?? null };
    const [joinRef, ref, topic, event, payload] = parsed;
    return { joinRef, ref, topic, event, payload };
  }
  const bytes = data as Buffer;
  const isJson = bytes[6] === 1;
  let position = 7;
  const [joinRef, ref, topic, event] = [1, 2, 3, 4, 5].map((index) =>
    bytes.toString('utf8', position, (position += bytes[index])),
  );
  const content = bytes.subarray(position);
  const payload = isJson ? JSON.parse(content.toString()) : content.toString('base64');
  return {
    joinRef,
    ref,
    topic,
    event: 'broadcast',
    payload: { type: 'broadcast', event, payload },
  };
}
