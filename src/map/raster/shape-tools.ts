/*
 * Adds Leaflet.draw and its styles to the shared library object, and replaces the tooltips for
 * lines and areas with Chinese ones.
 */
import 'leaflet-draw';
import styles from 'leaflet-draw/dist/leaflet.draw.css' with { loader: 'text' };
import { addStyles } from '../add-styles';
import { raster } from './raster';

addStyles(styles);

const { polyline, polygon } = raster.drawLocal.draw.handlers;
Object.assign(polyline.tooltip, { start: '点击开始画线', cont: '点击继续画线', end: '点击最后一点完成' });
Object.assign(polygon.tooltip, { start: '点击开始画面', cont: '点击继续画面', end: '点击第一点完成' });
// A drawing has no metres.
raster.Draw.Polyline.mergeOptions({ showLength: false });
