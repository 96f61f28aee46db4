import {
  Component,
  ElementRef,
  EventEmitter,
  inject,
  Input,
  NgZone,
  Output,
  ViewChild,
  type OnChanges,
  type OnDestroy,
  type OnInit,
} from '@angular/core';
import type { EChartsType } from 'echarts/core';
import { from, tap } from 'rxjs';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import type { ChartOption } from './echarts';

export interface ChartTap<Item> {
  /** As it stands in the data of its series. */
  item: Item;
}

/** Draws an ECharts option, whole for each new one. It is as high as its parent, or as its page's styles say. */
@Component({
  selector: 'chart-view',
  imports: [LoadState],
  template: `
    <div #box class="box"></div>
    <load-state [of]="library" empty=""></load-state>
  `,
  styles: `
    :host {
      position: relative;
      display: block;
      height: 100%;
      background: var(--surface);
    }
    .box {
      position: absolute;
      inset: 0;
      overflow: hidden;
    }
  `,
})
export class ChartView<Item = unknown> implements OnInit, OnChanges, OnDestroy {
  /** Without one the chart is blank. */
  @Input({ required: true }) option?: ChartOption;
  @Output() readonly tapped = new EventEmitter<ChartTap<Item>>();

  @ViewChild('box', { static: true }) private readonly box!: ElementRef<HTMLElement>;

  protected readonly library = loader(() => from(import('./echarts')).pipe(tap(() => this.watchSize())));
  private readonly zone = inject(NgZone);
  private sizes?: ResizeObserver;
  private chart?: EChartsType;

  ngOnInit(): void {
    this.library.load();
  }

  ngOnChanges(): void {
    this.zone.runOutsideAngular(() => this.draw());
  }

  ngOnDestroy(): void {
    this.sizes?.disconnect();
    this.chart?.dispose();
  }

  /** Outside the zone, or every frame of a gesture would check the whole app. */
  private watchSize(): void {
    this.zone.runOutsideAngular(() => {
      this.sizes = new ResizeObserver(() => this.fit());
      this.sizes.observe(this.box.nativeElement);
    });
  }

  private fit(): void {
    const box = this.box.nativeElement;
    // A page that is still to come, or lies under another, has no size.
    if (!box.clientWidth || !box.clientHeight) return;
    if (this.chart) return this.chart.resize();
    this.chart = this.library.value!.init(box);
    this.chart.on('click', ({ data }) => this.zone.run(() => this.tapped.emit({ item: data as Item })));
    this.draw();
  }

  private draw(): void {
    const { tooltip, ...option } = this.option ?? {};
    const formatter = (item: never) => plainText(tooltip!.formatter(item));
    const shown = tooltip ? { ...option, tooltip: { confine: true, ...tooltip, formatter } } : option;
    this.chart?.setOption(shown, { notMerge: true });
  }
}

/** A name from the server can't become markup. */
function plainText(textContent: string): HTMLElement {
  return Object.assign(document.createElement('span'), { textContent });
}
