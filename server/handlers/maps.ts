/*
 * Plays the online map service: the tile paths share one PNG, and the place search and address
 * lookup return made-up places that repeat the caller's own keywords or location.
 */
import { readFileSync } from 'node:fs';
import type { Call } from '../call';
import { outsideAnswers } from '../handlers';

/**
 * Read once as the module loads, so a missing image shows at start and not at the first tile.
 */
const tile = readFileSync(new URL('../site/map-tile.png', import.meta.url));

const picture = (_: object, { reply }: Call) => reply.type('image/png').send(tile);

/** The online maps, which show the same streets everywhere, and the search for places. */
export default outsideAnswers({
  'GET /appmaptile': picture,
  'GET /vt/{layers}': picture,
  'GET /onlinelabel/': picture,

  'GET /v3/assistant/inputtips?keywords': ({ keywords = '' }) => ({
    status: '1',
    tips: ['项目部', '东门', '南门'].map((place, index) => ({
      id: `place-${index}`,
      name: `${keywords}${place}`,
      district: '临江市滨江区',
      location: `${114.1117 + index / 500},22.631`,
    })),
  }),

  'GET /v3/geocode/regeo?location': ({ location }) => ({
    status: '1',
    regeocode: { formatted_address: `临江市滨江区滨江东路（${location}）` },
  }),
});
