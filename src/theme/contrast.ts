/** For colours that come as data, written "#rgb" or "#rrggbb": text in them or on them stays readable in the sun. */

const READABLE = 4.5;
const PAGE = '#eceff3';

export function contrast(one: string, other: string): number {
  const [dark, light] = [luminance(one), luminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

/** The colour of text on that fill. */
export function textOn(fill: string): string {
  return contrast(fill, '#fff') >= READABLE ? '#fff' : '#000';
}

/** The same hue, as dark as it must be for text on a page, or for a fill below white text. */
export function darkened(colour: string): string {
  const channels = channelsOf(colour);
  let shade = colour;
  for (let share = 0.98; contrast(shade, PAGE) < READABLE; share -= 0.02)
    shade = `#${channels.map((channel) => hex(channel * share)).join('')}`;
  return shade;
}

function luminance(colour: string): number {
  const [red, green, blue] = channelsOf(colour)
    .map((channel) => channel / 255)
    .map((share) => (share <= 0.04045 ? share / 12.92 : ((share + 0.055) / 1.055) ** 2.4));
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

function channelsOf(colour: string): number[] {
  const digits = colour.length === 4 ? colour.replace(/\w/g, '$&$&') : colour;
  return [1, 3, 5].map((start) => parseInt(digits.slice(start, start + 2), 16));
}

const hex = (channel: number) => Math.round(channel).toString(16).padStart(2, '0');
