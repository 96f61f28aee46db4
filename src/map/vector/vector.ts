/*
 * Hands out MapLibre as a value, after giving its stylesheet to `addStyles`.
 */
import maplibre from 'maplibre-gl';
import styles from 'maplibre-gl/dist/maplibre-gl.css' with { loader: 'text' };
import { addStyles } from '../add-styles';

addStyles(styles);

export const vector = maplibre;
export type Vector = typeof maplibre;
