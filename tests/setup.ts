/*
 * After each test it unmounts what was rendered and empties localStorage.
 */
import { cleanup } from '@testing-library/react';
import { afterEach } from 'vitest';
import '#/i18n';

afterEach(() => {
  cleanup();
  localStorage.clear();
});
