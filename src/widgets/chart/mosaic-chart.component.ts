import { Component, EventEmitter, Input, Output, type OnChanges } from '@angular/core';
import { ChartView, type ChartTap } from './chart-view.component';
import type { ChartOption } from './echarts';
import type { MosaicCell, MosaicGrid, MosaicVerdict } from './mosaic-grid';
import { mosaicOption, type MosaicColor, type MosaicItem } from './mosaic-option';

const TAP_PAUSE = 2000;

/** Draws what `mosaicGrid()` has laid out. It takes the room that a column of flex items leaves, or all of its parent. */
@Component({
  selector: 'mosaic-chart',
  imports: [ChartView],
  template: `
    <chart-view [option]="option" (tapped)="tap($event)"></chart-view>
  `,
  styles: `
    :host {
      display: block;
      flex: 1 1 0;
      height: 100%;
      min-height: 0;
    }
  `,
})
export class MosaicChart<Block, Verdict extends MosaicVerdict> implements OnChanges {
  @Input({ required: true }) grid?: MosaicGrid<Block, Verdict>;
  @Input({ required: true }) colors: readonly MosaicColor[] = [];
  /** A tap on a cell or its mark; for two seconds after it, no other. */
  @Output() readonly tapped = new EventEmitter<MosaicCell<Block, Verdict>>();

  protected option?: ChartOption;
  private lastTap = -Infinity;

  ngOnChanges(): void {
    this.option = this.grid && mosaicOption(this.grid, this.colors);
  }

  protected tap({ item }: ChartTap<unknown>): void {
    const [x, y] = item as MosaicItem;
    const cell = this.grid?.cells.find((cell) => cell.x === x && cell.y === y);
    if (!cell || performance.now() - this.lastTap < TAP_PAUSE) return;
    this.lastTap = performance.now();
    this.tapped.emit(cell);
  }
}
