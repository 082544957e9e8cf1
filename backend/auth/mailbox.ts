/*
 * Holds outgoing mail in memory and shows it on a web page or as JSON. Mail comes in through
 * `deliver`, called directly or by a POST, and both views read the same list through one filter.
 * The routes answer only requests that pass the local check. Nothing is written to disk, so a
 * restart empties the mailbox.
 */
import { getConnInfo } from '@hono/node-server/conninfo';
import { Hono, type MiddlewareHandler } from 'hono';
import { html } from 'hono/html';
import { z } from 'zod';
import { read } from './body.ts';

/** What server functions send. */
const mail = z.object({ to: z.string(), subject: z.string(), text: z.string() });

/**
 * `code` is set for sign-in codes and `text` for mail that is posted here.
 */
type Mail = { to: string; subject: string; code?: string; text?: string; sentAt: string };

const style = `
  body { font: 16px/1.5 system-ui, sans-serif; margin: 0 auto; max-width: 32rem; padding: 1.5rem 1rem; color: #1f2937; background: #f6f7f9 }
  h1 { font-size: 1.25rem; margin: 0 0 1rem }
  article { background: #fff; border-radius: 12px; box-shadow: 0 1px 3px #0002; margin: 0 0 .75rem; padding: .75rem 1rem }
  strong { display: block; font-size: 2rem; letter-spacing: .15em; line-height: 1.3; user-select: all }
  strong:empty, pre:empty { display: none }
  pre { font: inherit; white-space: pre-wrap; margin: .5rem 0 }
  p, pre { overflow-wrap: anywhere } p { margin: 0 } small { color: #6b7280 }`;

/**
 * A code opens an account, so only this computer reads them, and no page that its browser shows: such a
 * page says its origin, or comes under a name of its own that leads here.
 */
const thisComputerOnly: MiddlewareHandler = async (c, next) => {
  const isLocal =
    /^(::1|(::ffff:)?127\.[\d.]+)$/.test(getConnInfo(c).remote.address ?? '') &&
    /^(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(c.req.header('host') ?? '') &&
    c.req.header('origin') === undefined;
  if (isLocal) return next();
  return c.json({ message: 'The mailbox opens only on the computer that runs the backend' }, 403);
};

/** Keeps e-mails instead of sending them: read the code at /mailbox, or as JSON at /mailbox.json?to=... */
export class Mailbox {
  private mails: Mail[] = [];

  deliver(mail: Omit<Mail, 'sentAt'>) {
    // Newest first, and the 201st mail pushes out the oldest.
    this.mails = [{ ...mail, sentAt: new Date().toISOString() }, ...this.mails].slice(0, 200);
  }

  routes() {
    // Without an address every mail is returned.
    const to = (address?: string) =>
      this.mails.filter((mail) => !address || mail.to === address.toLowerCase());
    // The `html` tag escapes the values. A missing code or text leaves its element empty, and the
    // `:empty` rule in `style` hides it.
    const show = ({ to, subject, code, text, sentAt }: Mail) => html`
      <article>
        <p>${to}</p>
        <strong>${code}</strong>
        <pre>${text}</pre>
        <small>${subject}, ${new Date(sentAt).toLocaleTimeString('en-GB')}</small>
      </article>`;
    // The check is registered for both paths before their handlers, so it covers the POST too.
    return new Hono()
      .use('/mailbox', thisComputerOnly)
      .use('/mailbox.json', thisComputerOnly)
      .post('/mailbox', async (c) => {
        this.deliver(await read(c, mail));
        return c.json({});
      })
      .get('/mailbox.json', (c) => c.json(to(c.req.query('to'))))
      .get('/mailbox', (c) => {
        const mails = to(c.req.query('to'));
        return c.html(html`<!doctype html>
          <html lang="en">
            <title>Mailbox</title>
            <meta name="viewport" content="width=device-width" />
            <meta http-equiv="refresh" content="3" />
            <style>${style}</style>
            <h1>Mailbox</h1>
            ${mails.length ? mails.map(show) : 'No mail yet. Codes that the app sends appear here.'}
          </html>`);
      });
  }
}
