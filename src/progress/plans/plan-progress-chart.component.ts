import {
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  Output,
  type OnChanges,
  type OnDestroy,
} from '@angular/core';
import type { PlanSummary } from '@app/api/v2/progress/plan.model';
import { ChartView } from '@app/widgets/chart/chart-view.component';
import type { ChartOption } from '@app/widgets/chart/echarts';
import { ringOption, slicesOf, type Slice } from './plan-ring';

/** A ring on which each enterprise has an arc as long as it has projects: blue for those on plan, orange for the rest. */
@Component({
  selector: 'plan-progress-chart',
  imports: [ChartView],
  template: `
    <chart-view [option]="option" (tapped)="tap($any($event.item))" />
  `,
  styles: `
    :host {
      display: block;
      height: 280px;
      overflow: auto;
      background: var(--surface);
    }
    chart-view {
      width: 450px;
      height: 450px;
      margin-inline: auto;
    }
  `,
})
export class PlanProgressChartComponent implements OnChanges, OnDestroy {
  @Input({ required: true }) list: PlanSummary[] = [];
  @Output() readonly chosen = new EventEmitter<PlanSummary>();

  protected option?: ChartOption;

  private readonly area = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /** The labels need more room than a phone has: the ring begins in the middle of what scrolls. */
  private readonly sizes = new ResizeObserver(() => {
    const { scrollWidth, clientWidth, scrollHeight, clientHeight } = this.area;
    this.area.scrollTo(Math.trunc((scrollWidth - clientWidth) / 2), (scrollHeight - clientHeight) / 2);
  });

  constructor() {
    this.sizes.observe(this.area);
  }

  ngOnChanges(): void {
    const total = this.list.reduce((sum, { projects }) => sum + projects, 0);
    this.option = ringOption(slicesOf(this.list, total));
  }

  ngOnDestroy(): void {
    this.sizes.disconnect();
  }

  protected tap({ enterpriseId }: Slice): void {
    this.chosen.emit(this.list.find((one) => one.enterpriseId === enterpriseId));
  }
}
