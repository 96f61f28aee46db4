/*
 * Shows the remark on a library and, below it, its visible targets with their remarks and
 * pictures. The opener sets the plain fields before ngOnInit, which picks the remark at once and
 * starts the loader for the rest. A tap on a picture closes the card with that picture as the
 * answer; the card stops the click there, so the host's own handler doesn't close a second time.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom } from 'rxjs';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import type { LocalBiz1Measure } from '../store/local-biz1-measure';

/** An attachment of a target with its address on the phone. */
export interface HelpPicture {
  pic: string;
  item: FileRecord;
}

/** A card with the project's remark on a library, and how its targets are measured. Answers with a tapped picture. */
@Component({
  selector: 'library-help',
  imports: [IonIcon, LoadState],
  template: `
    <div class="help" role="dialog" aria-label="分项说明" (click)="$event.stopPropagation()">
      @if (remark) {
        <p>{{ remark }}</p>
      }
      @for (row of rows.value; track row.target.id) {
        <h2>{{ row.target.name }}</h2>
        <p>{{ row.target.remark || '暂无说明' }}</p>
        @if (row.pictures.length) {
          <div class="photos">
            @for (picture of row.pictures; track picture.item.id) {
              <button (click)="nav.close(picture)"><img [src]="picture.pic" [alt]="picture.item.name" /></button>
            }
          </div>
        }
      }
      <load-state [of]="rows" empty="暂无说明" />
    </div>
    <button class="close" aria-label="关闭"><ion-icon name="qv-close-c"></ion-icon></button>
  `,
  styleUrl: './help-card.css',
  host: { '(click)': 'nav.close()' },
})
export default class LibraryHelpPage implements OnInit {
  /**
   * The local data of the open package, from which libraries, files and the visibility of targets
   * are read.
   */
  local!: LocalBiz1Measure;
  libraryId!: string;
  /** All targets of the library while none is chosen. */
  targets?: LibraryTarget[];
  projectId?: string;
  libraryRemarkers: { libraryId?: string; regionId?: string; remark?: string }[] = [];

  remark?: string;
  readonly rows = loader(() => this.read(), []);
  protected readonly nav = inject(Navigator);

  ngOnInit(): void {
    // An entry without a region suits all projects. The first match counts, so where a general and
    // a project entry both exist, their order decides.
    this.remark = this.libraryRemarkers.find(
      ({ libraryId, regionId }) => libraryId === this.libraryId && (!regionId || regionId === this.projectId),
    )?.remark;
    this.rows.load();
  }

  private async read(): Promise<{ target: LibraryTarget; pictures: HelpPicture[] }[]> {
    const { libraries, fileContailers, libraryTargetCtrl } = this.local;
    // Targets handed over are taken as they are, even an empty list. Otherwise the library is
    // looked up, and one that isn't found gives no rows.
    const targets = this.targets ?? (await firstValueFrom(libraries.get(this.libraryId)))?.targets ?? [];
    // Pictures for which toLocal gives no address are left out, as the card could not show them.
    const picturesOf = async ({ id }: LibraryTarget) =>
      (await firstValueFrom(fileContailers.ofTarget(id)))
        .map((item) => ({ item, pic: fileContailers.files.toLocal(item) }))
        .filter(({ pic }) => pic);
    const shown = targets.filter((target) => libraryTargetCtrl.isVisible(target));
    // The rows keep the order of the targets, however long their pictures take. If one lookup
    // fails, the whole read fails.
    return Promise.all(shown.map(async (target) => ({ target, pictures: await picturesOf(target) })));
  }
}
