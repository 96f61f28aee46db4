/*
 * Holds the logic shared by the pages that show one problem with its history. On init the opener's
 * data is shown first; then the loader fetches the record, merges it into shown and turns its
 * rectify records into timeline lines. The opener has to set data before that, since its id drives
 * both the request and the log page. Subclasses supply the template and may override viewLog and
 * leadsToReport.
 */
import { DatePipe } from '@angular/common';
import { Directive, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map, tap } from 'rxjs';
import { Api } from '@app/api/api';
import { PointResult } from '@app/api/v2/checks/batch.model';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { TargetFormula } from '@app/measure/formula/measure-codes';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { askForReport } from './ask-for-report';
import { historyLines } from './record-line';
import { RecordTimeline } from './record-timeline.component';
import { readRemark } from './remark';

/** A result of a report, or a target value of a batch. */
export type ShownResult = Partial<
  Omit<ProblemResult, 'values' | 'tag_Formula' | 'result' | 'timeLimit' | 'problemLevel'>
> & {
  id: string;
  values?: string | string[];
  tag_Formula?: number | string;
  result?: number | string;
  regionFullName?: string;
};

/**
 * Angular does not inherit a component's imports from its base class, so each page that uses
 * problem-detail.html has to list these itself.
 */
export const DETAIL_PARTS = [
  DatePipe,
  IonButton,
  IonContent,
  IonIcon,
  LoadState,
  PageHeader,
  RecordTimeline,
  RemarkImagesCameraComponent,
] as const;

/** One problem with its history. What the opener knows shows at once; the server's record fills the gaps. */
@Directive()
export abstract class ProblemDetail implements OnInit {
  data!: ShownResult;
  /** The names as the report shows them. */
  data2?: { regionName?: string; libraryName?: string };
  id?: string;
  batchType?: number;

  /** The problem as the server has it. */
  data3?: ProblemResult;

  protected shown!: ShownResult;
  protected note = '';
  protected readonly leadsToReport: boolean = true;
  protected readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);

  /**
   * One request serves both needs: tap refreshes the shown problem, then map makes the history out
   * of the same answer.
   */
  readonly recordList = loader(
    () =>
      this.api.batchs.batchResultsGet(Velmor.enterpriseId, this.data.id).pipe(
        tap((problem) => this.show(problem)),
        map(historyLines),
      ),
    [],
  );

  ngOnInit(): void {
    // Called without a record first, so that shown is set before the template reads it.
    this.show();
    this.recordList.load();
  }

  viewLog(): void {
    this.nav.push(() => import('./batch-rectify-records.page'), { id: this.data.id });
  }

  appCenter(): void {
    askForReport(this.dialogs).subscribe(() => this.nav.popTo(0));
  }

  /**
   * The code may come as a number or as text, hence the conversion. An undefined one becomes NaN,
   * which equals no formula.
   */
  protected get isPassFail(): boolean {
    return Number(this.shown.tag_Formula) === TargetFormula.PassFail;
  }

  protected get isPassed(): boolean {
    return Number(this.shown.result) === PointResult.Pass;
  }

  private show(problem?: ProblemResult): void {
    this.data3 = problem;
    // Null and undefined are dropped, or a gap in the opener's data would overwrite what the
    // server knows; 0 and "" count as known. data2 comes after data, so its regionName wins when
    // both have one.
    const known = [this.data, this.data2 ?? {}].flatMap(Object.entries).filter(([, value]) => value != null);
    this.shown = { ...problem, ...Object.fromEntries(known), id: this.data.id };
    this.note = readRemark(this.shown.description).note;
  }
}
