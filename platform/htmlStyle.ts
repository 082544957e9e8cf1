/**
 * The look that all printed documents share. A family of documents changes `--ink` and `--wash`.
 * The margins are the page's, so that every page has them; the empty margin boxes keep a browser
 * from printing its address there. Printers drop backgrounds unless told not to.
 */
export const PAPER = `
@page { size: A4; margin: 13mm 13mm 15mm; @top-center { content: '' } @bottom-center { content: '' } }
:root { --ink: #A3155C; --wash: #F4E3EB; --tint: #F6F3F4; --rule: #E4DFE1; --grey: #5C6470 }
body { margin: 0; font: 12px/1.4 system-ui, sans-serif; color: #1A1A1A; overflow-wrap: break-word; print-color-adjust: exact; -webkit-print-color-adjust: exact }
p { margin: 0 }
header { margin-bottom: 16px; padding-bottom: 12px; border-bottom: 3px solid var(--ink) }
header p { color: var(--grey) }
h1 { margin: 0 0 2px; font-size: 22px; line-height: 1.25; color: var(--ink) }
h2 { margin: 22px 0 8px; font-size: 14px; color: var(--ink); break-after: avoid }
.box { padding: 10px 14px; border-radius: 6px; background: var(--tint); break-inside: avoid }
.facts { display: grid; grid-template-columns: repeat(3, minmax(0, 1fr)); gap: 5px 16px; margin-bottom: 16px }
.facts b { color: var(--ink) }
table { width: 100%; border-collapse: collapse }
tr { break-inside: avoid }
th, td { padding: 6px 8px; text-align: left }
th { font-size: 11px; color: #fff; background: var(--ink); vertical-align: bottom }
td { border-bottom: 1px solid var(--rule); vertical-align: baseline }
.middle { text-align: center }
.number { text-align: right; white-space: nowrap; font-variant-numeric: tabular-nums }
.band { break-after: avoid }
.band td { border: 0; font-weight: bold; color: var(--ink); background: var(--wash) }
.totals { break-inside: avoid }
.total td { padding-block: 5px; border: 0; font-weight: 600; background: var(--tint) }
.grand td { padding-block: 8px; font-size: 14px; font-weight: 800; color: #fff; background: var(--ink) }
.under td { padding: 0; border: 0 }
.muted { color: var(--grey) }
.note { margin-top: 10px; font-size: 11px; color: var(--grey); break-before: avoid; break-inside: avoid }
.signatures { display: flex; justify-content: space-between; padding-top: 60px; break-inside: avoid; break-before: avoid }
.signatures > div { width: 40%; padding-top: 6px; border-top: 1px solid var(--grey); text-align: center }
footer { margin-top: 20px; padding-top: 8px; border-top: 1px solid var(--rule); font-size: 10px; text-align: center; color: var(--grey); break-before: avoid }
`;
