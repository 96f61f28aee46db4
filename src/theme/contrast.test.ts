/*
 * Holds the theme's text colours, and those computed for given data, to a contrast of at least
 * 4.5.
 */
import { readFileSync } from 'node:fs';
import { contrast, darkened, textOn } from './contrast';

const theme = readFileSync('src/theme/colors.css', 'utf8');
/**
 * Takes the first hex value declared under the name; a name that the stylesheet lacks throws here.
 */
const colour = (name: string) => theme.match(new RegExp(`--${name}: (#\\w+)`))![1];

it.each('primary highlight text text-soft text-faint green amber yellow red blue grey'.split(' '))(
  'the theme’s %s can be read on a page',
  (name) => expect(contrast(colour(name), colour('page'))).toBeGreaterThanOrEqual(4.5),
);

it.each(['#ff9903', '#8BC34A', '#2c91fc', '#777', '#fff', '#0f5ca3'])('makes %s readable', (given) => {
  // Measured against the stylesheet's page colour, while `darkened` uses a constant of its own, so
  // this can fail when the two drift apart.
  expect(contrast(darkened(given), colour('page'))).toBeGreaterThanOrEqual(4.5);
  expect(contrast(textOn(given), given)).toBeGreaterThanOrEqual(4.5);
});

it('leaves a dark colour as it is', () => expect(darkened('#0f5ca3')).toBe('#0f5ca3'));
