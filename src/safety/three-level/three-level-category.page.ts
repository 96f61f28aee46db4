/*
 * Shows the library items of one category and lets the user give each a result. "Not applicable"
 * and "no problem" are written through `Inspection.pass`, while choosing "problem" just opens the
 * list of problems and writes nothing here. After a write, and whenever the page is entered, the
 * items are built again from `data.matter`, so the chips follow the recorded state and not the
 * last tap.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, map, of } from 'rxjs';
import type { LibraryCategory, LibraryRecord } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { InspectionResult } from '@app/api/v2/reports/safety-report.model';
import { Dialogs } from '@app/core/dialogs';
import type { InspectionData } from '@app/core/inspections/inspection.model';
import type { LocalBizType } from '@app/core/inspections/local-biz-type';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { recordPhotoLocation } from '@app/map/position/inspection-locations';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { failureText } from '@app/widgets/sender';
import { Inspection } from './inspection';
import { librariesIn, libraryStatus } from './inspection-results';

/** By a library's `photoStatus`; with any other it takes no photos. */
const PHOTO_SOURCES: Record<number, number> = { 1: PhotoSource.Camera | PhotoSource.Album, 4: PhotoSource.Camera };

/**
 * What the template needs for one card; it is made anew on each load and not stored. While `zt` is
 * unset, no chip is selected and the title button stays disabled.
 */
interface Item {
  library: LibraryRecord;
  /** `InspectionResult` */
  zt?: number;
  /**
   * Ties the photos taken in the card to this item of this inspection.
   */
  groupId: string;
  sourceType?: number;
}

/** The items of one category, each with its result in the inspection. */
@Component({
  selector: 'three-level-category',
  imports: [ImagesCameraComponent, IonContent, IonIcon, LoadState, PageHeader],
  template: `
    <page-header [title]="category.name" />
    <ion-content>
      @for (item of libraries.value; track item.library.id) {
        <div class="card">
          <button class="row listtitle" [disabled]="item.zt !== results.Problem" (click)="goRecordList(item)">
            <span class="text">{{ $index + 1 }}、{{ item.library.name }}</span>
            @if (item.zt === results.Problem) {
              <ion-icon class="helmet" name="qv-fxyh" aria-label="问题清单" />
            }
          </button>
          <div class="chips">
            @for (tab of list; track tab.value) {
              <button class="chip" [class.selected]="tab.value === item.zt" (click)="changeTab(tab, item)">
                {{ tab.name }}
              </button>
            }
          </div>
          @if (item.zt === results.NoProblem && item.sourceType) {
            <div class="field stacked">
              <span>检查照片</span>
              <images-camera
                [group]="item.groupId"
                [local]="local"
                [sourceType]="item.sourceType"
                (imagesChange)="imagesChange($event.at(-1)!)"
              />
            </div>
          }
        </div>
      }
      <load-state [of]="libraries" empty="此分类下没有检查项" />
    </ion-content>
  `,
  styles: `
    .chips {
      display: grid;
      grid-template-columns: repeat(3, 1fr);
      padding-top: 0;
    }
    .helmet {
      color: var(--red);
      font-size: 28px;
    }
  `,
})
export default class ThreeLevelCategoryPage implements OnInit {
  category!: LibraryCategory;
  region!: Region;
  local!: LocalBizType;
  data!: InspectionData;

  readonly results = InspectionResult;
  readonly list = [
    { name: '无此项', value: InspectionResult.NotApplicable },
    { name: '无问题', value: InspectionResult.NoProblem },
    { name: '有问题', value: InspectionResult.Problem },
  ];
  /**
   * The callback uses `itemOf`, a field initialised further down, and `inspection`, which
   * `ngOnInit` sets, so it must not run before both exist.
   */
  readonly libraries = loader(
    () => this.local.libraries.findAll().pipe(map((all) => librariesIn(this.category, all).map(this.itemOf))),
    [],
  );

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private inspection!: Inspection;

  /**
   * Works on the `data` that the caller passed in and opens no inspection of its own. The inputs
   * aren't set yet in the constructor, so this has to wait until here.
   */
  ngOnInit(): void {
    this.inspection = new Inspection(this.local, this.data);
  }

  ionViewWillEnter(): void {
    this.libraries.reload();
  }

  /** An item has a problem once one is recorded. */
  changeTab({ value }: { value: number }, item: Item): void {
    // The result isn't set by the tap: a user who leaves the list without recording a problem
    // finds the former chip still selected.
    if (value === InspectionResult.Problem) return this.goRecordList(item);
    // Leaving "problem" for another result asks first, because the recorded problems go with it;
    // other changes pass straight through `of(true)`. The emitted value isn't looked at further
    // on, so `confirm` has to emit on agreement alone.
    const agreed =
      item.zt === InspectionResult.Problem
        ? this.dialogs.confirm('此检查项已记录问题，是否删除这些问题？', { ok: '删除' })
        : of(true);
    // The list is reloaded after the write has succeeded. On failure the items stay as they were
    // and a toast tells the reason.
    agreed.pipe(concatMap(() => this.inspection.pass(item.library, this.region, value))).subscribe({
      next: () => this.libraries.reload(),
      error: Velmor.error((failure) => toast(failureText(failure, '未能保存到手机，请检查存储空间'))),
    });
  }

  goRecordList({ library: libaray }: Item): void {
    const { local, data, region } = this;
    this.nav.push(() => import('./library-checked-points.page'), { local, data, region, libaray });
  }

  /**
   * The template passes the last image of the list that the camera component emits, so the newest
   * photo has to stand at the end.
   */
  imagesChange(photo: FileRecord): void {
    recordPhotoLocation(this.local, this.data.bathch, photo);
  }

  /**
   * An arrow function, since it is handed to `map` unbound and still needs `this`. With
   * `photoStatus` 1 the item offers camera and album, with 4 the camera alone; a missing status is
   * looked up as 0, finds no source, and the template leaves the photo field out.
   */
  private readonly itemOf = (library: LibraryRecord): Item => ({
    library,
    zt: libraryStatus(this.data.matter, library.id),
    groupId: this.inspection.itemGroup(library.id),
    sourceType: PHOTO_SOURCES[library.photoStatus ?? 0],
  });
}
