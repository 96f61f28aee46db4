/*
 * Column sets for the lists of material tests and of concrete tests. In both, the caller's `tap`
 * is attached to the first column, so that cell is what opens a row.
 */
import { WitnessStatus, type ConcreteTest, type MaterialTest } from '@app/api/v2/materials/witness.model';
import { dayOf } from '@app/widgets/dates/date-range';
import type { ReportColumns } from '@app/widgets/report/report-columns';
import { stateNames } from './witness-states';

/**
 * The `?? ''` keeps a row without a name from reading "..undefined"; its cell shows ".." and can
 * still be tapped.
 */
export const materialColumns = (tap: (row: MaterialTest) => void): ReportColumns<MaterialTest> => [
  { title: '材料名称', text: (row) => `..${row.contentName ?? ''}`, width: 110, isLeftAligned: true, tap },
  { title: '抽检编号', text: (row) => row.code, width: 100 },
  { title: '二维码编号', text: (row) => row.qrCode, width: 100 },
  {
    title: '抽检结果',
    text: (row) => stateNames[row.status!],
    // Number() also matches a status that comes as text.
    warns: (row) => Number(row.status) === WitnessStatus.Fail,
    width: 100,
  },
  { title: '抽检时间', text: (row) => dayOf(row.checkDate), width: 100 },
];

/**
 * The state is shown from `statusDesc` as it comes, without a lookup by code.
 */
export const concreteColumns = (tap: (row: ConcreteTest) => void): ReportColumns<ConcreteTest> => [
  { title: '结构部位', text: (row) => `..${row.structpart ?? ''}`, width: 110, isLeftAligned: true, tap },
  { title: '检测项目', text: (row) => row.projectNameJson, width: 100 },
  { title: '设计强度等级', text: (row) => row.sheJiDengJi, width: 100 },
  { title: '检测状态', text: (row) => row.statusDesc, width: 100 },
  { title: '取样时间', text: (row) => dayOf(row.slDate), width: 100 },
];
