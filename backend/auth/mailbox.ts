import { Hono } from 'hono';
import { html } from 'hono/html';
import { z } from 'zod';

const mail = z.object({ to: z.string(), subject: z.string(), text: z.string() });

/** A sign-in code, or what a server function sends. */
export type Mail = { to: string; subject: string; code?: string; text?: string; sentAt: string };

/** Keeps e-mails instead of sending them: read the code at /mailbox, or as JSON at /mailbox.json?to=... */
export class Mailbox {
  private mails: Mail[] = [];

  deliver(mail: Omit<Mail, 'sentAt'>) {
    this.mails = [{ ...mail, sentAt: new Date().toISOString() }, ...this.mails].slice(0, 200);
  }

  routes() {
    const to = (address?: string) =>
      this.mails.filter((mail) => !address || mail.to === address.toLowerCase());
    return new Hono()
      .post('/mailbox', async (c) => {
        this.deliver(mail.parse(await c.req.json()));
        return c.json({});
      })
      .get('/mailbox.json', (c) => c.json(to(c.req.query('to'))))
      .get('/mailbox', (c) =>
        c.html(
          html`<!doctype html><title>Mailbox</title><meta http-equiv="refresh" content="3" />
            <style>
              body {
                font: 16px system-ui;
                margin: 2rem;
              }
              td {
                padding: 0.4rem 1rem 0.4rem 0;
              }
              b {
                font-size: 1.3rem;
                letter-spacing: 0.1em;
              }
            </style>
            <h1>Mailbox</h1>
            <table>
              ${to(c.req.query('to')).map(
                (mail) =>
                  html`<tr>
                    <td>${mail.sentAt.slice(11, 19)}</td>
                    <td>${mail.to}</td>
                    <td>${mail.subject}</td>
                    <td style="white-space: pre-wrap"><b>${mail.code}</b>${mail.text}</td>
                  </tr>`,
              )}
            </table>`,
        ),
      );
  }
}
