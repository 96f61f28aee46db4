/*
 * Turns the record of an acceptance into the parts of its printed form: a table of checked items
 * and a list of labelled facts. Each detail becomes a row and is joined with its measured values
 * by target id. The facts are the fields that have a value, followed by those read from the custom
 * form in the remark.
 */
import dayjs from 'dayjs';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { EquipmentAcceptanceDetail } from '@app/api/v2/reports/safety-report.model';
import { isDrawn, nameCells } from '@app/measure/checks/name-cells';
import { readCustomForm } from '../equipment/custom-form';

/** The formula of the targets whose values are worth showing. */
const MEASURED = 2;

/**
 * A missing result is kept apart from a failure. Whatever is set but is not Pass reads 不合格.
 */
const resultText = (result?: number | null) =>
  result == null ? '未检查' : result === PointResult.Pass ? '合格' : '不合格';

/** An acceptance as its printed form lays it out. */
export function acceptanceSheet(record: EquipmentAcceptanceDetail, projectName?: string) {
  const details = record.details ?? [];
  const { levels, rows: cells } = nameCells(details.map(({ name }) => name ?? ''));
  // `cells` runs parallel to `details`, so the index joins a detail with its name cells. `Number`
  // lets a formula match as text or as a number.
  const rows = details.map(({ targetId, remark, result }, index) => ({
    names: cells[index].filter(isDrawn),
    remark: remark ?? '',
    result: resultText(result),
    measured: (record.values ?? [])
      .filter((value) => value.targetId === targetId && Number(value.formula) === MEASURED)
      .map(({ values }) => ({ value: values })),
  }));
  // Entries without a value are dropped below. The date is tested before it is formatted, because
  // dayjs takes undefined as the present time and would print a false date.
  const given = [
    { name: '项目名称', value: projectName },
    { name: '验收部位', value: record.regionName },
    { name: '备案编号', value: record.projectLastUser },
    { name: '起重机械名称', value: record.projectLastUserName },
    { name: '型号规格', value: record.projectLastResult },
    { name: '工地自编号', value: record.projectLastResultStatusDescription },
    { name: '责任单位', value: record.accountabilityUnitName },
    { name: '班组', value: record.teamName },
    { name: '验收人', value: record.checkedUser },
    { name: '验收时间', value: record.checkedDate && dayjs(record.checkedDate).format('YYYY-MM-DD HH:mm') },
  ];
  return {
    name: record.name,
    levels,
    rows,
    facts: [...given.filter(({ value }) => value), ...readCustomForm(record.remark)],
  };
}
