// Creates elements from the bundled files in this folder. Importing a file gives its text.

export function markup(text: string): HTMLElement {
  const element = document.createElement('div');
  element.innerHTML = text;
  return element;
}
export const svg = (text: string): SVGSVGElement => markup(text).querySelector('svg')!;
