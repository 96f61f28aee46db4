/*
 * Lists the gallery's entries, each a name with a page that is imported only when its loader is
 * called. `params` holds what the page is given: a plain object where the sample data is fixed, or
 * a function returning an observable where it comes from the API. Several entries share `projects`
 * and shape its answer with `map` to suit their page.
 */
import { inject } from '@angular/core';
import { map, of } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';
import { partnerPeople } from './people/partner-people';

/**
 * Must stay a function: `inject` throws outside an injection context, and there is none while this
 * module loads.
 */
const projects = () =>
  inject(Api).regions.query(Velmor.enterpriseId, undefined, undefined, undefined, undefined, 'members');
const chosenStagePage = () => import('./samples/chosen-stage.page');
const units = ['宏远建设', '恒信监理', '城投置业'].map((value, index) => ({ key: index + 1, value }));
/**
 * Numbers 1000 people without gaps or repeats across 40 crews: the second crew starts at 1 * 25 +
 * 0 + 1 = 26, and the last ends at 39 * 25 + 24 + 1 = 1000.
 */
const crews = Array.from({ length: 40 }, (_, crew) => ({
  name: `第${crew + 1}班组`,
  expand: true,
  members: Array.from({ length: 25 }, (_, index) => crew * 25 + index + 1).map((id) => ({ id, name: `工人${id}` })),
}));

export default [
  entry({ name: 'pickers', page: () => import('./samples/picker-samples.page') }),
  entry({ name: 'blocks', page: () => import('./samples/block-samples.page') }),
  entry({ name: 'charts', page: () => import('./samples/chart-samples.page') }),
  entry({ name: 'people', page: () => import('./samples/people-samples.page') }),
  entry({ name: 'regions', page: () => import('./samples/region-samples.page') }),
  entry({ name: 'inputs', page: () => import('./samples/input-samples.page') }),
  entry({
    name: 'list-picker',
    page: () => import('./picker/list-picker.page'),
    // Takes the members of the first project only, and an empty list if it has none.
    params: () =>
      projects().pipe(
        map(([{ members = [] }]) => ({ title: '抄送人', data: members, muti: true, selectIds: '1001,1002' })),
      ),
  }),
  entry({
    name: 'option-picker',
    page: () => import('./picker/option-picker.page'),
    params: { title: '责任单位', data: units, sel: 2, search: true },
  }),
  entry({
    name: 'item-search',
    page: () => import('./picker/item-search.page'),
    params: {
      data: ['墙面空鼓', '阴阳角不方正', '门窗框渗漏'].map((orginal, id) => ({
        id,
        orginal,
        name: `抹灰工程--${orginal}`,
        libName: '抹灰工程',
        libId: 1,
      })),
    },
  }),
  entry({
    name: 'select-tree-modal',
    page: () => import('./tree/select-tree-modal.page'),
    // Opens with the last project and its first child picked, one list for each column. The answer
    // therefore needs at least one project, and the last one needs a `children` array.
    params: () =>
      projects().pipe(map((nodes) => ({ nodes, selectedNode: [[nodes.at(-1)], [nodes.at(-1)!.children![0]]] }))),
  }),
  entry({
    name: 'header-select-list',
    page: () => import('./tree/header-select-list.page'),
    params: () => projects().pipe(map((list) => ({ list, title: ['项目', '分期', '楼栋'] }))),
  }),
  entry({
    name: 'member-picker',
    page: () => import('./people/member-picker.page'),
    params: () =>
      projects().pipe(
        map(([{ members = [] }]) => ({ people: partnerPeople(undefined, { 2: { members } }), selectIds: '1001,1002' })),
      ),
  }),
  entry({
    name: 'thousand-members',
    // The same page as `member-picker`, filled with the generated crews. `of` delivers them at
    // once, without a request.
    page: () => import('./people/member-picker.page'),
    params: { people: of([{ label: '施工单位', isInBox: false, expand: true, units: crews }]) },
  }),
  entry({
    name: 'team-select',
    page: () => import('./people/team-select.page'),
    // `inject` runs inside the function here too, for the same reason as in `projects`.
    params: () =>
      inject(Api)
        .enterprises.teams(Velmor.enterpriseId)
        .pipe(map((team) => ({ team }))),
  }),
  entry({ name: 'project-tree', page: () => import('./project/project-tree.page'), params: { withProject: true } }),
  entry({ name: 'stage-select', page: () => import('./project/stage-select.page') }),
  entry({ name: 'company-search', page: () => import('./project/company-search.page') }),
  entry({
    name: 'company-project-list',
    // Both parameters receive the loader itself, not a loaded page, so the sample page is fetched
    // only if one of them is called.
    page: () => import('./project/company-project-list.page'),
    params: { projectPage: chosenStagePage, mapPage: chosenStagePage },
    user: 'jianshe',
  }),
  entry({
    name: 'text-input',
    page: () => import('./dialog/text-input.page'),
    params: { title: '整改要求', text: '三层梁板钢筋保护层垫块间距偏大，请整改后拍照回复。' },
  }),
];
