/*
 * Lets a region's check be filled in from what is stored on the device. The stored check, the
 * libraries and the drawings are read together and turned into items, which the controls in the
 * template then change directly. Saving goes through `editing`: the page first says whether
 * something is missing, then writes the items back into the check and stores it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { packageDrawings } from '@app/map/drawing/find-drawing';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { CheckEditing } from '../check-items/check-editing';
import { ChoiceChips } from '../check-items/choice-chips.component';
import { ItemProblemFields } from '../check-items/item-problem-fields.component';
import type { OpenCheck } from '../check-items/local-safety-check';
import { LocalSixPercent } from './local-six-percent';
import {
  lacksOf,
  PassStatus,
  PHOTO_GROUPS,
  readItems,
  writeItems,
  type SixPercentCheckItem,
} from './six-percent-items';

/** Records the dust-control check of a region: every item passes or fails, and has a photo. */
@Component({
  selector: 'six-percent-check',
  imports: [
    ChoiceChips,
    DaysSelectComponent,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    ItemProblemFields,
    LoadState,
    PageHeader,
    SimpleSelectTreeComponent,
  ],
  template: `
    <page-header title="扬尘治理月检" (back)="editing.leave()">
      <ion-button [disabled]="!items.hasAnswer" (click)="save()">保存</ion-button>
    </page-header>
    <ion-content>
      <div class="sub-title">{{ region.name }}</div>
      @for (item of items.value; track item.id) {
        <div class="card">
          <div class="row">
            <b class="text">{{ item.name }}</b>
          </div>
          <div class="field required">
            <span>检查结论</span>
            <choice-chips [choices]="conclusions" [(value)]="item.passStatus" />
          </div>
          <div class="field required">
            <span>{{ item.passStatus === fail ? '问题照片' : '检查照片' }}</span>
            <images-camera
              [group]="item.group"
              [local]="local"
              [sourceType]="sourceType"
              (imgsContLength)="notePhotos(item, $event)"
            />
          </div>
          @if (item.passStatus === fail) {
            <item-problem-fields [problem]="item" [local]="local" [tree]="tree" [days]="days" [needsTimeLimit]="true" />
          }
          @if (missing(item); as names) {
            <p class="form-error">保存时缺少：{{ names }}</p>
          }
        </div>
      }
      <load-state [of]="items" empty="暂无检查项，请刷新离线包" />
    </ion-content>
    <simple-select-tree #tree />
    <days-select #days />
  `,
})
export default class SixPercentCheckPage implements OnInit {
  /** The package's. */
  region!: { id: string; name: string };
  /** Handed on by the project list. */
  type?: number;

  local!: LocalSixPercent;
  /**
   * Begins as an empty list, so that the template has something to loop over before loading ends.
   */
  readonly items = loader(() => this.initData(), []);
  /**
   * Gets `local` through a function, because it is still undefined when this field is initialised.
   */
  readonly editing = new CheckEditing(() => this.local);
  /** The groups that have photos. Missing until a first attempt to save has asked for all that an item needs. */
  private withPhotos?: Set<string>;

  protected readonly fail = PassStatus.Fail;
  /**
   * Joins two flags, so a photo may come from the camera or from the album.
   */
  protected readonly sourceType = PhotoSource.Camera | PhotoSource.Album;
  protected readonly conclusions = [
    { name: '合格', value: PassStatus.Pass },
    { name: '不合格', value: PassStatus.Fail },
  ];
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  /**
   * Set while the items load; `save` relies on it and must not run before.
   */
  private check!: OpenCheck;
  private drawings: RegionDrawing[] = [];

  ngOnInit(): void {
    // Has to come before `load`, whose work starts from `local`.
    this.local = new LocalSixPercent(this.api, Velmor.enterpriseId, this.region.id);
    this.items.load();
  }

  missing(item: SixPercentCheckItem): string {
    // Gives the missing parts as one text. Before the first attempt to save, and for a complete
    // item, it is empty: the template then shows no error and `save` finds nothing to object to.
    return this.withPhotos ? lacksOf(item, this.withPhotos, this.drawings).join('、') : '';
  }

  notePhotos({ group }: SixPercentCheckItem, count: number): void {
    // Keeps the set right as photos come and go after the first attempt: a count of 2 adds the
    // group, 0 takes it out. Before that there is no set, and nothing needs noting.
    if (count) this.withPhotos?.add(group);
    else this.withPhotos?.delete(group);
  }

  save(): void {
    const { local, check, items } = this;
    this.editing.save(
      (withPhotos) => {
        // Must be set first, as `missing` reports nothing without it. It also makes the errors
        // appear on the cards.
        this.withPhotos = withPhotos;
        return items.value.some((item) => this.missing(item)) ? '请录入完整检查信息' : undefined;
      },
      () => {
        // Puts the answers into `check.matter` before the check is stored; in the other order they
        // would be left out.
        writeItems(local, items.value, check.matter);
        return local.saveCheck(check);
      },
    );
  }

  private initData(): Observable<SixPercentCheckItem[]> {
    const { local } = this;
    // Waits for all three and goes on once with their last values; if one fails, the loading fails
    // as a whole.
    return forkJoin([local.storedCheck(), local.libraries.findAll(), packageDrawings(local)]).pipe(
      map(([stored, libraries, drawings]) => {
        // Kept for `missing`, which needs the drawings to tell what an item lacks.
        this.drawings = drawings;
        // A region without a stored check starts with a new one. Either way `save` later writes
        // into this same object.
        this.check = stored ?? local.newCheck(this.region, this.auth.getRoleType());
        const items = readItems(local, libraries, this.check.matter);
        // `isNew` tells the editing that nothing was stored before. Each item gets the same
        // pattern for its photo groups.
        return this.editing.begin(items, { isNew: !stored, group: () => `${PHOTO_GROUPS}*` });
      }),
    );
  }
}
