import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';
import app from './package.json' with { type: 'json' };
import './tests/zone.ts';

const root = fileURLToPath(new URL('.', import.meta.url));
const stub = `${root}tests/native-stub.js`;
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.json'];
const alias = [{ find: /^#\//, replacement: root }];
// Not for a browser: each is imported only by a file that has a `.web` twin (or is the runner itself).
const phoneOnly = /^(expo|react-native|@expo-google-fonts\/.*|@expo\/metro-runtime)$/;
const backend = ['backend/**/*.test.ts', 'supabase/**/*.test.ts'];

export default defineConfig({
  test: {
    projects: [
      {
        // Logic and screens: these render through react-native-web in a fake DOM.
        define: { __DEV__: 'true', 'process.env.EXPO_OS': '"web"' },
        resolve: {
          alias: [
            ...alias,
            { find: /^react-native$/, replacement: 'react-native-web' },
            { find: /^react-native\/.*/, replacement: stub },
            { find: /^.*\.(png|ttf)$/, replacement: stub },
          ],
          extensions,
        },
        test: {
          name: 'app',
          environment: 'happy-dom',
          // Each file has its own modules: shared, a file's result depended on those before it.
          testTimeout: 30_000,
          pool: 'threads',
          restoreMocks: true,
          unstubGlobals: true,
          include: ['**/*.test.{ts,tsx}'],
          exclude: ['node_modules/**', 'tests/phone/**', ...backend],
          env: { APP_MANIFEST: JSON.stringify({ extra: { googleDriveClientId: 'stand-in' } }) },
          setupFiles: ['tests/setup.ts'],
          deps: {
            optimizer: {
              // React Native packages are bundled once, as Metro would.
              client: {
                enabled: true,
                include: [
                  ...Object.keys(app.dependencies).filter((name) => !phoneOnly.test(name)),
                  '@testing-library/react',
                  '@testing-library/user-event',
                  'expo-router/react-navigation',
                  'react-dom/client',
                  'react/jsx-dev-runtime',
                  'react/jsx-runtime',
                ],
                rolldownOptions: { resolve: { extensions }, shimMissingExports: true },
              },
            },
          },
        },
      },
      {
        // The real client against the embedded backend: one worker, so that all files share it.
        resolve: { alias },
        test: {
          name: 'backend',
          environment: 'node',
          isolate: false,
          fileParallelism: false,
          sequence: { groupOrder: 1 },
          include: backend,
          testTimeout: 90_000, // some tests start a backend with all its migrations
          hookTimeout: 90_000,
        },
      },
    ],
  },
});
