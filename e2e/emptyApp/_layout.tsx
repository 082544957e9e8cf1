// The toolkit with nothing in it, which shell/bench.ts measures the app's start against.
export { Stack as default } from 'expo-router';
