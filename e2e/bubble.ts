import type { BrowserContext } from '@playwright/test';

const addStyle = (context: BrowserContext, css: string) =>
  context.addInitScript((rule) => {
    const sheet = new CSSStyleSheet();
    sheet.replaceSync(rule);
    document.adoptedStyleSheets.push(sheet);
  }, css);

const BUBBLE = ':is([data-testid=tool-bubble], [data-testid=tool-bubble] *)';

/** A user drags the tool bubble off what it covers. A journey can't tell when to, so it taps through. */
export const tapsPassTheBubble = (context: BrowserContext) =>
  addStyle(context, `#root ${BUBBLE} { pointer-events: none !important }`);

/** For a journey that uses the bubble itself. */
export const bubbleTakesTaps = (context: BrowserContext) =>
  addStyle(context, `body #root ${BUBBLE} { pointer-events: auto !important }`);
