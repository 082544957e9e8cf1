import { cleanup } from '@testing-library/react';
import { afterEach, vi } from 'vitest';
import '#/i18n';

vi.mock('expo-font', () => ({ useFonts: () => [true, null] }));

afterEach(() => {
  cleanup();
  localStorage.clear();
});
