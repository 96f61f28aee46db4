/**
 * Builds icons as SVG data URIs on a canvas of 512 by 512, to which all coordinates refer.
 * Outlines go through `lines`, which leaves stroke and fill to ionicons' classes, and solid shapes
 * through `polygon`. Markup is inserted unescaped, so attributes need single quotes like those
 * around them.
 */
const drawing = (shapes: string) =>
  `data:image/svg+xml;utf8,<svg xmlns='http://www.w3.org/2000/svg' class='ionicon' viewBox='0 0 512 512'>${shapes}</svg>`;

const lines = (path: string, attributes = '') =>
  drawing(
    `<path d='${path}' stroke-linecap='round' stroke-linejoin='round' class='ionicon-fill-none ionicon-stroke-width' ${attributes}/>`,
  );

const polygon = (points: string) => drawing(`<polygon points='${points}'/>`);

export const helmet = lines(
  'M80 352v-24a176 176 0 01352 0v24M48 352h416v32a16 16 0 01-16 16H64a16 16 0 01-16-16zM208 256V128a16 16 0 0116-16h64a16 16 0 0116 16v128',
);
export const towerCrane = lines(
  'M144 464V64l48 80v320M96 464h144M32 144h448M144 64l288 80M144 64L56 144M32 144v64h64v-64M144 224l48 64-48 64 48 64M400 144v112M360 256h80v64h-80z',
);
/**
 * Drawn lying flat, from 32 to 480 across and 176 to 336 down, then turned by 45 degrees about the
 * canvas centre, which is also its own.
 */
export const ruler = lines(
  'M32 176h448v160H32zM112 176v56M184 176v88M256 176v56M328 176v88M400 176v56',
  "transform='rotate(-45 256 256)'",
);
export const floorPlan = lines('M64 64h384v384H64zM64 272h128M256 64v128M256 272v176M256 272h64M384 272h64');

export const triangle = polygon('256,56 472,440 40,440');
export const square = polygon('72,72 440,72 440,440 72,440');
export const rhombus = polygon('256,24 488,256 256,488 24,256');
export const pentagon = polygon('256,40 478,202 393,463 119,463 34,202');
export const hexagon = polygon('256,24 457,140 457,372 256,488 55,372 55,140');
