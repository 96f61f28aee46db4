import dayjs, { type Dayjs } from 'dayjs';
import type { PlanTask } from '@app/api/v2/progress/plan.model';

export const MONTH_WIDTH = 46;
/** A task of one day still shows. */
const SHORTEST_BAR = 12;

type Day = string | Dayjs | null | undefined;

export interface Bar {
  left: number;
  width: number;
}

/** The months from the earliest to the latest date of some tasks, and where on them a task lies. */
export class MonthScale {
  /** Months count from 0. */
  readonly dateLength: { year: number; month: number }[];
  readonly width: number;

  private readonly first: Dayjs;

  constructor(
    tasks: PlanTask[],
    private readonly today = dayjs(),
  ) {
    const days = tasks
      .flatMap((task) => [task.scheduledStartTime, task.scheduledEndTime, task.actualStartTime, this.workedUntil(task)])
      .flatMap(valid)
      .sort((one, other) => one.valueOf() - other.valueOf());
    this.first = (days[0] ?? today).startOf('month');
    const length = (days.at(-1) ?? today).startOf('month').diff(this.first, 'month') + 1;
    this.dateLength = Array.from({ length }, (_, index) => {
      const month = this.first.add(index, 'month');
      return { year: month.year(), month: month.month() };
    });
    this.width = MONTH_WIDTH * length;
  }

  planned({ scheduledStartTime, scheduledEndTime }: PlanTask): Bar | undefined {
    return this.bar(scheduledStartTime, scheduledEndTime);
  }

  actual(task: PlanTask): Bar | undefined {
    return this.bar(task.actualStartTime, this.workedUntil(task));
  }

  /** As far as it is known: what has happened, and for the rest what is planned. */
  expected(task: PlanTask): Bar | undefined {
    const { actualStartTime, actualEndTime, scheduledStartTime, scheduledEndTime } = task;
    const start = actualStartTime || scheduledStartTime;
    return actualEndTime ? this.bar(start, actualEndTime) : this.bar(start, scheduledEndTime, this.workedUntil(task));
  }

  /** Where another scale begins on this one. */
  start(other: MonthScale): number {
    return this.x(other.first, 0);
  }

  /** Work that has begun and not ended reaches to today. */
  private workedUntil({ actualStartTime, actualEndTime }: PlanTask): Day {
    return actualEndTime || (actualStartTime && this.today);
  }

  /** From the morning of the first of the days to the evening of the last. */
  private bar(...dates: Day[]): Bar | undefined {
    const days = dates.flatMap(valid);
    if (!days.length) return undefined;
    const left = Math.min(...days.map((day) => this.x(day, 0)));
    const right = Math.max(...days.map((day) => this.x(day, 1)));
    return { left, width: Math.max(right - left, SHORTEST_BAR) };
  }

  private x(day: Dayjs, shareOfDay: number): number {
    const months = 12 * (day.year() - this.first.year()) + day.month() - this.first.month();
    return MONTH_WIDTH * (months + (day.date() - 1 + shareOfDay) / day.daysInMonth());
  }
}

function valid(date: Day): Dayjs[] {
  return date && dayjs(date).isValid() ? [dayjs(date)] : [];
}
