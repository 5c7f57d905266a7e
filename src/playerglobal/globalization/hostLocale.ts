// Reads the script and the first day of the week of a locale. Old web views don't provide them; then the script is
// Latin, and weeks start on Monday.

interface HostLocale {
  maximize(): { readonly script?: string };
  readonly weekInfo?: { readonly firstDay: number };
  getWeekInfo?(): { readonly firstDay: number };
}
function hostLocale(name: string): HostLocale | null {
  const Locale = Reflect.get(Intl, 'Locale') as (new (name: string) => HostLocale) | undefined;
  return Locale ? new Locale(name) : null;
}
const RIGHT_TO_LEFT = /^(Adlm|Arab|Aran|Hebr|Mand|Nkoo|Rohg|Samr|Syrc|Thaa)$/;

export const scriptOf = (name: string): string => hostLocale(name)?.maximize().script ?? 'Latn';
export const isRightToLeft = (name: string): boolean => RIGHT_TO_LEFT.test(scriptOf(name));
/** Returns the first day of the week: 0 is Sunday. */
export function firstWeekdayOf(name: string): number {
  const locale = hostLocale(name);
  const { firstDay } = locale?.getWeekInfo?.() ?? locale?.weekInfo ?? { firstDay: 1 };
  return firstDay % 7;
}

/** Matches a region of two letters or three digits, after the language and an optional script. */
const REGION = /^[^-]*(?:-[a-z]{4})?-([a-z]{2}|\d{3})(?![^-])/i;
export const languageOf = (name: string): string => name.split('-', 1)[0]!;
export const regionOf = (name: string): string => REGION.exec(name)?.[1] ?? '';
