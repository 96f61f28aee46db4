import { Directive, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, type Observable } from 'rxjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Navigator } from '@app/core/navigator';
import type { FilesModule } from '@app/media/files/files-module';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { RecordPicture } from '../record-table/record-picture.component';

export const PROBLEM_LIST_PARTS = [IonContent, IonIcon, LoadState, PageHeader, RecordPicture];

interface ListedProblem {
  groupId: string;
  region?: { name: string };
}

interface Row<Problem> {
  value: Problem;
  /** Its first photo or video. */
  file?: FileRecord;
}

/** A page of the problems that were recorded for one target, each with its first photo. */
@Directive()
export abstract class ProblemList<Problem extends ListedProblem> {
  abstract local: FilesModule;
  /** The check item. */
  abstract library: { name: string };
  /** What each row reads. */
  abstract readonly caption: string;

  protected readonly nav = inject(Navigator);
  readonly rows = loader(() => this.withPhotos(this.problems()), []);

  protected abstract problems(): Problem[];
  /** Opens a problem, or a new one. */
  abstract goTo(value?: Problem): void;

  ionViewWillEnter(): void {
    this.rows.reload();
  }

  private withPhotos(problems: Problem[]): Observable<Row<Problem>[]> {
    return this.local.files
      .findAll(({ group }) => problems.some(({ groupId }) => groupId === group))
      .pipe(
        map((files) => problems.map((value) => ({ value, file: files.find(({ group }) => group === value.groupId) }))),
      );
  }
}
