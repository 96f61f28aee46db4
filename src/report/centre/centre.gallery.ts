/*
 * Registers the report centre page under two names, the second opened as the user `admin`; both
 * entries share one lazy import.
 */
import { entry } from '@app/gallery/gallery-entry';

const page = () => import('./report-center.page');

export default [entry({ name: 'center', page }), entry({ name: 'center-administrator', page, user: 'admin' })];
