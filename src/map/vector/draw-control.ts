import DrawControl from '@mapbox/mapbox-gl-draw';
import styles from '@mapbox/mapbox-gl-draw/dist/mapbox-gl-draw.css' with { loader: 'text' };
import { addStyles } from '../add-styles';
import { drawStyles } from './draw-styles';

addStyles(styles);

// It was written for another renderer, whose elements have other class names.
const { classes } = DrawControl.constants;
for (const [name, value] of Object.entries(classes)) classes[name] = value.replace('mapboxgl-', 'maplibregl-');

export function drawControl(): DrawControl {
  return new DrawControl({ touchBuffer: 5, displayControlsDefault: false, userProperties: true, styles: drawStyles });
}
