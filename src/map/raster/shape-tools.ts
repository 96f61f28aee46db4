import './raster';
import 'leaflet-draw';
import styles from 'leaflet-draw/dist/leaflet.draw.css' with { loader: 'text' };
import { addStyles } from '../add-styles';

addStyles(styles);
