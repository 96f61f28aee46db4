/*
 * Draws a mosaic of processes by room for one building, or a ring, depending on the chosen tab.
 * The floors are loaded when the page starts, each gets a staircase, and the grid is built with
 * states that `stateOf` computes. A tap on a mosaic cell opens a room chooser whose states come
 * from the same function, so both views agree. The legend is shared by the mosaic, the strip above
 * it and the chooser.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ChartLegend } from '../chart/chart-legend.component';
import { ChartView, type ChartTap } from '../chart/chart-view.component';
import type { ChartOption } from '../chart/echarts';
import { MosaicChart } from '../chart/mosaic-chart.component';
import { mosaicGrid, type MosaicCell, type MosaicRoom } from '../chart/mosaic-grid';
import { neighbourhood } from '../chart/neighbourhood';
import { LoadState } from '../loading/load-state.component';
import { loader } from '../loading/loader';
import { PageHeader } from '../page-header.component';
import { openPicker } from '../picker/open-picker';
import { StateTabs } from '../tabs/state-tabs.component';

/**
 * It has 25 characters, so in an id that begins with it `stateOf` reads the five characters that
 * follow.
 */
const BUILDING = 'STUVK01001000010000100001';
/**
 * The order counts: the index of a process is the number of floors by which it lags.
 */
const processes = ['钢筋绑扎', '混凝土浇筑', '墙体砌筑', '卫生间防水'];

/** Made up: each process is some floors behind the one before. */
function stateOf({ id = '' }: MosaicRoom, process: string): number {
  // A room without an id gives an empty slice, which `Number` turns into floor 0.
  const floor = Number(id.slice(25, 30));
  // On floor 5 the third process (index 2) gives 8 - 5 - 2 = 1. Floor 2 with the first gives 6,
  // cut to 3, and floor 9 gives -1, raised to 0, so the result stays within the values of
  // `legend`.
  return Math.max(0, Math.min(3, 8 - floor - processes.indexOf(process)));
}

/**
 * Copies the floor instead of pushing into its children, so the loaded regions stay unchanged. The
 * staircase's id begins with the floor's id.
 */
const withStairs = (floor: Region) => ({
  ...floor,
  children: [...floor.children, { id: `${floor.id}00099`, name: '楼梯间', flags: 1 }],
});

/** The mosaic of a building of the sample site, and a ring. */
@Component({
  selector: 'chart-samples',
  imports: [ChartLegend, ChartView, IonContent, LoadState, MosaicChart, PageHeader, StateTabs],
  template: `
    <page-header title="图表"></page-header>
    <state-tabs [tabs]="tabs" [value]="tab" (selected)="tab = $event.value"></state-tabs>
    @if (tab === 'mosaic') {
      <chart-legend [entries]="strip"></chart-legend>
    }
    <ion-content class="plain">
      @if (tab === 'ring') {
        <chart-view [option]="ring" (tapped)="tell($event)"></chart-view>
      } @else if (grid.value) {
        <mosaic-chart [grid]="grid.value" [colors]="legend" (tapped)="choose($event)"></mosaic-chart>
      } @else {
        <load-state [of]="grid"></load-state>
      }
    </ion-content>
  `,
})
export default class ChartSamplesPage implements OnInit {
  readonly tabs = [
    { name: '工序进度', value: 'mosaic' },
    { name: '项目分布', value: 'ring' },
  ];
  /**
   * The values must cover the range 0 to 3 that `stateOf` returns.
   */
  readonly legend = [
    { value: 0, label: '未验', color: 'rgba(225,225,225,1)' },
    { value: 1, label: '施工', color: '#249BF4' },
    { value: 2, label: '监理', color: '#7574DE' },
    { value: 3, label: '监理/施工', color: '#1EBE6E' },
  ];
  /**
   * The added entry has neither value nor colour, and the mosaic and the chooser are given
   * `legend` without it.
   */
  readonly strip = [...this.legend, { label: '公区' }];
  /**
   * The two radii are the inner and outer edge, which makes the pie a ring. The values 12 and 5
   * take about 71% and 29% of it.
   */
  readonly ring: ChartOption = {
    tooltip: { formatter: ({ name }) => name },
    series: {
      type: 'pie',
      radius: [40, 80],
      label: { fontSize: 14 },
      data: [
        { name: '<b>华南公司</b>', value: 12 },
        { name: '华东公司', value: 5 },
      ],
    },
  };
  tab = 'mosaic';

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly grid = loader(() =>
    this.api.regions.query(Velmor.enterpriseId, BUILDING, RegionType.Floor | RegionType.Room).pipe(
      map((floors) =>
        mosaicGrid(floors.map(withStairs), processes, {
          starsPublicAreas: true,
          label: (process) => process,
          // On floor 4 the third process has state 8 - 4 - 2 = 2, so the room with `orderNo` 1 is
          // marked as failed there. The added staircase has no `orderNo` and is never marked.
          judge: (room, process) => {
            const state = stateOf(room, process);
            return { state, isFailed: state === 2 && room.orderNo === 1 };
          },
        }),
      ),
    ),
  );

  ngOnInit(): void {
    this.grid.load();
  }

  /**
   * `grid.value` is set here because the mosaic that reports the tap is drawn only when it is.
   * `cell.block` is the name of the process.
   */
  choose(cell: MosaicCell<string>): void {
    const rooms = neighbourhood(this.grid.value!, cell, (place) => stateOf(place, cell.block));
    openPicker(this.nav, 'RoomChooserComponent', { rooms, legend: this.legend }).subscribe(({ name }) => {
      if (name) toast(`${name} ${cell.block}`);
    });
  }

  /**
   * The items of the ring are the entries of its `data`, which all carry a name; the cast relies
   * on that.
   */
  tell({ item }: ChartTap<unknown>): void {
    toast((item as { name: string }).name);
  }
}
