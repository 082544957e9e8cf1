// A browser fetches each screen by itself. What every start shows comes with the start, and only a
// root layout that is already there can put the tabs below the screen of a link.
import './routes/_layout';
import './routes/(tabs)/_layout';
import './routes/(tabs)/index';
// The sign-in shares these with other screens: it would have to fetch all that screens share.
import './accounts/inputs';
import './accounts/LanguagePicker';
import 'expo-router/entry';
