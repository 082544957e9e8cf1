/*
 * Drives the calculators the way a user would and compares the complete result card with one
 * expected line of text. A case is a component plus a string of steps, which take carries out one
 * after another before card reads the rows back from the screen. Comparing the whole card means
 * that a missing, extra or reordered row fails as surely as a wrong number. The card is found
 * through its heading, so a calculator must show exactly one heading, placed directly beside its
 * rows.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import type { ComponentType } from 'react';
import { expect, test, vi } from 'vitest';
import { Brick } from './Brick';
import { Concrete } from './Concrete';
import { Earthwork } from './Earthwork';
import { Electrical } from './Electrical';
import { Flooring } from './Flooring';
import { Painting } from './Painting';
import { Plaster } from './Plaster';
import { Plumbing } from './Plumbing';
import { Railing } from './Railing';

// The user's own calculators need a router and a session.
vi.mock('#/calc/custom/CustomSection', () => ({ CustomSection: () => null }));

/** "Label=text" types, anything else taps a chip. */
function take(step: string) {
  // A step such as "Volume=" yields an empty string, not undefined, so it clears the field instead
  // of looking for a button. A label in a step must not contain "=" or "; ", as the steps are cut
  // at those.
  const [name = '', value] = step.split('=');
  if (value === undefined) fireEvent.click(screen.getByRole('button', { name }));
  else fireEvent.change(screen.getByLabelText(name), { target: { value } });
}

/** The result card as "title | label value | label value". */
const card = () =>
  [...(screen.getByRole('heading').parentElement?.children ?? [])]
    .map((row) => [...row.childNodes].map((part) => part.textContent).join(' '))
    .join(' | ');

// The sums can be followed by hand. In the first wall 5 × 3 × 0.19 gives 2.85 m³, and 1,425 bricks
// at 8,000 per thousand cost 11,400. Cement costs 1,438 although 3.59 × 400 is 1,436, because the
// cost uses the unrounded quantity. Other cases pin down what an empty field means: a concrete
// volume of 1 m³, a tipper of 6 m³, shoring on 2 faces. Several switch options midway to check
// which typed values survive and which costs drop out.
test.each<[string, ComponentType, string, string]>([
  [
    'a wall with three rates',
    Brick,
    'Wall length=5; Wall height=3; Brick rate=8000; Cement rate=400; Sand rate=1500',
    'Brickwork Estimate | Wall thickness 190 mm | Wall volume 2.85 m³ | Bricks 1,425 nos | Mortar (dry) 0.874 m³ | Cement 3.59 bags | Sand 0.749 m³ | Brick cost ₹ 11,400 | Cement cost ₹ 1,438 | Sand cost ₹ 1,123 | Total cost ₹ 13,961',
  ],
  [
    'a honeycomb wall with one rate',
    Brick,
    'Wall length=5; Wall height=3; Honeycomb (half); Brick rate=8000',
    'Brickwork Estimate | Wall thickness 90 mm | Wall volume 1.35 m³ | Bricks 405 nos | Mortar (dry) 0.248 m³ | Cement 1.02 bags | Sand 0.213 m³ | Brick cost ₹ 3,240 | Total cost ₹ 3,240',
  ],
  [
    'a mix of one’s own, for one m³ where no volume is typed',
    Concrete,
    'Rate (per m³)=9; Mix Design; Custom ratio; Cement part=0; Volume=',
    'Mix Design (per volume) — 1:1.5:3 | Concrete volume 1 m³ | Dry volume 1.54 m³ | Cement 8.06 bags | Cement weight 403.2 kg | Sand 0.42 m³ (14.83 cft) | Aggregate 0.84 m³ (29.66 cft) | Water 201.6 litre',
  ],
  [
    'a pit around a structure',
    Earthwork,
    'Length=5; Width=2; Depth=1; Foundation / structure volume (optional)=4; Tipper capacity=; Rate (per m³)=250',
    'Earthwork Estimate | Net excavation 10 m³ | In cubic feet 353.15 ft³ | In brass (100 cft) 3.531 brass | Bulked / loose (×1.25) 12.5 m³ | Backfill (around structure) 6 m³ | Surplus to dispose (loose) 5 m³ | Tipper loads (@ 6 m³) 1 trips | Estimated cost ₹ 2,500',
  ],
  [
    'a fill of half an area, which counts as one',
    Earthwork,
    'Filling; Length=5; Width=2; Fill depth=1; No. of areas=0.5; Sand / Gravel; Rate (per m³)=100',
    'Filling Estimate | Compacted fill 10 m³ | In cubic feet 353.15 ft³ | In brass (100 cft) 3.531 brass | Loose to procure (×1.15) 11.5 m³ | Tipper loads (@ 6 m³) 2 trips | Estimated cost ₹ 1,000',
  ],
  [
    'shoring, on both faces where none is typed',
    Earthwork,
    'Shoring; Trench length=10; Depth=2; No. of faces (sides)=; Rate (per m²)=50',
    'Shoring Estimate | Shoring area 40 m² | In square feet 430.56 ft² | Estimated cost ₹ 2,000',
  ],
  [
    'pebble dash, kept over a look at the tiles',
    Plaster,
    'Plaster area=10; Pebble dash; Cement rate=400; Pebble / grit rate=1000; Tiles; Plaster',
    'Plaster Estimate | Wet volume 0.12 m³ | Dry volume 0.152 m³ | Cement 0.63 bags | Sand 0.131 m³ | Pebble / grit 0.12 m³ | Estimated cost ₹ 371',
  ],
  [
    'epoxy, paid with its wastage and without the bed that was taken away',
    Flooring,
    'Length=5; Width=2; Epoxy; Flooring rate=100; Cement mortar; Cement rate=400; None',
    'Flooring Estimate | Area 10 m² | Area (+5% wastage) 10.5 m² | Epoxy required 31.5 kg | Flooring cost ₹ 1,050 | Total cost ₹ 1,050',
  ],
  [
    'primer on steel',
    Painting,
    'Length=4; Height=3; Paint rate=220; Primer; Steel',
    'Painting Estimate | Area 12 m² | Coverage / coat 11 m²/L | Paint required 1.09 L | Estimated cost ₹ 240',
  ],
  [
    'a steel railing, paid by the metre',
    Railing,
    'Railing length=10; Railing height=2; Rate=1,500; SS (stainless)',
    'Railing Estimate | Running length 10 m (32.8 ft) | Steel weight 80 kg | Estimated cost ₹ 15,000',
  ],
  [
    'a glass railing, paid by its area',
    Railing,
    'Railing length=10; Railing height=2; Rate=1,500; Glass',
    'Railing Estimate | Running length 10 m (32.8 ft) | Glass area 20 m² (215.3 ft²) | Estimated cost ₹ 30,000',
  ],
  [
    'the pipes of a kitchen',
    Plumbing,
    'Kitchen=1; Pipe rate (avg)=100; Fitting rate=30',
    'Pipe Schedule | CPVC 15 mm (½″) supply 3 m | PVC 50 mm (2″) waste 3 m | Total pipe 6 m | Fittings (approx) 6 nos | Estimated cost ₹ 780',
  ],
  [
    'an air conditioner and a geyser',
    Electrical,
    'AC points=1; Geyser points=1; Wire rate (avg)=50; Point rate (accessories)=300',
    'Electrical Estimate | Total points 2 nos | Wire 4 mm² 22 m | Total wire 22 m | Circuits (light+power+dedicated) 0 + 0 + 2 = 2 | MCBs (incl. main) 3 nos | Connected load 4 kW | Demand load (×0.7) 2.8 kW | Estimated cost ₹ 1,700',
  ],
])('%s', (_what, Calculator, steps, result) => {
  // The order of the steps matters, because a chip may bring up the field that the next step types
  // into. Each step searches the screen afresh, so it finds inputs that were not there at the
  // first render. The card is read once, after the last step.
  render(<Calculator />);
  steps.split('; ').forEach(take);
  expect(card()).toBe(result);
});
