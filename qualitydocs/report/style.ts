/** On top of the style that all printed documents share. */
export const REPORT_STYLE = `
:root { --ink: #0D0D63; --wash: #E8E8FF; --tint: #F5F5FF; --rule: #DDDDE8 }
body { font-size: 11px; overflow-wrap: anywhere }
.brand { margin-bottom: 4px; font-size: 16px; font-weight: 900; color: var(--ink) }
.accent { color: #DE076E }
h1 .accent, h2 .accent { font-size: 12px; white-space: nowrap }
.tag { margin-left: 6px; font-size: 11px; font-weight: normal; white-space: nowrap; color: var(--grey) }
table { table-layout: fixed }
th, td { padding-block: 4px }
bdi { white-space: pre-line }
td > bdi { display: block }
time { white-space: nowrap }
.good { font-weight: bold; color: #1A7F41 }
.bad { font-weight: bold; color: #c00 }
.photos { display: flex; flex-wrap: wrap; gap: 3px; margin-top: 3px }
.photos img { width: 60px; height: 60px; border: 1px solid var(--rule); border-radius: 3px; object-fit: cover }
.note { color: #333 }
.signers { display: grid; grid-template-columns: repeat(3, 1fr); gap: 8px; margin-top: 10px; break-inside: avoid; break-before: avoid }
.signer { padding: 8px 10px; border: 1px solid var(--rule); border-radius: 6px; font-size: 10px }
.signer .accent { font-weight: bold; text-transform: uppercase }
.signer p { padding: 2px 0; border-bottom: 1px solid #eee }
.signer svg, .by-hand { display: block; width: 100%; height: 46px }
.signer path { fill: none; stroke: var(--ink); stroke-width: 2; stroke-linecap: round; stroke-linejoin: round }
.by-hand { border-bottom: 1px solid #ccc }
`;
