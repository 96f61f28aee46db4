/*
 * Builds the gallery entries that open a drawing editor or the pile list on prepared data. Each
 * entry pairs a lazily loaded page with a `params` function. `measuring` makes such a function: it
 * opens a package, has `chooseTargets` create the selection, lets an optional `prepare` add shapes
 * or settings, and then emits `local` and `data` for the page.
 */
import { inject } from '@angular/core';
import { map } from 'rxjs';
import { LocalBiz16384Packages } from '@app/acceptance/store/local-biz16384-packages';
import { Api } from '@app/api/api';
import { RegionType } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { samplePackage } from '@app/gallery/offline/sample-package';
import type { BatchSelection } from '../select/batch-selection.model';
import { LocalBiz1MeasurePackages } from '../store/local-biz1-measure-packages';
import { addPresets, addServerShapes, chooseTargets, crowd } from './sample-drawing';

/**
 * Without `regionType`, undefined is passed on and the default of `chooseTargets`, a floor,
 * applies.
 */
interface Sample {
  packages?: new (api: Api, enterpriseId: string) => LocalPackages<any>;
  regionType?: number;
  prepare?: (local: LocalMeasure, data: BatchSelection) => unknown;
}

/**
 * The returned function must run in an injection context, because `inject(Api)` is called when it
 * runs and not when the entry is declared. `params` is filled in the callback and read in `map`,
 * which relies on the callback having finished first.
 */
function measuring(targets: string[], { packages = LocalBiz1MeasurePackages, regionType, prepare }: Sample = {}) {
  return () => {
    let params: { local: LocalMeasure; data: BatchSelection };
    return samplePackage<LocalMeasure>(new packages(inject(Api), Velmor.enterpriseId), async (local) => {
      params = { local, data: await chooseTargets(local, targets, regionType) };
      // Awaited so that the shapes are stored before the page opens; a plain setter such as
      // `withCamera` passes through as well.
      await prepare?.(local, params.data);
    }).pipe(map(() => params));
  };
}

const first = () => import('./first-editor.sample');
const current = () => import('./editor.sample');
const withCamera = (local: LocalMeasure) => (local.config.camera = true);
const searching = measuring(['室内净高偏差'], { prepare: addServerShapes });
/** "&items=20" in the address measures every item at every point. */
const itemsAtPoint = () => Number(new URLSearchParams(location.search).get('items') ?? 1);

/** "&targets=室内净高偏差,开间进深偏差" in the address measures these together. */
const together = () =>
  measuring(new URLSearchParams(location.search).get('targets')?.split(',') ?? ['结构净高', '门洞宽度'], {
    prepare: addPresets,
  })();

/** The drawing editors and the list of piles, each with one kind of target. */
export const editorEntries = [
  entry({ name: 'editor-values', page: first, params: measuring(['表面平整度', '垂直度'], { prepare: withCamera }) }),
  entry({ name: 'editor-points', page: first, params: measuring(['顶板水平度极差'], { regionType: RegionType.Room }) }),
  entry({ name: 'editor-presets', page: first, params: measuring(['室内净高偏差'], { prepare: addServerShapes }) }),
  entry({ name: 'editor-together', page: first, params: together }),
  entry({ name: 'editor-together-current', page: current, params: together }),
  entry({ name: 'editor-secondaries', page: current, params: measuring(['接缝高低差'], { prepare: withCamera }) }),
  entry({ name: 'editor-merged', page: current, params: measuring(['开间进深偏差']) }),
  entry({
    name: 'editor-search',
    page: current,
    // Copies the params to add an input that `EditorSample` declares and `FirstEditorSample` does
    // not.
    params: () => searching().pipe(map((params) => ({ ...params, showSearch: true }))),
  }),
  entry({
    name: 'editor-marking',
    page: current,
    params: measuring(['表面平整度'], { prepare: (local) => (local.bsModel = 2) }),
  }),
  entry({
    name: 'editor-crowded',
    page: first,
    params: measuring(['截面尺寸偏差', '表面平整度', '垂直度'], {
      // Read at each preparation, not at import. Without `items` it is 1; text that is no number
      // gives NaN, and `crowd` then places points without values.
      prepare: (local, data) => crowd(local, data, itemsAtPoint()),
    }),
  }),
  entry({
    name: 'editor-piles',
    // The list takes the same two inputs as the editors, so `measuring` serves it too, starting on
    // a pile instead of a floor.
    page: () => import('./choose-list.sample'),
    params: measuring(['成孔验收', '钢筋笼安装', '接桩焊缝'], {
      packages: LocalBiz16384Packages,
      regionType: RegionType.Pile,
    }),
  }),
];
