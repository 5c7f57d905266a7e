// The three fonts of the game. Their licences travel with the app.
import barlow from '@expo-google-fonts/barlow-semi-condensed/600SemiBold/BarlowSemiCondensed_600SemiBold.ttf';
import chakra from '@expo-google-fonts/chakra-petch/700Bold/ChakraPetch_700Bold.ttf';
import lilita from '@expo-google-fonts/lilita-one/400Regular/LilitaOne_400Regular.ttf';

export interface FontFile {
  name: string;
  /** TrueType. */
  file: Uint8Array;
}
export const FONTS = {
  title: { name: 'Lilita One', file: lilita },
  body: { name: 'Barlow Semi Condensed', file: barlow },
  digits: { name: 'Chakra Petch', file: chakra },
} satisfies Record<string, FontFile>;
