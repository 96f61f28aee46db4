import { CheckType, MaterialResult, type MaterialBatchDetail } from '@app/api/v2/materials/material.model';
import { nameCells } from '@app/measure/checks/name-cells';
import type { ReportColumn, ReportColumns } from '@app/widgets/report/report-columns';
import type { MaterialConfig } from '../store/material-config';
import { judgeOf, parties, resultNames, type Parties } from '../store/result-rules';

export interface DetailRow extends MaterialBatchDetail {
  /** Over how many rows its material's cell reaches. */
  rowspan: number;
}

type ShowPhotos = (row: DetailRow, roleType: number) => void;

const { Fail, TestPending, Testing, SentBack, Exchanged } = MaterialResult;

/** Neighbours whose names begin with the same level share the cell of their material. */
export function detailRows(details: MaterialBatchDetail[]): DetailRow[] {
  const { rows } = nameCells(details.map(({ materialName }) => materialName ?? ''));
  return details.map((detail, index) => ({ ...detail, rowspan: rows[index][0].rowspan }));
}

export function detailColumns(
  { acceptanceRole, showHandledNum }: MaterialConfig,
  show: ShowPhotos,
): ReportColumns<DetailRow> {
  const line: ReportColumn<DetailRow>[] = [
    { title: '序号', text: (row) => row.rowNumber, width: 44 },
    { title: '材料', text: (row) => row.materialName, rowspan: (row) => row.rowspan, width: 96 },
    { title: '品牌', text: (row) => row.brandName, width: 68 },
    { title: '规格型号', text: (row) => row.modelName, width: 112 },
    { title: '数量', text: (row) => row.number, width: 56 },
    { title: '是否送检', text: (row) => (isTested(row) ? '是' : '否'), width: 72 },
  ];
  if (showHandledNum) line.push({ title: '处理数量', text: (row) => row.receiveNumber, width: 72 });

  const acceptance = (by: Parties): ReportColumn<DetailRow>[] => [
    resultColumn(by, show),
    { title: '报告单编号', text: (row) => row.reportNumber },
    remarkColumn(by),
  ];
  if (acceptanceRole === 'any') return [...line, ...acceptance(parties)];

  const [contractor, ...reviewers] = parties;
  return [
    ...line,
    { title: contractor.title, columns: acceptance([contractor]) },
    ...reviewers.map((party) => ({
      title: party.title,
      columns: [resultColumn([party], show), remarkColumn([party])],
    })),
  ];
}

/** Until its report has come, a line at the laboratory has only had its first check. */
function isTested({ checkType, status }: DetailRow): boolean {
  return Number(checkType) !== CheckType.First || !!(Number(status) & (TestPending | Testing));
}

/** Of each row, what the first of the parties has found; of a line that has left the site it leads to the photos. */
function resultColumn(by: Parties, show: ShowPhotos): ReportColumn<DetailRow> {
  const judge = (row: DetailRow) => judgeOf(row, by);
  const result = (row: DetailRow) => Number(row[(judge(row) ?? by[0]).status]);
  return {
    title: '验收结果',
    text: (row) => resultNames[result(row)],
    warns: (row) => result(row) === Fail,
    canTap: (row) => !!(Number(row.status) & (SentBack | Exchanged)) && !!judge(row),
    tap: (row) => show(row, judge(row)!.type),
    width: 72,
  };
}

function remarkColumn(by: Parties): ReportColumn<DetailRow> {
  return { title: '处理说明', text: (row) => by.map(({ remark }) => row[remark]).find(Boolean), width: 120 };
}
