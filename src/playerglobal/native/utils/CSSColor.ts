/*
 * Turns CSS colour text into integers and integers into CSS text. Keywords take the longest path:
 * the browser resolves them on a shared element, and the computed text is then parsed like any
 * other "rgb(…)". Text that can't be read gives 0, which is also the number for black. The methods
 * refer to the class by name, not by `this`, so they can be passed as callbacks.
 */
import { define, type uint } from '../../../kernel/asc';
import type { ColorTransform } from '../../geom/ColorTransform';

/** Converts between CSS colours and packed numbers: 0xRRGGBB or 0xAARRGGBB. */
export class CSSColor {
  /**
   * The bracket must follow "rgb", so "rgba(…)" doesn't match. Without the g flag, no search
   * position is kept between calls.
   */
  static readonly REGEXP_RGB = /rgb\s*\(\s*(\d{1,3})\s*,\s*(\d{1,3})\s*,\s*(\d{1,3})\s*\)/;
  /**
   * Created by the first call of `keywordToHex` and then left in the document for later calls.
   */
  static sDiv: HTMLElement | null = null;

  /**
   * Names of CSS system colours. They are text for `keywordToHex`; the browser decides on the
   * actual colours.
   */
  static readonly ActiveBorder = 'ActiveBorder';
  static readonly ActiveCaption = 'ActiveCaption';
  static readonly AppWorkspace = 'AppWorkspace';
  static readonly Background = 'Background';
  static readonly ButtonFace = 'ButtonFace';
  static readonly ButtonHighlight = 'ButtonHighlight';
  static readonly ButtonShadow = 'ButtonShadow';
  static readonly ButtonText = 'ButtonText';
  static readonly CaptionText = 'CaptionText';
  static readonly GrayText = 'GrayText';
  static readonly Highlight = 'Highlight';
  static readonly HighlightText = 'HighlightText';
  static readonly InactiveBorder = 'InactiveBorder';
  static readonly InactiveCaption = 'InactiveCaption';
  static readonly InactiveCaptionText = 'InactiveCaptionText';
  static readonly InfoBackground = 'InfoBackground';
  static readonly InfoText = 'InfoText';
  static readonly Menu = 'Menu';
  static readonly MenuText = 'MenuText';
  static readonly Scrollbar = 'Scrollbar';
  static readonly ThreeDDarkShadow = 'ThreeDDarkShadow';
  static readonly ThreeDFace = 'ThreeDFace';
  static readonly ThreeDHighlight = 'ThreeDHighlight';
  static readonly ThreeDLightShadow = 'ThreeDLightShadow';
  static readonly ThreeDShadow = 'ThreeDShadow';
  static readonly Window = 'Window';
  static readonly WindowFrame = 'WindowFrame';
  static readonly WindowText = 'WindowText';

  /** Converts any opaque colour that the browser understands, including colour names. Returns 0 for other text. */
  static keywordToHex(keyword: string): uint {
    CSSColor.sDiv ??= document.body.appendChild(document.createElement('div'));
    const { style } = CSSColor.sDiv;
    style.backgroundColor = ''; // otherwise an unknown keyword would keep the previous colour
    style.backgroundColor = keyword;
    // "orange" is computed as "rgb(255, 165, 0)", which gives 0xffa500.
    return CSSColor.stringToHex(getComputedStyle(CSSColor.sDiv).backgroundColor);
  }
  /** Reads the first "rgb(…)" in the text. Returns 0 if there is none. */
  static stringToHex(text: string): uint {
    const [, red, green, blue] = CSSColor.REGEXP_RGB.exec(text) ?? [];
    // Without a match the parts are NaN, which the bit operators turn into 0.
    return (Number(red) << 16) | (Number(green) << 8) | Number(blue);
  }
  /** Reads hexadecimal digits, with or without "#" or "0x". */
  static numberStringToHex(text: string): uint {
    const digits = text.replace('#', '');
    // Keeps the lowest 32 bits, unsigned: "123456789" gives 0x23456789. Invalid digits give NaN
    // and so 0.
    return Number(digits.includes('0x') ? digits : `0x${digits}`) >>> 0;
  }
  /**
   * Ignores the bits above 0xRRGGBB; the opacity comes from `alpha`, in the range 0 to 1.
   */
  static hexToString(color: uint, alpha = 1, transform: ColorTransform | null = null): string {
    let red = (color >> 16) & 255;
    let green = (color >> 8) & 255;
    let blue = color & 255;
    let opacity = alpha;
    if (transform) {
      // Multiplies before adding the offset and drops the fraction: 255 * 0.5 + 0 gives 127.
      red = Math.trunc(red * transform.redMultiplier + transform.redOffset);
      green = Math.trunc(green * transform.greenMultiplier + transform.greenOffset);
      blue = Math.trunc(blue * transform.blueMultiplier + transform.blueOffset);
      opacity = alpha * transform.alphaMultiplier + transform.alphaOffset;
    }
    return opacity === 1 ? `rgb(${red},${green},${blue})` : `rgba(${red},${green},${blue},${opacity})`;
  }
  static hexToStringSimple(argb: uint): string {
    // The unsigned shift keeps an alpha of 0x80 or more positive: 0x80 gives 128 / 255, about
    // 0.502.
    return `rgba(${(argb >> 16) & 255},${(argb >> 8) & 255},${argb & 255},${(argb >>> 24) / 255})`;
  }
  static {
    define(this, 'flash.__native.utils::CSSColor', { plain: true });
  }
}
