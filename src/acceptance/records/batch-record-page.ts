/*
 * Loads and shows one acceptance batch for the pages that extend it. On init the list of batches
 * is loaded, and its first entry becomes the current batch, which starts the load of the detail.
 * The subclass's `prepare` turns that detail into what `shown` holds. Choosing another entry later
 * repeats only the second half of this path. A spot check isn't opened here but announced as an
 * event.
 */
import { Directive, inject, type OnInit } from '@angular/core';
import { map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType, type BatchTab } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import type { MeasureCheckBatchEvent } from '@app/core/values/measure-check-batch.model';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';

/** One batch, or without an id all the batches of a region and library. */
export type BatchItem = Partial<Pick<AcceptanceBatch, 'id' | 'batchType' | 'regionId' | 'libraryId'>>;

export const DETAIL_FIELDS = 'matter;library;target;value';

/** A page that shows one batch at a time, and from which its spot check starts. Without any batch it closes itself. */
@Directive()
export abstract class BatchRecordPage<Shown> implements OnInit {
  /**
   * Has to be set before `ngOnInit`, because the list is asked for with its ids.
   */
  item!: BatchItem;

  protected readonly api = inject(Api);
  protected readonly auth = inject(AuthService);
  protected readonly nav = inject(Navigator);

  /** The contractor makes no spot checks. */
  readonly checkBtn = this.auth.getRoleType() !== EnterpriseType.Construction;
  readonly batchsList = loader(() => this.listBatches().pipe(tap((batches) => this.begin(batches))), []);
  /**
   * `changeBatch` sets it before it loads `shown`; `fetchDetailData` relies on that order and
   * doesn't check.
   */
  currentBatch?: BatchTab;
  readonly shown = loader(() => this.fetchDetailData().pipe(map((batch) => this.prepare(batch))));

  /**
   * Read only when a batch has arrived. A subclass gets its fields after those of this class, so
   * an initializer here would still find it undefined.
   */
  protected abstract readonly prepare: (batch: AcceptanceBatch) => Shown;

  ngOnInit(): void {
    this.batchsList.load();
  }

  changeBatch(entry: BatchTab): void {
    this.currentBatch = entry;
    this.shown.load();
  }

  protected startSpotCheck({ id, batchType, regionId, libraryId }: AcceptanceBatch, fullName?: string): void {
    // Without a name, or with an empty one, the spread adds no `fullName` key at all.
    const event: MeasureCheckBatchEvent = {
      batchId: id,
      batchType: batchType ?? this.batchType,
      regionId,
      libraryId,
      ...(fullName && { fullName }),
    };
    Velmor.events.emit('measure:check:batch', event);
  }

  private get batchType(): number {
    return this.item.batchType ?? BatchType.ProcedureAcceptance;
  }

  private listBatches(): Observable<BatchTab[]> {
    const { id, regionId, libraryId } = this.item;
    // A known id needs no request: a list of one entry takes the same path as a loaded list. An
    // empty id counts as none.
    if (id) return of([{ batchid: id, name: '' }]);
    return this.api.batchs
      .procedureAcceptanceBatch(Velmor.enterpriseId, this.batchType, regionId, libraryId)
      .pipe(map((batches) => batches ?? []));
  }

  private begin([first]: BatchTab[]): void {
    if (first) this.changeBatch(first);
    else this.nav.close();
  }

  private fetchDetailData(): Observable<AcceptanceBatch> {
    // The signed-in user's own enterprise goes before the one that is set globally.
    const enterpriseId = this.auth.current()?.enterprise?.id ?? Velmor.enterpriseId;
    return this.api.batchs.batchsGet(enterpriseId, this.currentBatch!.batchid, DETAIL_FIELDS);
  }
}
