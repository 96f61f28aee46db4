/*
 * Keeps two lists in step, matched by id: data holds the records to store, markers what the map
 * shows. A choice in the panel first stores the open group; then initEvent reads the new one
 * together with its drawing, and inited turns the records into markers. Edits change data and set
 * isModify, without which exitSave writes nothing. When a point is left, finishPoint drops points
 * without a value and stores the rest.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map, of, type Observable, type Subscription } from 'rxjs';
import { Api } from '@app/api/api';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import { PinActions } from '@app/map/drawing/pin-actions.component';
import { readOutlines } from '@app/map/drawing/read-outlines';
import { MapMarkerDirective } from '@app/map/markers/map-marker.directive';
import type { MapOperateEvent } from '@app/map/markers/map-marker.model';
import { MapMarkersDirective } from '@app/map/markers/map-markers.directive';
import { LongPressDirective } from '@app/widgets/long-press.directive';
import { PageHeader } from '@app/widgets/page-header.component';
import { askForWorkbench } from '../area/ask-for-workbench';
import { MeasurePointCtrl } from '../packages/measure-point-ctrl';
import type { BatchSelectEvent } from '../select/batch-selection.model';
import { MeasureBatchsSelectGroupsComponent } from '../select/measure-batchs-select-groups.component';
import { HousePartChooserComponent } from './house-part-chooser.component';
import type { PresetMarker } from './preset-marker.model';

/** Places the points at which a target is to be measured on a drawing. They are one group, which is stored whole. */
@Component({
  selector: 'measure-batchs-point',
  imports: [
    HousePartChooserComponent,
    IonButton,
    IonContent,
    IonIcon,
    LongPressDirective,
    MapMarkerDirective,
    MapMarkersDirective,
    MeasureBatchsSelectGroupsComponent,
    PageHeader,
    PinActions,
  ],
  templateUrl: './measure-batchs-point.component.html',
  styleUrl: './measure-batchs-point.component.css',
})
export default class MeasureBatchsPointComponent extends DrawingPage<PresetMarker> implements OnInit {
  /** The package. */
  region!: { id: string };

  local!: MeasurePointCtrl;
  readonly roleType = inject(AuthService).getRoleType();
  event?: BatchSelectEvent;
  groupId = '';
  /** The points of the group; missing while no group is open. */
  data?: DrawingGeometry[];
  isModify = false;
  /** The active tool. */
  toolbar?: string;
  uniqueId = '';
  isDrawn = false;

  @ViewChild(MeasureBatchsSelectGroupsComponent) private readonly panel!: MeasureBatchsSelectGroupsComponent;
  @ViewChild(HousePartChooserComponent) private readonly chooser!: HousePartChooserComponent;
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private downloaded: DrawingGeometry[] = [];
  /** The group as it was opened: an upload that still ran then may have taken it from the phone. */
  private opened: DrawingGeometry[] = [];
  private reading?: Subscription;
  private hideLoading?: () => void;

  ngOnInit(): void {
    // Needs region, which has to be set before the page is initialised.
    this.local = new MeasurePointCtrl(this.api, Velmor.enterpriseId, this.region.id);
  }

  override ngOnDestroy(): void {
    super.ngOnDestroy();
    // A read that ends after the page is gone must not touch it, and its loading sign would
    // otherwise stay on the screen.
    this.reading?.unsubscribe();
    this.hideLoading?.();
  }

  batchsSelected(event: BatchSelectEvent): void {
    // The open group is stored before event changes, because exitSave works with groupId, data and
    // opened, which initEvent replaces. If the write fails, the old group stays open and the panel
    // takes its choice back.
    this.exitSave().subscribe({
      next: () => {
        this.event = event;
        this.initEvent();
      },
      error: (failure) => {
        notSaved()(failure);
        this.panel.withdraw();
      },
    });
  }

  /** Opens the group of the choice. */
  initEvent(): void {
    const { region, library, targets, drawing } = this.event!;
    this.closeGroup();
    if (!drawing) return this.lacksDrawing();
    this.hideLoading = this.dialogs.showLoading();

    const { localMeasureGeo, measureGeo, drawings } = this.local;
    const ofDrawing = this.local.getMeasureGeoGroup(region, library, targets[0], drawing);
    // This key finds the group in both tables and is also written into each new point, so a change
    // to its form would cut off groups that are already stored.
    this.groupId = `${ofDrawing}-${drawing.name ?? ''}-${targets[0].id}`;
    const isOfGroup = ({ group }: DrawingGeometry) => group === this.groupId;
    // Yields once, when all three reads have finished, so the group and its drawing are set
    // together.
    this.reading = forkJoin([
      localMeasureGeo.findAll(isOfGroup),
      drawings.files.get(drawing.drawingId),
      measureGeo.findAll(isOfGroup),
    ]).subscribe({
      next: ([own, file, downloaded]) => {
        const pic = file?.uniqueId && drawings.files.toLocal(file);
        if (!pic) return this.lacksDrawing();
        // A group with records of its own on the phone counts as changed from the start, so
        // exitSave writes it even if nothing is touched.
        this.isModify = own.length > 0;
        // Own records replace the downloaded ones as a whole; the two lists aren't merged.
        this.opened = own.length ? own : downloaded;
        // The page changes its points in place.
        this.data = copyRecord(this.opened).filter(({ id, geometry }) => id && geometry);
        // Has to be set before inited runs, as toMarker looks here to decide whether a point is
        // old.
        this.downloaded = downloaded;
        this.geometry = readOutlines(drawing.polygon);
        this.uniqueId = file.uniqueId;
        // The same picture needs no new load, so inited gets the outcome of the last one. For a
        // new picture isDrawn turns false, which keeps taps from placing points until inited
        // reports success.
        if (pic === this.pic) return this.inited(this.isDrawn);
        [this.pic, this.isDrawn] = [pic, false];
      },
      error: Velmor.error(() => this.lacksDrawing()),
    });
  }

  inited(isLoaded: boolean): void {
    this.hideLoading?.();
    this.isDrawn = isLoaded;
    if (!isLoaded) return toast('加载图纸失败');
    // Of records with the same id only the first gets a marker. It is also the one that moved
    // finds.
    const points = (this.data ?? []).filter(
      (point, index, all) => all.findIndex(({ id }) => id === point.id) === index,
    );
    this.markers = points.map((point) => this.toMarker(point, 0));
  }

  /** Stores the group when it was changed, and yields whether it did. */
  exitSave(): Observable<boolean> {
    // Writing doesn't reset isModify: once a group is changed, each later call writes it again
    // until closeGroup clears the flag. Without a change or an open group it yields false at once,
    // so callers can go on in either case.
    if (!this.isModify || !this.data) return of(false);
    return this.local.localMeasureGeo.setGroup(this.groupId, this.data, this.opened).pipe(map(() => true));
  }

  /** Drops the points that got no value. Those of the server stay: not everybody may remove them. */
  save(): void {
    if (!this.data) return;
    // Of a new point without a value, a new one with "12" and a downloaded one without a value,
    // the last two stay.
    const kept = this.data.filter(({ id, extend }) => extend || this.isDownloaded(id));
    // Equal lengths mean that nothing was dropped. Returning here keeps a mere click on a marker
    // from marking the group as changed.
    if (kept.length === this.data.length) return;
    this.isModify = true;
    this.data = kept;
    this.markers = this.markers.filter((marker) => kept.some(({ id }) => id === marker.id));
  }

  override operateClick(event: MapOperateEvent): void {
    // The point being left is finished first, since this may remove its marker from the map.
    this.finishPoint();
    super.operateClick(event);
  }

  inputsComplete(): void {
    this.finishPoint();
    this.cancelEdit();
  }

  override press(event: Event, marker: PresetMarker): void {
    // New points are open to everybody. For one of the server, the role must share at least one
    // bit with the configured mask; a missing mask makes the result 0 and shows the tip.
    if (!marker.tag.old || this.roleType & Velmor.config.get('measure:point:editrole')!) super.press(event, marker);
    else toast(Velmor.config.get('measure:point:editrole:tips') || '仅集团用户可操作');
  }

  setToolbar(name: string, event: Event): void {
    event.stopPropagation();
    // Choosing the active tool again switches it off.
    this.toolbar = this.toolbar === name ? undefined : name;
  }

  addMarker(latlng: [number, number]): void {
    // A new point takes the part that the chooser shows, so several points in a row can be placed
    // for the same part.
    const { partName, partIndex } = this.chooser;
    const { groupId: group, uniqueId } = this;
    const point = {
      id: Velmor.uuid(),
      group,
      uniqueId,
      geometry: latlng.join(),
      extend: '',
      aliasName: partName[partIndex],
    };
    // The record and its marker are separate objects, so both lists need their entry. The caller
    // makes sure that data is there. The value is still empty: unless one is entered, the next
    // finishPoint drops the point again.
    this.data!.push(point);
    this.markers.push(this.toMarker(point, 1));
    this.isModify = true;
  }

  back(): void {
    // The page closes only after the group is stored or needs no storing; after a failed write it
    // stays open with the edits.
    this.exitSave().subscribe({ next: () => this.nav.close(), error: notSaved() });
  }

  appCenter(): void {
    const leave = () => {
      this.nav.popTo(0);
      Velmor.events.emit('offline:refresh', {});
    };
    askForWorkbench(this.dialogs).subscribe(() => this.exitSave().subscribe({ next: leave, error: notSaved() }));
  }

  protected override get isPlacing(): boolean {
    return this.toolbar === 'task';
  }

  protected tappedDrawing(latlng: [number, number]): void {
    if (this.toolbar === 'task' && this.data && this.isDrawn) this.addMarker(latlng);
  }

  protected moved({ id, latlng }: PresetMarker): void {
    const point = this.data?.find((one) => one.id === id);
    if (!point) return;
    // Back to the text form that toMarker splits: [31.2, 121.5] becomes "31.2,121.5".
    point.geometry = latlng.join();
    this.isModify = true;
    this.keep();
  }

  protected override deleted({ id }: PresetMarker): void {
    // This makes a new array, so nobody should hold on to the old one.
    this.data = this.data?.filter((point) => point.id !== id);
    this.isModify = true;
    this.keep();
  }

  private finishPoint(): void {
    // The order matters: points without a value have to be gone from data before keep stores it.
    this.save();
    this.setCurrent();
    this.keep();
  }

  /** What is finished is stored at once: the phone may die before the page is left. */
  private keep(): void {
    this.exitSave().subscribe({ error: notSaved() });
  }

  private closeGroup(): void {
    // Stops a read of the group before, which could otherwise fill the page after the new choice.
    // Nothing is stored here, so callers must run exitSave first or the edits are lost.
    this.reading?.unsubscribe();
    this.hideLoading?.();
    this.closePopup();
    this.data = this.marker = this.pressMarker = undefined;
    this.markers = [];
    this.isModify = false;
  }

  private isDownloaded(id: string | null): boolean {
    return this.downloaded.some((point) => point.id === id);
  }

  private lacksDrawing(): void {
    this.hideLoading?.();
    toast('加载图纸失败，请联系管理员重新配置此图纸并刷新离线数据！');
    this.panel.select(0);
  }

  /** `dataType` is 1 for a point that was placed just now. */
  private toMarker({ id, geometry, aliasName }: DrawingGeometry, dataType: number): PresetMarker {
    return {
      id: id!,
      latlng: geometry!.split(',').map(Number) as [number, number],
      iconSize: [30, 30],
      iconAnchor: [15, 15],
      dataType,
      status: { selected: false, editing: false, current: false },
      tag: { type: 'task', text: aliasName, old: this.isDownloaded(id), isNew: dataType === 1 },
    };
  }
}
