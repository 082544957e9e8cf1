/** On top of the style that all printed documents share. */
export const REPORT_STYLE = `
body { font: 11px/1.4 Arial, sans-serif; color: #000; overflow-wrap: anywhere }
.brand { font-size: 16px; font-weight: 900; color: #0D0D63 }
.accent { color: #DE076E }
h1 { margin: 6px 0 8px; font-size: 15px; color: #0D0D63 }
h1 .accent { font-size: 11px }
h2 { margin: 14px 0 6px; padding-top: 8px; border-top: 1px solid #ddd; font-size: 12px; color: #0D0D63 }
.tag { font-size: 10px; font-weight: normal; color: #666 }
.meta, .signers { display: grid; grid-template-columns: repeat(3, 1fr); gap: 4px 12px }
.meta { padding: 8px 10px; border: 1px solid #ddd; border-radius: 6px; background: #f5f5ff; font-size: 10px }
.meta b { color: #0D0D63 }
table { table-layout: fixed }
th, td { padding: 4px 5px; border: 1px solid #ccc }
th { background: #0D0D63; font-size: 9px }
td { font-size: 10px; vertical-align: top }
bdi { white-space: pre-line }
td > bdi { display: block }
.mid { text-align: center }
time { white-space: nowrap }
.good { font-weight: bold; color: #1A7F41 }
.bad { font-weight: bold; color: #c00 }
.muted, .na { font-size: 10px; color: #888 }
.photos { display: flex; flex-wrap: wrap; gap: 3px; margin-top: 3px }
.photos img { width: 60px; height: 60px; border: 1px solid #ccc; border-radius: 3px; object-fit: cover }
.note { margin: 6px 0; font-size: 10px; color: #333 }
.signers { gap: 8px; margin-top: 8px; break-inside: avoid; break-before: avoid }
.signer { padding: 6px 8px; border: 1px solid #ddd; border-radius: 6px; font-size: 9px }
.signer .accent { font-weight: bold; text-transform: uppercase }
.signer p { margin: 0; padding: 2px 0; border-bottom: 1px solid #eee }
.signer svg { display: block; width: 100%; height: 44px }
.signer path { fill: none; stroke: #0D0D63; stroke-width: 2; stroke-linecap: round; stroke-linejoin: round }
.by-hand { height: 38px; border-bottom: 1px solid #ccc }
footer { margin-top: 16px; font-size: 9px; color: #777; break-before: avoid }
`;
