/*
 * Generates the sample lists of material and concrete tests for an engineering. Both draw on one
 * series, which gives each test its id, serial number, state and time from its place in the list,
 * so nothing is stored and a list can be built again at will. An untested item has no certificate,
 * report or verification, and the code that builds the details checks for that state.
 */
import {
  WitnessStatus,
  type ConcreteTestDetail,
  type MaterialTest,
  type MaterialTestReport,
} from '../../../src/api/v2/materials/witness.model';
import { daysFromNow } from '../../dates';
import type { Region } from '../base/regions';

const { Untested, Pass, Fail, Other } = WitnessStatus;

export const witnessGroups = {
  submission: 'witness-submission',
  certificate: 'witness-certificate',
  report: 'witness-report',
};

/**
 * Name and library id. Five materials against seven states means that a pair of the two comes back
 * after 35 tests, so none repeats among the 26.
 */
const materials = [
  ['热轧带肋钢筋', 'QORVE010010008000010000200001'],
  ['预拌混凝土', 'QORVE01001000800001000020000E'],
  ['普通硅酸盐水泥', 'QORVE010010008000010000200002'],
  ['SBS防水卷材', 'QORVE010010008000010000200003'],
  ['加气混凝土砌块', 'QORVE010010008000010000200004'],
];
/**
 * Dealt out in turn from the newest test, so places 0, 7, 14 and 21 are untested.
 */
const states = [Untested, Pass, Pass, Fail, Pass, Other, Pass];
const stateTexts: Record<number, string> = {
  [Untested]: '未测',
  [Pass]: '合格',
  [Fail]: '不合格',
  [Other]: '试件无效',
};

/** A test's id is its engineering's `sourceId`, "-" and its place in the list, the newest first. */
const series = (engineeringId: string, length: number) =>
  Array.from({ length }, (_, index) => ({
    index,
    id: `${engineeringId}-${index}`,
    serial: String(length - index).padStart(4, '0'),
    status: states[index % states.length],
    time: daysFromNow(-1 - 4 * index, '10:20'),
  }));

/**
 * Undoes the id made by series, as long as the engineering's own id has no hyphen.
 */
export const engineeringOf = (testId: string) => testId.split('-')[0];

/**
 * Serials count down with age: the newest of 26 has the code CJ0026, the oldest CJ0001.
 */
export const materialTestsOf = (engineeringId: string): MaterialTest[] =>
  series(engineeringId, 26).map(({ index, id, serial, status, time }) => {
    const [contentName, libId] = materials[index % materials.length];
    return {
      id,
      bid: `${id}-record`,
      libId,
      contentName,
      code: `CJ${serial}`,
      qrCode: `6402${serial}`,
      status,
      checkDate: time,
      materialSubmissionForm: witnessGroups.submission,
      factoryCertificate: status === Untested ? '' : witnessGroups.certificate,
    };
  });

/**
 * A missing status counts as untested and gives an empty list.
 */
export const reportsOf = ({ code, contentName, status = Untested }: MaterialTest): MaterialTestReport[] =>
  status === Untested
    ? []
    : [
        {
          reportNumber: `BG-${code}`,
          sampleName: contentName,
          reportResult: status,
          reportFile: `http://lab.invalid/reports?number=${code}&format=pdf`,
        },
      ];

/**
 * Two tests to a floor, from the 6th down to the 1st, so more than 12 would reach floor 0. The
 * last spread has to stay last, as it turns isYanYang from 0 to 1 for a tested item. Verification
 * falls on the day after sampling: place 1 is sampled 5 days ago and verified 4 days ago. With the
 * state Other, the third contrast value drops to 0.41 and is counted as the one exception.
 */
export const concreteTestsOf = (stage: Region): (ConcreteTestDetail & { status: number })[] =>
  series(stage.sourceId!, 12).map(({ index, id, serial, status, time }) => ({
    id,
    status,
    statusDesc: stateTexts[status],
    structpart: `1#楼${6 - Math.floor(index / 2)}层${index % 2 ? '墙柱' : '梁板'}`,
    projectNameJson: '抗压强度',
    sheJiDengJi: index % 2 ? 'C40' : 'C30',
    slDate: time,
    engineeringName: stage.fullName,
    engineeringLongitude: '114.1117,22.6310',
    customName: '宏筑建筑工程有限公司',
    spnName: '高志远',
    slName: '刘大伟',
    spnDate: time.replace('T', ' '),
    producefactory: '临江恒固混凝土有限公司',
    yanghutiaojian: '标准养护',
    isYanYang: 0,
    ...(status !== Untested && {
      isYanYang: 1,
      reportNum: `BG-HN${serial}`,
      testReport: witnessGroups.report,
      verifyDate1: daysFromNow(-4 * index, '08:40').replace('T', ' '),
      contrastValue1: 0.96,
      contrastValue2: 0.94,
      contrastValue3: status === Other ? 0.41 : 0.97,
      exceptionShiKuanCount: status === Other ? 1 : 0,
      vspnName: '赵敏',
      verifyType: '图像比对',
      verifyUnitNum: 'JC-0217',
    }),
  }));
