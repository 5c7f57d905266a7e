// The fonts of the game. Their licences are shipped with the app.

import regularFile from '@expo-google-fonts/barlow/500Medium/Barlow_500Medium.ttf';
import italicFile from '@expo-google-fonts/barlow/500Medium_Italic/Barlow_500Medium_Italic.ttf';
import boldFile from '@expo-google-fonts/barlow/700Bold/Barlow_700Bold.ttf';
import boldItalicFile from '@expo-google-fonts/barlow/700Bold_Italic/Barlow_700Bold_Italic.ttf';
import barlow from '@expo-google-fonts/barlow-semi-condensed/600SemiBold/BarlowSemiCondensed_600SemiBold.ttf';
import chakra from '@expo-google-fonts/chakra-petch/700Bold/ChakraPetch_700Bold.ttf';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';
import { capitals } from './capitals';

export interface FontFile {
  name: string;
  /** A TrueType file. */
  file: Uint8Array;
}
export const FONTS = {
  title: { name: 'Lilita One', file: capitals(lilita) },
  body: { name: 'Barlow Semi Condensed', file: barlow },
  digits: { name: 'Chakra Petch', file: chakra },
} satisfies Record<string, FontFile>;

/**
 * Fonts for text fields that use none of `FONTS`, such as those that code creates. These fields name a font of the
 * device. For each of these names they get Barlow, the wider version of the body font.
 */
export const DEVICE_FONTS: readonly (FontFile & { style: string })[] = [
  { name: 'Segoe UI Regular', style: 'regular', file: regularFile },
  { name: 'Segoe UI Bold', style: 'bold', file: boldFile },
  { name: 'Segoe UI Italic', style: 'italic', file: italicFile },
  { name: 'Segoe UI Bold Italic', style: 'boldItalic', file: boldItalicFile },
  { name: 'Myriad Pro', style: 'regular', file: regularFile },
];
