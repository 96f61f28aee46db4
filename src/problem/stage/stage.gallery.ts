/*
 * Feeds the problem pages of the gallery with data from the sample stage. The params are
 * functions, so loading the module downloads nothing; the stage is fetched when an entry's params
 * are asked for. Both helpers start from sampleStage: one narrows the problems to a single room,
 * the other builds a filter from the problems of the stage.
 */
import { concatMap, map } from 'rxjs';
import { entry } from '@app/gallery/gallery-entry';
import { newProblemFilter, offerChoices } from '../filter/problem-filter';
import { pathTo } from './region-entries';
import { sampleStage } from './sample-stage';

/** The problems of a room of the sample stage; the room is named by the end of its id. */
const room = (place: string) =>
  sampleStage().pipe(
    concatMap(({ stage, local }) =>
      local.regions.findAll().pipe(
        concatMap((tree) =>
          local.shownProblems().pipe(
            map((problems) => ({
              stage,
              regions: pathTo(tree, stage.id + place),
              points: problems.filter(({ regionId }) => regionId === stage.id + place),
              preTitle: stage.parent.name + stage.name,
            })),
          ),
        ),
      ),
    ),
  );

/**
 * These are only the ends of ids: room puts the stage's id in front, and the result must equal a
 * regionId exactly for points to be found.
 */
const INSPECTED = '000020000100001';
const MEASURED = '000010000100001';

const filters = () =>
  sampleStage().pipe(
    concatMap(({ local }) => local.problems()),
    map((problems) => {
      // The choices are filled into the filter before it is cloned, so both copies offer the same
      // ones. The clone shares no objects with the filter, and a change to one leaves the other as
      // it was.
      const filter = newProblemFilter();
      offerChoices(filter, problems);
      return { filter, filterCache: structuredClone(filter) };
    }),
  );

export const stageEntries = [
  entry({ name: 'problem-list', page: () => import('./problem-list.component') }),
  entry({
    name: 'stage',
    page: () => import('./problemproject.component'),
    params: () => sampleStage().pipe(map(({ stage }) => ({ region: stage }))),
    user: 'jianli',
  }),
  entry({
    name: 'stage-from-message',
    page: () => import('./problemproject.component'),
    // The message points at the fifth problem of the room. With fewer than five, reading its id
    // would throw.
    params: () =>
      room(INSPECTED).pipe(
        map(({ stage, points }) => ({ region: stage, init: { resultId: points[4].id, regionId: points[4].regionId } })),
      ),
    user: 'jianli',
  }),
  entry({ name: 'stage-filter', page: () => import('../filter/problem-record-filter.page'), params: filters }),
  entry({
    name: 'stage-filter-names',
    page: () => import('../filter/problem-filter.component'),
    params: () => filters().pipe(map(({ filter }) => ({ filter }))),
  }),
  entry({
    name: 'stage-view',
    page: () => import('../view/problem-view.component'),
    params: () => room(INSPECTED).pipe(map((params) => ({ ...params, status: 2 }))),
    user: 'jianli',
  }),
  entry({
    name: 'stage-view-measured',
    page: () => import('../view/problem-view.component'),
    params: () => room(MEASURED),
  }),
  entry({ name: 'stage-points', page: () => import('../view/point-status-list.page'), params: () => room(INSPECTED) }),
];
