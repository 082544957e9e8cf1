import { colors, inks } from '#/ui/theme';

export const STYLE = `
body { padding: 36px 40px; font-size: 12px; overflow-wrap: break-word }
p { margin: 0 }
h2 { margin: 22px 0 8px; padding-bottom: 4px; border-bottom: 1px solid ${colors.borderStrong}; font-size: 14px; color: ${colors.primary} }
header { display: flex; justify-content: space-between; gap: 24px; padding-bottom: 14px; border-bottom: 4px solid ${colors.primary}; color: #555 }
.firm { max-width: 60% }
.firm h1 { margin: 0 0 2px; line-height: 1.2 }
.tagline { margin-bottom: 6px; font-weight: 600; color: ${colors.secondary} }
.issue { text-align: right; white-space: nowrap }
.issue .kind { margin-bottom: 4px; font-size: 26px; font-weight: 800; line-height: 1.1; letter-spacing: 1px; color: ${colors.primary} }
.issue b { font-size: 14px; color: ${colors.text} }
.cards { display: flex; gap: 14px; margin: 16px 0 }
.cards > div { flex: 1; min-width: 0 }
.cards h3 { margin: 0 0 4px; font-size: 10px; letter-spacing: 1px; text-transform: uppercase; color: #666 }
.cards b { font-size: 14px }
.box { padding: 10px 14px; border-radius: 6px; background: ${colors.surfaceAlt} }
.payment { line-height: 1.7; break-inside: avoid }
.scope { margin-bottom: 16px }
td { padding: 7px 8px; vertical-align: top }
.middle { text-align: center }
.sums { break-inside: avoid; break-before: avoid }
.sums td { padding: 5px 8px; border: 0; font-weight: 600 }
.sums .grand td { padding: 9px 8px; font-size: 14px; font-weight: bold; color: #fff; background: ${colors.primary} }
.lead { margin-bottom: 10px; color: #555; break-after: avoid }
.work { margin-bottom: 10px; padding: 10px 14px; border: 1px solid ${colors.borderStrong}; border-radius: 6px; font-size: 11px; break-inside: avoid }
.work h3 { margin: 0; font-size: 13px; color: ${colors.primary} }
.work h4 { margin: 7px 0 2px; font-size: 10.5px; color: ${colors.secondary}; break-after: avoid }
.tolerance { color: ${inks.success} }
ul, ol { margin: 0; padding-left: 20px }
li { break-inside: avoid }
ol li { margin-bottom: 3px }
.closing { break-inside: avoid; break-before: avoid }
.signatures > div { flex: 0 0 45% }
footer { margin-top: 24px; padding-top: 8px; border-top: 1px solid ${colors.border}; font-size: 10px; text-align: center; color: #666 }
`;
