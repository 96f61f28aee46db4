/*
 * Narrows the inherited package list to projects with something recorded, and changes what a
 * deletion removes. The overrides give the base class another query, keep the filtered projects
 * whenever it shows new ones, and clear a package's records instead of the package itself unless
 * `deletesPackage` is set.
 */
import { Component, Input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { concatMap, defer, tap, type Observable } from 'rxjs';
import type { PackageProject, PackageRegion } from '@app/core/local/packages/package.model';
import { toast } from '@app/core/toast';
import { LoadState } from '../loading/load-state.component';
import { SearchFilterPipe } from '../search/search-filter.pipe';
import { VelmorSearchbarComponent } from '../search/velmor-searchbar.component';
import { OfflinePackageComponent, type ShownProject } from './offline-package.component';
import { PackageProgress } from './package-progress.component';
import { RefusedNote } from './refused-note.component';

/** The packages of one business in which something recorded waits for its upload or is put aside. */
@Component({
  selector: 'upload-package',
  imports: [
    IonButton,
    IonItem,
    IonItemOption,
    IonItemOptions,
    IonItemSliding,
    LoadState,
    PackageProgress,
    RefusedNote,
    SearchFilterPipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './upload-package.component.html',
  styleUrl: './packages.css',
})
export class UploadPackageComponent extends OfflinePackageComponent {
  /** Whether a deletion takes the whole package, or only what was recorded in it. */
  @Input() deletesPackage = false;

  /**
   * Empty until `show` has run for the first time.
   */
  private waiting: ShownProject[] = [];

  override getOffline(): ShownProject[] {
    return this.waiting;
  }

  protected override query(): Observable<PackageProject[]> {
    return this.local.query(false);
  }

  protected override show(projects: ShownProject[]): void {
    super.show(projects);
    // One region with `offline` set keeps its whole project: of two regions, one set and one not,
    // both stay in it.
    this.waiting = projects.filter(({ children }) => children.some(({ offline }) => offline));
  }

  protected override discard(region: PackageRegion): Observable<unknown> {
    if (this.deletesPackage) return super.discard(region);
    const module = this.local.getItem(region.id);
    // `checkDeletion` comes first: if it fails, `concatMap` never reaches `clearBatchs` and the
    // records stay. What is left is asked only after the clearing, since the answer decides
    // whether the message appears.
    return defer(() => module.checkDeletion()).pipe(
      concatMap(() => module.clearBatchs()),
      concatMap(() => module.hasOfflineAndStash()),
      tap((isLeft) => {
        if (isLeft) toast('已暂存的记录仍保留');
      }),
    );
  }
}
