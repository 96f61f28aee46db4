/*
 * Takes a pin from the tap on a region's drawing to its stored problems. `show` loads a drawing
 * and its record together and then swaps region, picture and markers; a tap makes a pin,
 * pointDetailEdit opens the form for it, and the form's answer comes back through `store`. An
 * empty tag.val marks a pin without problems: its position lives in `draft`, while changes to
 * other pins go to the record in `data`. Once a new pin is stored, `begin` starts another draft
 * with its own photo group.
 */
import { Component, ViewChild, inject, type AfterViewInit, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, filter, firstValueFrom, lastValueFrom, map } from 'rxjs';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { DrawingPage } from '@app/map/drawing/drawing-page';
import type { Pin } from '@app/map/drawing/drawing-pin.component';
import { PagePins } from '@app/map/drawing/page-pins.component';
import { PinActions } from '@app/map/drawing/pin-actions.component';
import { MapMarkersDirective } from '@app/map/markers/map-markers.directive';
import { showAboveCentre } from '@app/map/raster/show-above-centre';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { AttachmentSources } from '@app/media/files/attachment-sources';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { CANCELLED } from '@app/platform/files/choose-files';
import { bareRegion, chooseRegion } from '@app/widgets/form/choose-region';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import { SpecialSelectTreeComponent } from '@app/widgets/tree/special-select-tree.component';
import type { LocalBizProblems } from '../store/local-biz-problems';
import { loadPinDrawing, newPin, pinRegions, pinsOf, type PinDrawing } from './pin-drawing';
import { PinRecord, placeTexts, type PinAnswer } from './pin-record';

/** What waits for a pin. */
interface PinsDraft {
  /** Of the photos. */
  group: string;
  /**
   * Carried over by `begin` into the next draft, so the same drawing goes on after a new pin is
   * stored.
   */
  region?: Region;
  /** Where the new pin stands that has no problems yet. */
  latlng?: [number, number];
}

/** Places pins on the drawing of a building or floor, and stores the problems at each as soon as they are said. */
@Component({
  selector: 'drawing-problem-point',
  imports: [
    EmptyState,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    IonIcon,
    MapMarkersDirective,
    PageHeader,
    PagePins,
    PinActions,
    SpecialSelectTreeComponent,
  ],
  templateUrl: './drawing-problem-point.page.html',
  styleUrl: './drawing-problem-point.page.css',
})
export default class DrawingProblemPointPage extends DrawingPage<Pin> implements OnInit, AfterViewInit {
  local!: LocalBizProblems;
  bid = '';
  /** Opens at the pins of this region; without it the user takes a photo and chooses one. */
  place?: Region;

  draft!: PinsDraft;
  /**
   * Unset until a region has loaded. `show` sets it before `pic`, so it is there when `inited`
   * builds the markers for that picture.
   */
  data?: PinRecord;
  toolbar = 'active';
  /** Those that wait for a pin. */
  readonly photos = new UnsavedChanges(() => this.local.files);

  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  @ViewChild(SpecialSelectTreeComponent) private readonly regionTree!: SpecialSelectTreeComponent;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sources = inject(AttachmentSources);
  private readonly roleType = inject(AuthService).getRoleType();
  private drawing?: PinDrawing;
  /**
   * True while the picture in `pic` is loaded; until then a tap places no pin and the markers stay
   * empty.
   */
  private isDrawn = false;
  /**
   * Held while the form of a pin is open, so that a second tap neither places another pin nor
   * opens another form.
   */
  private isAsking = false;

  ngOnInit(): void {
    // Has to happen here, because ngAfterViewInit already reads the region from the draft.
    this.begin();
  }

  ngAfterViewInit(): void {
    const { region } = this.draft;
    if (region) return this.show(region);
    this.openRegionSelect();
    // The second callback opens the tree only if no region has loaded and the tree is not on
    // display already.
    this.photos.takeFirst(
      () => this.camera,
      () => this.data || this.regionTree.display || this.openRegionSelect(),
    );
  }

  openRegionSelect(): void {
    const from = this.data?.region.id;
    // Choosing the current region again is filtered out, so its drawing and markers are not loaded
    // anew.
    chooseRegion(this.regionTree, this.local.regions.findAll().pipe(map((all) => pinRegions(all))), { from })
      .pipe(filter(({ id }) => id !== from))
      .subscribe({ next: (region) => this.show(region), error: notLoaded() });
  }

  inited(isLoaded: boolean): void {
    this.isDrawn = isLoaded;
    if (isLoaded) this.markers = this.pins();
    else this.dialogs.toast('加载图纸失败');
  }

  setToolbar(name: string, event: Event): void {
    event.stopPropagation();
    this.toolbar = this.toolbar === name ? '' : name;
  }

  /** Goes on with the current pin, or the newest; it gets the photos that wait. */
  setLocation(): void {
    const { local, data: record, drawing } = this;
    // Tries the current pin first, then the markers from last to first, and takes the first with
    // problems. With A and B stored and an empty C current, C is passed over and B is found. The
    // spread copies the list, since reverse would turn this.markers itself around.
    const pin = [this.marker, ...[...this.markers].reverse()].find((one) => one?.tag.val.length);
    if (!record || !pin) return toast('请在图纸上标记问题位置!');
    // The photos move before the detail page opens, because that page shows the group of the pin's
    // first point. If the move fails, the page does not open. Its answer closes this page as well.
    this.movePhotos(this.groupOf(pin)).then(
      () =>
        this.nav
          .push(() => import('./monthly-problem-detail.component'), { local, record, pinId: pin.id, drawing })
          .subscribe(() => this.nav.close()),
      notSaved(),
    );
  }

  /** Takes one photo with the camera into a group. */
  addPhoto(group: string): void {
    this.camera.filePhoto
      .getPhoto({ table: this.local.files.table, record: { group } }, PhotoSource.Camera)
      .pipe(concatMap((photo) => this.sources.local(this.local, true).add({ ...photo, group })))
      .subscribe({
        // Sent only after the photo has been added to the local files, so a listener that reads
        // the group again can find it.
        next: () => this.sources.changes.next({ group, by: this }),
        // A cancelled camera ends here without a message; other failures go on to the toast.
        error: (failure) =>
          failure === CANCELLED || Velmor.error(() => toast(failureText(failure, '拍摄失败')))(failure),
      });
  }

  cancel(): void {
    this.photos.leave();
  }

  appCenter(): void {
    this.photos.askForWorkbench('是否回到应用中心').subscribe(() => this.nav.openDesktop(0));
  }

  protected override get isPlacing(): boolean {
    return this.toolbar === 'active';
  }

  protected tappedDrawing(latlng: [number, number]): void {
    // Outside placing mode, or before the picture is there, a tap on the drawing only clears the
    // selection.
    if (!this.isPlacing || !this.isDrawn) return this.setCurrent();
    if (this.isAsking) return;
    this.draft.latlng = latlng;
    const pin = newPin(Velmor.uuid(), latlng);
    // Drops an earlier pin without problems, so that there is never more than one: with A stored
    // and B empty, a tap leaves A and the new pin. This fits the draft, which has room for a
    // single position.
    this.markers = [...this.markers.filter(({ tag }) => tag.val.length), pin];
    this.tappedMarker(pin);
  }

  protected override tappedMarker(pin: Pin): void {
    // The pin becomes current even when no form follows, as setLocation looks there first.
    this.current(pin);
    if (this.isAsking || !Velmor.config.get('yf:new:version')) return;
    this.isAsking = true;
    this.pointDetailEdit(pin)
      .catch(notSaved())
      .finally(() => (this.isAsking = false));
  }

  protected override chosen({ latlng }: Pin): void {
    if (this.map.map) showAboveCentre(this.map.map.map, latlng);
  }

  protected moved({ id, latlng, tag }: Pin): void {
    if (!tag.val.length) this.draft.latlng = latlng;
    else this.data!.patch(id, placeTexts(latlng)).catch((failure) => this.failed(failure));
  }

  protected override deleted({ id, tag }: Pin): void {
    if (!tag.val.length) this.draft.latlng = undefined;
    else this.data!.remove(id).catch((failure) => this.failed(failure));
  }

  /** A region without a drawing is not taken: its pins would stand on another's. */
  private show(region: Region): void {
    // Nothing on the page changes before both loads are done and the drawing has passed its tests,
    // so a refused region leaves the present one with its pins and draft.
    Promise.all([loadPinDrawing(this.local, region.id), PinRecord.open(this.local, region, this.roleType)]).then(
      ([drawing, record]) => {
        if (!drawing) return toast('所选区域暂未配置图纸');
        if (!drawing.pic) return this.dialogs.toast('加载图纸失败');
        this.closePopup();
        // Compares with the old picture, so it must come before `pic` is set. If two regions share
        // a picture, isDrawn stays true and the markers are built below; with another picture it
        // turns false and they wait for `inited`.
        this.isDrawn &&= drawing.pic === this.pic;
        // A position counts only on the drawing where it was tapped. A draft of the same region
        // keeps its pin.
        if (region.id !== this.draft.region?.id) this.draft.latlng = undefined;
        this.draft.region = bareRegion(region);
        this.data = record;
        this.drawing = drawing;
        this.pic = drawing.pic;
        this.geometry = drawing.geometry;
        this.markers = this.isDrawn ? this.pins() : [];
        this.setCurrent();
      },
      notLoaded(),
    );
  }

  private begin(): void {
    // On the first call there is no draft yet, so the region comes from `place`, if there is one;
    // later calls keep the region at hand.
    const region = this.draft?.region ?? (this.place && bareRegion(this.place));
    this.draft = { group: `security-monthly-inspection_${Velmor.uuid()}`, region };
    // To look at a place costs nothing.
    const group = ({ group: own }: PinsDraft) => own;
    this.photos.keep(this, 'draft', { of: this.place?.id, isNew: true, group, told: group });
  }

  private pins(): Pin[] {
    const { latlng } = this.draft;
    // The pin from the draft gets a fresh id each time the markers are built, so the id of an
    // empty pin can't be relied on afterwards.
    return [...pinsOf(this.data!.targetValues), ...(latlng ? [newPin(Velmor.uuid(), latlng)] : [])];
  }

  private async pointDetailEdit(pin: Pin): Promise<void> {
    const record = this.data!;
    const ponits = record.pointsAt(pin.id);
    const params = {
      local: this.local,
      region: record.region,
      ponits,
      group: ponits[0]?.groupId ?? this.photos.group,
      opener: this.photos,
      write: (answer: PinAnswer) => this.store(pin, answer),
    };
    // The form closes without a value, and lastValueFrom would reject on that; the default keeps a
    // plain close from being reported as a failed save.
    await lastValueFrom(
      this.nav.modal(() => import('./part-problem-entry.page'), params),
      { defaultValue: undefined },
    );
    // Reads the points again, since `store` may have written some while the form was open. The tag
    // is changed in place, so the marker on display gets the new values.
    const { val, status } = newPin(pin.id, pin.latlng, record.pointsAt(pin.id)).tag;
    Object.assign(pin.tag, { val, status });
  }

  /** A new pin takes the photos that wait. */
  private async store(pin: Pin, answer: PinAnswer): Promise<void> {
    const { data: record, drawing, photos } = this;
    const group = this.groupOf(pin);
    const write = () => record!.reSet({ id: pin.id, group, latlng: pin.latlng, drawingId: drawing!.drawingId }, answer);
    // The photos of a pin with problems are in its own group already, so only the record is
    // written.
    if (record!.pointsAt(pin.id).length) return write();
    // Writes first and moves the photos second: if the write fails, they stay in the waiting
    // group. `begin` comes last because movePhotos still needs the old group name.
    await photos.keptBy(async () => {
      await write();
      await this.movePhotos(group);
    });
    this.begin();
  }

  private groupOf({ id }: Pin): string {
    // A stored group wins. Otherwise the name is built from fixed parts, so the same pin gets the
    // same group each time: bid "m", batch "b7" and pin "p1" give "special-m-b7-p1".
    return this.data!.pointsAt(id)[0]?.groupId ?? `special-${this.bid}-${this.data!.batch.id}-${id}`;
  }

  private async movePhotos(group: string): Promise<void> {
    const from = this.photos.group;
    await firstValueFrom(
      this.local.files.local.edit((files) => files.map((file) => (file.group === from ? { ...file, group } : file))),
    );
    // Angular calls this hook by itself only when a bound input changes. The edit changed the
    // table alone, so the camera is told by hand.
    this.camera.ngOnChanges();
  }

  /** The pins go back to what is stored. */
  private failed(failure: unknown): void {
    notSaved()(failure);
    // Takes all markers away and builds them 50 ms later from the record and the draft, so that
    // one moved or deleted on screen is made anew at its stored place.
    this.markers = [];
    this.timers.later(50, () => this.inited(true));
  }
}
