// A browser fetches each screen by itself. What every start shows comes with the start, and only a
// root layout that is already there can put the tabs below the screen of a link.
import './routes/_layout';
import './routes/(tabs)/_layout';
import './routes/(tabs)/index';
import 'expo-router/entry';
