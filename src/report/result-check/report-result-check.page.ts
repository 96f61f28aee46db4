import { DatePipe, DecimalPipe } from '@angular/common';
import { Component, ElementRef, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { catchError, forkJoin, map, of } from 'rxjs';
import { Api } from '@app/api/api';
import { enterpriseOf, projectOf, stageOf } from '@app/api/region-ids';
import { BatchType, PointKind, PointResult } from '@app/api/v2/checks/batch.model';
import { Drawing, type DrawingGeometry } from '@app/api/v2/files/drawing.model';
import type { ReportTargetValue } from '@app/api/v2/reports/safety-report.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import type { OutlineFeature } from '@app/map/markers/map-markers.directive';
import { ChartLegend, type LegendEntry } from '@app/widgets/chart/chart-legend.component';
import type { DisplaySelection } from '@app/widgets/filter-pages/filter.page';
import type { ShownTarget } from '@app/widgets/filter-pages/problem-targets.page';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { ContrastFilterComponent } from '@app/widgets/popover/contrast-filter.component';
import { PointDrawing } from '../drawing/point-drawing.component';
import { PointValuesComponent } from './point-values.component';
import { counted, displayed, everythingOf, layersIn, offeredTargets, ofLayers } from './result-filters';
import { passRate, setMarkers, type ResultMarker } from './result-markers';
import { frameOf, isOnEarth, latestDrawing, surroundings, worldOutlines } from './result-outlines';

/** The row of a report whose results are shown. */
export interface ResultRow {
  /** The batch, unless the row stands for one point. */
  id?: string;
  batchId?: string;
  matterId?: string;
  regionId: string;
  libraryId?: string;
  targetId?: string;
  targetName?: string;
  geomeryPointId?: string;
  /** The result whose marker starts selected. */
  current?: string;
  regionName?: string;
  libraryName?: string;
  categoryLibraryName?: string;
}

/** The businesses whose points are all problems. */
const ONLY_RECORDS: (number | undefined)[] = [BatchType.DailyInspection, BatchType.SpecialCheck];

/** Where values are judged, a failure is yellow and only a burst is red; a problem is red at once. */
function legendOf(tellsBursts: boolean): LegendEntry[] {
  const failed = tellsBursts
    ? [
        { label: '不合格', color: '#ffc400' },
        { label: '爆点', color: 'var(--red)' },
      ]
    : [{ label: '不合格', color: 'var(--red)' }];
  const white = 'radial-gradient(#fff 45%, var(--grey) 50%)';
  return [{ label: '合格', color: 'var(--green)' }, ...failed, { label: '已关闭', color: white }];
}

/** The results of a batch as markers on their drawing: the colour tells the result, the shape the party. */
@Component({
  selector: 'report-result-check',
  imports: [
    ChartLegend,
    DatePipe,
    DecimalPipe,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    PageHeader,
    PointDrawing,
    PointValuesComponent,
  ],
  templateUrl: './report-result-check.page.html',
  styleUrls: ['../drawing/drawing-column.css', './report-result-check.page.css'],
})
export default class ReportResultCheckComponent implements OnInit {
  items!: ResultRow;
  tittle?: string;
  batchType?: number;
  /** Some reports pass it; the page looks the same without. */
  show?: boolean;
  /** The row stands for one point. */
  proDet?: boolean;
  /** `PointKind`: with 2 every point opens as a record. */
  dateType?: number;
  /** The region is known to have an outline on the geographic map. */
  isMap = false;

  markers: ResultMarker[] = [];
  /** The pass rate in percent. */
  hgl?: number;
  pic?: string;
  geometry?: OutlineFeature[];
  /** The id of the selected point. */
  current?: string;
  /** The point whose panel is up. */
  currentMarker?: ResultMarker;
  /** The role types of the chosen layers; nothing until the user has chosen. */
  selected?: number[];
  currentDisplay?: DisplaySelection;

  /** One enterprise can't narrow its results to some parties. */
  readonly isfilter = Velmor.enterpriseId !== Velmor.config.get('tenant:resultcheck:enterpriseId');
  protected heading = '';
  protected legend: LegendEntry[] = [];
  /** The parties that can be chosen. */
  protected layers: ReturnType<typeof layersIn> = [];

  @ViewChild(PointDrawing) private readonly drawing!: PointDrawing<ResultMarker>;
  @ViewChild('popup', { read: ElementRef }) private readonly popup!: ElementRef<HTMLElement>;

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly nav = inject(Navigator);
  private librariesIndex: ShownTarget[] = [];
  private tellsBursts = true;

  /** The results in scope that have a point. */
  readonly result = loader(() => this.request().pipe(map((answers) => this.take(...answers))), []);

  ngOnInit(): void {
    this.heading = this.tittle || this.items.targetName || '测量结果';
    this.result.load();
  }

  /** Lets the user choose the parties. */
  presentPopover(event: Event): void {
    const params = { roleType: this.layers, selected: this.selected ?? [] };
    this.dialogs.popover(event, ContrastFilterComponent, params).subscribe((answer) => {
      const entries: ContrastFilterComponent['entries'] = answer.libraries;
      const codes = entries.filter(({ checked }) => checked).map(({ roleType }) => roleType!);
      // Until the first choice nothing is ticked although all is shown: that alone hides nothing.
      if (!this.selected && !codes.length) return;
      this.selected = codes;
      this.draw(this.result.value);
    });
  }

  openDisplayFilter(): void {
    const libraries = this.librariesIndex;
    const filterData = this.currentDisplay ?? everythingOf(libraries);
    const params = { filterData, libraries, offersParties: false, tellsBursts: this.tellsBursts };
    this.nav
      .modal(() => import('@app/widgets/filter-pages/filter.page'), params)
      .subscribe((display: DisplaySelection) => this.changeMapMarkers(display));
  }

  changeMapMarkers(display: DisplaySelection): void {
    this.currentDisplay = display;
    this.draw(this.result.value);
  }

  /** A tap on a point, or beside them. */
  operate(marker?: ResultMarker): void {
    this.current = marker?.id;
    this.currentMarker = undefined;
    if (!marker) return;
    const [first] = marker.results;
    const isRecord = this.dateType === PointKind.Record || marker.isCamera || first.tagTarget === '1';
    if (isRecord || ONLY_RECORDS.includes(this.batchType)) return this.showRecord(first);
    this.currentMarker = marker;
    this.drawing.showPopup(marker, this.popup.nativeElement);
  }

  showRecords(item: ResultMarker['tag']): void {
    this.nav.push(() => import('@app/problem/records/operate-records.component'), { item, batchType: this.batchType });
  }

  private showRecord(data: ReportTargetValue): void {
    const { regionName, libraryName, categoryLibraryName } = this.items;
    this.nav.push(() => import('@app/problem/records/report-view.component'), {
      data,
      data2: { regionName, libraryName: libraryName || categoryLibraryName },
      batchType: this.batchType,
    });
  }

  private request() {
    const { id, batchId, matterId, regionId, libraryId, targetId } = this.items;
    const batch = this.proDet ? batchId : id;
    const { reports, drawings } = this.api;
    return forkJoin([
      reports.safetyReportTargetValus(Velmor.enterpriseId, batch, matterId, regionId, libraryId, targetId),
      drawings.query(Drawing.World, `epc-world-${stageOf(regionId)}`, true).pipe(catchError(() => of(undefined))),
      drawings
        .query(Drawing.Sites, `epc-project-${enterpriseOf(regionId)}-${projectOf(regionId)}`)
        .pipe(catchError(() => of(undefined))),
    ]);
  }

  /** Without the outlines, which may fail, the points themselves tell whether they lie on the earth. */
  private take(answer: ReportTargetValue[], world?: DrawingGeometry[], site?: DrawingGeometry[]): ReportTargetValue[] {
    if (!answer?.length) {
      toast('未录入数据');
      this.nav.close();
      return [];
    }
    const { geomeryPointId: point, regionId, current } = this.items;
    const scope = counted(answer).filter(
      ({ geomeryPointId }) => geomeryPointId && (!this.proDet || geomeryPointId === point),
    );
    this.tellsBursts =
      this.batchType === BatchType.Measurement || scope.some(({ result }) => result === PointResult.Fail);
    this.legend = legendOf(this.tellsBursts);
    this.layers = layersIn(answer);
    this.librariesIndex = offeredTargets(this.items, scope);
    this.isMap = (this.isMap || world?.length !== 0) && isOnEarth(scope);
    if (this.isMap) {
      const outlines = worldOutlines(regionId, world ?? [], site ?? []);
      this.geometry = outlines.length ? outlines : surroundings(scope);
    } else {
      const drawingId = latestDrawing(scope);
      this.pic = drawingId && this.api.upload.thumb(drawingId);
    }
    this.draw(scope);
    this.current = this.markers.find(({ results }) => results[0].id === current)?.id;
    return scope;
  }

  private draw(scope: ReportTargetValue[]): void {
    const ofParties = this.selected ? ofLayers(scope, this.selected) : scope;
    this.hgl = passRate(ofParties);
    this.markers = setMarkers(this.currentDisplay ? displayed(ofParties, this.currentDisplay) : ofParties);
    this.current = this.currentMarker = undefined;
    if (!this.isMap) this.geometry = frameOf(this.markers);
  }
}
