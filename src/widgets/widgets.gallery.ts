import { inject } from '@angular/core';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Velmor } from '@app/core/velmor';
import { entry } from '@app/gallery/gallery-entry';

const projects = () =>
  inject(Api).regions.query(Velmor.enterpriseId, undefined, undefined, undefined, undefined, 'members');
const units = ['宏远建设', '恒信监理', '城投置业'].map((value, index) => ({ key: index + 1, value }));

export default [
  entry({ name: 'pickers', page: () => import('./samples/picker-samples.page') }),
  entry({ name: 'blocks', page: () => import('./samples/block-samples.page') }),
  entry({
    name: 'list-picker',
    page: () => import('./picker/list-picker.page'),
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
    params: () => projects().pipe(map((nodes) => ({ nodes, selectedNode: [[nodes[0]], [nodes[0].children![0]]] }))),
  }),
  entry({
    name: 'header-select-list',
    page: () => import('./tree/header-select-list.page'),
    params: () => projects().pipe(map((list) => ({ list, title: ['项目', '分期', '楼栋'] }))),
  }),
];
