// Gradle runs this before a release build: it refuses settings that would make a useless app.
import { existsSync } from 'node:fs';

const {
  SUPABASE_URL = '',
  PIN_PREFIX = '',
  ANDROID_KEYSTORE = '',
  ANDROID_KEYSTORE_PASSWORD,
} = process.env;

function refuse(sentence) {
  console.error(sentence);
  process.exit(1);
}

if (/^\s*http:/i.test(SUPABASE_URL)) {
  refuse('SUPABASE_URL must begin with https://, as Android lets a release build reach no other.');
}
// The backend takes no password under twelve characters, and these six are half of each.
if (SUPABASE_URL && PIN_PREFIX.length < 6) {
  refuse('PIN_PREFIX needs six characters: without them nobody can sign in to the app.');
}
if (!existsSync(ANDROID_KEYSTORE) || !ANDROID_KEYSTORE_PASSWORD) {
  refuse(
    'A release needs your own key in ANDROID_KEYSTORE and ANDROID_KEYSTORE_PASSWORD: see README.md.',
  );
}
