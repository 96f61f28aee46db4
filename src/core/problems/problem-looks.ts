import { ProblemStatus } from '@app/api/v2/checks/problem.model';

interface TabLook {
  label: string;
  /** Of the tab's dot and the regions' buttons. */
  colour: string;
}

interface StateLook extends TabLook {
  /** The class of its tag. */
  tag: string;
  /** Of a single problem's pin or mark. */
  mark: { name: string; colour: string; sign?: string };
}

/** How each state is shown, in the order of the tabs. Violet is for a region with problems in several states. */
const looks: Record<Exclude<keyof typeof ProblemStatus, 'All'>, StateLook> & { All: TabLook } = {
  Overdue: { label: '已逾期', colour: '#ff5554', tag: 'overdue', mark: { name: 'red', colour: '#ff5621', sign: '!' } },
  Open: { label: '待整改', colour: '#ff9903', tag: 'waiting', mark: { name: 'yellow', colour: '#ffa81a' } },
  Submitted: {
    label: '待验证',
    colour: '#2c91fc',
    tag: 'review',
    mark: { name: 'blue', colour: '#00b0ff', sign: '?' },
  },
  Closed: { label: '已关闭', colour: '#8bc34a', tag: 'closed', mark: { name: 'wheat', colour: '#8bc34a', sign: '✓' } },
  All: { label: '全部', colour: '#8485f7' },
};

const names = Object.keys(looks) as (keyof typeof looks)[];
const byStatus = new Map<number, Partial<StateLook>>(names.map((name) => [ProblemStatus[name], looks[name]]));

export const TAB_ORDER = [...byStatus.keys()];

/** Empty for a code that is no `ProblemStatus`. */
export const lookOf = (status?: number | null) => byStatus.get(status ?? NaN) ?? {};
