/*
 * Pins how an answer is cut: bold pieces stand at odd places, so a heading at the very start
 * leaves an empty first piece.
 */
import { expect, test } from 'vitest';
import { plainAndBold } from './marks';

test.each([
  ['*   **Bricks:** 3000\n  * sand', ['• ', 'Bricks:', ' 3000\n  • sand']],
  ['## **Wall**\n**6** m³ or **7** m³', ['', 'Wall', '\n', '6', ' m³ or ', '7', ' m³']],
  ['2 * 3 * 4, 2 ** 3 ** 2, 2**3 + 3**2', ['2 * 3 * 4, 2 ** 3 ** 2, 2**3 + 3**2']],
])('the marks of %j are read', (answer, pieces) => expect(plainAndBold(answer)).toEqual(pieces));
