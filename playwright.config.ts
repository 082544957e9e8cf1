import { defineConfig } from '@playwright/test';
import { chromiumPath } from './e2e/chromium';
import { appUrl } from './e2e/stand';
import { ZONE } from './tests/zone';

export default defineConfig({
  testDir: 'e2e',
  outputDir: 'test-results/journeys',
  fullyParallel: true,
  retries: process.env.CI ? 1 : 0, // a busy machine may be slower than a journey waits; the report says so
  // On a busy machine the app alone takes some 7 s to start.
  timeout: 90_000,
  expect: { timeout: 15_000 },
  reporter: [['list'], ['json', { outputFile: 'test-results/journeys.json' }]],
  use: {
    baseURL: appUrl,
    launchOptions: { executablePath: chromiumPath() },
    locale: 'en-IN',
    timezoneId: ZONE,
    trace: 'retain-on-failure',
    viewport: { width: 390, height: 844 },
  },
  // The web build on its own embedded backend with fresh demo data.
  webServer: { command: 'tsx e2e/stand.ts', url: appUrl, stdout: 'pipe' },
});
