import { MaterialSymbols_400Regular } from '@expo-google-fonts/material-symbols/400Regular';
import { Poppins_300Light } from '@expo-google-fonts/poppins/300Light';
import { Poppins_400Regular } from '@expo-google-fonts/poppins/400Regular';
import { Poppins_500Medium } from '@expo-google-fonts/poppins/500Medium';
import { Poppins_600SemiBold } from '@expo-google-fonts/poppins/600SemiBold';
import { Poppins_700Bold } from '@expo-google-fonts/poppins/700Bold';
import { isLoaded, useFonts } from 'expo-font';

/** Without the icon font a symbol's name would show as a word. */
export const hasIcons = () => isLoaded('MaterialSymbols_400Regular');

/** Loads the app's fonts: whether they are there, and why not. */
export const useAppFonts = () =>
  useFonts({
    MaterialSymbols_400Regular,
    Poppins_300Light,
    Poppins_400Regular,
    Poppins_500Medium,
    Poppins_600SemiBold,
    Poppins_700Bold,
  });
