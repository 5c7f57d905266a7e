/**
 * Declares just the call and the options that `subset` uses.
 */
declare module 'subset-font' {
  interface Options {
    targetFormat: 'truetype';
    keepFeatures?: string[];
    noHinting?: boolean;
    noLayoutClosure?: boolean;
  }
  export default function subsetFont(font: Buffer, letters: string, options: Options): Promise<Buffer>;
}
