/*
 * Builds the map page as one HTML string, with library, styles and scripts written into it, so
 * that only tiles and searches need the network. The order in the page matters: `start` and `zoom`
 * come before the map script that reads them, and the page's own styles follow the library's to
 * win over equal selectors. The map and search parts share one script and call each other: a tap
 * on the map ends the search, and a chosen result calls `setView`. `PIN` must stay above `MAP`,
 * which takes it in when the module loads.
 */
import { GEOCODER, type Point } from '#/platform/point';
import { colors } from '#/ui/theme';

/**
 * The braces are for Leaflet to fill in for each tile; they are no template parts of this string.
 */
const TILES = 'https://{s}.tile.openstreetmap.org/{z}/{x}/{y}.png';

/**
 * Used for a place that is known: the picker's `initial`, a position fix or a chosen search
 * result.
 */
export const STREET_ZOOM = 16;

/** The map library as text, so that the page needs no network for it. */
export const loadMapLibrary = async () => (await import('./leaflet.json')).default;

/**
 * A map with a pin and a search. It posts each new place of the pin as JSON, and moves the pin on
 * `setView(lat, lng)`.
 */
export const mapPage = (
  library: { script: string; style: string },
  start: Point,
  zoom: number,
) => `<!DOCTYPE html>
<html lang="en">
<head>
  <meta charset="utf-8">
  <meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
  <style>${library.style}${STYLE}</style>
</head>
<body>
  <div id="map"></div>
  <div id="search">
    <div id="bar">
      <span aria-hidden="true">🔍</span>
      <input id="field" placeholder="Search city, area, landmark…" autocomplete="off" autocorrect="off" autocapitalize="none">
      <button id="clear" aria-label="Clear search" hidden>×</button>
    </div>
    <div id="results" aria-live="polite" hidden></div>
  </div>
  <div id="hint">Tap the map or drag the pin</div>
  <script>${library.script}</script>
  <script>
    const start = L.latLng(${start.lat}, ${start.lng});
    const zoom = ${zoom};
    ${MAP}
    ${SEARCH}
  </script>
</body>
</html>`;

/**
 * Stands between single quotes in the map script, so it may hold neither a single quote nor a line
 * break. Its 44 by 44 box matches `iconSize`, and the tip at the bottom middle matches the anchor
 * [22, 44].
 */
const PIN = `<svg viewBox="0 0 44 44"><path d="M22 43C12 30 8 24 8 16a14 14 0 0 1 28 0c0 8-4 14-14 27z" fill="${colors.primary}" stroke="white" stroke-width="2"/><circle cx="22" cy="16" r="5" fill="white"/></svg>`;

/**
 * Moving the pin by `setLatLng` fires no `dragend`, so the tap handler and `setView` call `report`
 * themselves. The last line reports the starting place as well. A pin on a repeated world is
 * brought back before it is posted: longitude 190 becomes -170, while values up to 180 go out
 * unchanged. Without `ReactNativeWebView` nothing is posted. `setView` has to stay a global
 * function, because the app calls it by name.
 */
const MAP = `
  const map = L.map('map').setView(start, zoom);
  map.attributionControl.setPrefix(false);
  L.tileLayer('${TILES}', { maxZoom: 19, attribution: '&copy; OpenStreetMap' }).addTo(map);
  const icon = L.divIcon({ html: '${PIN}', className: '', iconSize: [44, 44], iconAnchor: [22, 44] });
  const pin = L.marker(start, { icon, draggable: true, title: 'Pin' }).addTo(map);

  function report() {
    // The map repeats the world sideways, where longitudes go beyond 180.
    const at = pin.getLatLng();
    const { lat, lng } = Math.abs(at.lng) > 180 ? at.wrap() : at;
    if (window.ReactNativeWebView) ReactNativeWebView.postMessage(JSON.stringify({ lat, lng }));
  }
  function setView(lat, lng) {
    map.setView([lat, lng], ${STREET_ZOOM});
    pin.setLatLng([lat, lng]);
    report();
  }
  map.on('click', ({ latlng }) => {
    pin.setLatLng(latlng);
    report();
    endSearch();
  });
  pin.on('dragend', report);
  // The dialog may still be finding its size.
  setTimeout(() => map.invalidateSize(), 250);
  report();`;

/**
 * Typing waits 500 ms before it searches, and fewer than three characters end the search. `newest`
 * keeps late answers out: if "del" is search 1 and "delhi" search 2, the answer to 1 finds
 * `newest` at 2 and is dropped. `endSearch` raises it too, so no list opens after a tap on the
 * map. Setting `field.value` in code fires no input event: a chosen row starts no new search, and
 * the clear button must call `oninput` itself. Names go in as `textContent`, so markup in them
 * stays text.
 */
const SEARCH = `
  const [field, clear, results] = ['field', 'clear', 'results'].map((id) => document.getElementById(id));
  let waiting;
  let newest = 0;

  const element = (tag, textContent) => Object.assign(document.createElement(tag), { textContent });
  function show(rows) {
    results.textContent = '';
    results.append(...rows);
    results.hidden = rows.length === 0;
  }
  function endSearch() {
    clearTimeout(waiting);
    newest++;
    show([]);
  }

  function rowOf({ display_name, lat, lon }) {
    const [first, ...rest] = display_name.split(',');
    const title = first || display_name;
    const row = element('button', '');
    row.append(element('b', title), element('small', rest.join(',').trim()));
    row.onclick = () => {
      setView(parseFloat(lat), parseFloat(lon));
      field.value = title;
      field.blur();
      endSearch();
    };
    return row;
  }

  async function search(text) {
    const number = ++newest;
    show([element('p', 'Searching…')]);
    const rows = await fetch(
      '${GEOCODER}/search?format=jsonv2&addressdetails=1&limit=6&q=' + encodeURIComponent(text),
      { headers: { 'Accept-Language': 'en' } },
    )
      .then((answer) => (answer.ok ? answer.json() : Promise.reject()))
      .then((places) =>
        places && places.length ? places.map(rowOf) : [element('p', 'No matches. Try a nearby city or landmark.')],
      )
      .catch(() => [element('p', 'Search failed. Check your connection.')]);
    if (number === newest) show(rows);
  }

  field.oninput = () => {
    const text = field.value.trim();
    clear.hidden = !text;
    clearTimeout(waiting);
    if (text.length < 3) endSearch();
    else waiting = setTimeout(search, 500, text);
  };
  clear.onclick = () => {
    field.value = '';
    field.oninput();
    field.focus();
  };`;

/**
 * The library's top controls start at 62px to clear the search bar: 10 from the top, 46 high and a
 * gap of 6. Search lies above the hint, so its results can cover it, and the hint lets taps
 * through to the map. Give `#clear` and `#results` no `display` of their own, as that would
 * override their `hidden` attribute.
 */
const STYLE = `
  html, body, #map { height: 100%; margin: 0; }
  body { color: ${colors.text}; font: 15px system-ui, sans-serif; }
  #map { background: #e5e5e5; }
  .leaflet-top { top: 62px; }
  .leaflet-touch .leaflet-bar a { width: 44px; height: 44px; line-height: 44px; }
  #search { position: absolute; z-index: 1100; top: 10px; left: 10px; right: 10px; }
  #bar, #results { background: white; border-radius: 12px; box-shadow: 0 2px 8px #0004; }
  #bar { display: flex; align-items: center; gap: 8px; padding-left: 12px; }
  input, button { border: 0; background: none; color: inherit; font: inherit; }
  #field { flex: 1; min-width: 0; height: 46px; outline: 0; font-size: 16px; }
  #clear { width: 46px; height: 46px; font-size: 24px; }
  #results { max-height: 46vh; margin-top: 6px; overflow-y: auto; }
  #results > * { box-sizing: border-box; display: block; width: 100%; min-height: 44px; margin: 0; padding: 12px 14px; text-align: left; }
  #results > * + * { border-top: 1px solid ${colors.border}; }
  #results small { display: block; color: ${colors.textMuted}; overflow: hidden; text-overflow: ellipsis; white-space: nowrap; }
  #hint { position: absolute; z-index: 1000; bottom: 28px; left: 50%; transform: translateX(-50%); padding: 6px 14px; border-radius: 16px; background: #000b; color: white; font-size: 13px; white-space: nowrap; pointer-events: none; }`;
