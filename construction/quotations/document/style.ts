/*
 * Holds the quotation's own style rules, which quotationToHtml passes to htmlPage. Theme colours
 * are filled in once, when the module loads.
 */
import { colors, inks } from '#/ui/theme';

/**
 * The variables --ink, --grey and --rule are only used here, so the surrounding page has to define
 * them. Much of the rest serves page breaks: headings stay with what follows them, list items are
 * not split, and a work's box that runs over two pages gets its border and padding on both pieces.
 */
export const STYLE = `
header { display: flex; justify-content: space-between; gap: 24px }
.firm { max-width: 60% }
.firm .tagline { margin-bottom: 6px; font-weight: 600; color: ${colors.secondary} }
.issue { text-align: right; white-space: nowrap }
.issue .kind { margin-bottom: 2px; font-size: 22px; font-weight: 800; line-height: 1.25; letter-spacing: 1px; color: var(--ink) }
.issue b { font-size: 14px; color: ${colors.text} }
.cards { display: flex; gap: 14px; margin-bottom: 16px }
.cards > div { flex: 1; min-width: 0 }
.cards h3 { margin: 0 0 4px; font-size: 10px; letter-spacing: 1px; text-transform: uppercase; color: var(--grey) }
.cards b { font-size: 14px }
.payment { line-height: 1.7 }
.scope { margin-bottom: 16px }
.lead { margin-bottom: 10px; break-after: avoid }
.work { margin-bottom: 10px; padding: 10px 14px; border: 1px solid var(--rule); border-radius: 6px; font-size: 11px; -webkit-box-decoration-break: clone; box-decoration-break: clone }
.work h3 { margin: 0; font-size: 13px; color: var(--ink); break-after: avoid }
.work ul { break-inside: avoid }
.work h4 { margin: 7px 0 2px; font-size: 10.5px; color: ${colors.secondary}; break-after: avoid }
.tolerance { color: ${inks.success} }
ul, ol { margin: 0; padding-left: 20px }
li { break-inside: avoid }
ol li { margin-bottom: 3px }
.signatures > div { width: 45% }
`;
