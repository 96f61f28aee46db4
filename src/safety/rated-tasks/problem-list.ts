import { Directive, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, type Observable } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import type { FilesModule } from '@app/media/files/files-module';
import { PreloadImageComponent } from '@app/media/viewer/preload-image.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

export const PROBLEM_LIST_PARTS = [IonContent, IonIcon, LoadState, PageHeader, PreloadImageComponent];

interface ListedProblem {
  groupId: string;
  region?: { name: string };
}

interface Row<Problem> {
  value: Problem;
  /** Of its first photo. */
  url?: string;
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
        map((files) =>
          problems.map((value) => ({ value, url: files.find(({ group }) => group === value.groupId)?.url })),
        ),
      );
  }
}
