/*
 * Turns a concrete test into the labelled rows of its detail page, in display order. It accepts a
 * partial test, so the page can build its rows from an empty object before loading. The labels
 * must stay distinct, because that page tracks its rows by them.
 */
import dayjs from 'dayjs';
import type { ConcreteTestDetail } from '@app/api/v2/materials/witness.model';
import { DAY } from '@app/widgets/dates/date-range';

/** The rows of a concrete test's page. */
export function concreteFields(test: Partial<ConcreteTestDetail>): { label: string; value?: string | number }[] {
  // An unset `slDate` is passed through, since dayjs(undefined) would show the current time.
  // `isYanYang` matches 1 and "1" alike; a missing one becomes NaN and reads '否'.
  return [
    { label: '工程名称', value: test.engineeringName },
    { label: '委托单位', value: test.customName },
    { label: '结构部位', value: test.structpart },
    { label: '见证人', value: test.spnName },
    { label: '取样人', value: test.slName },
    { label: '见证时间', value: test.spnDate },
    { label: '取样时间', value: test.slDate && dayjs(test.slDate).format(DAY) },
    { label: '工程位置', value: test.engineeringLongitude },
    { label: '报告编号', value: test.reportNum },
    { label: '检测状态', value: test.statusDesc },
    { label: '验样时间', value: test.verifyDate1 },
    { label: '比对值1', value: test.contrastValue1 },
    { label: '比对值2', value: test.contrastValue2 },
    { label: '比对值3', value: test.contrastValue3 },
    { label: '异常试块数', value: test.exceptionShiKuanCount },
    { label: '验样人', value: test.vspnName },
    { label: '验样方式', value: test.verifyType },
    { label: '验样单位编号', value: test.verifyUnitNum },
    { label: '生产厂家', value: test.producefactory },
    { label: '养护条件', value: test.yanghutiaojian },
    { label: '是否验样', value: Number(test.isYanYang) === 1 ? '是' : '否' },
    { label: '设计强度等级', value: test.sheJiDengJi },
  ];
}
