/*
 * Lists a region's problems beside its drawing and lets the user choose a row, open a problem,
 * take photos or accept several problems at once. The chosen index and the list belong to the
 * parent: a choice goes out as an event and takes effect when the parent passes the new index back
 * in. Photos are reported to the parent when their number changes. Further acceptances are
 * appended to the stage's local records, after which the caller's completion runs.
 */
import { DatePipe } from '@angular/common';
import {
  Component,
  EventEmitter,
  Input,
  Output,
  QueryList,
  ViewChildren,
  inject,
  type AfterViewChecked,
  type ElementRef,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, EMPTY, finalize, map } from 'rxjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import {
  NOT_MEASURED,
  RectifyAction,
  RectifyStatus,
  type LocalActionRecord,
  type ProblemResult,
} from '@app/api/v2/checks/problem.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { knownOf } from '@app/core/problems/local-problem-rectify-records';
import { itemName, shownDescription } from '@app/core/problems/problem-names';
import { problemGroup, replyGroup } from '@app/core/problems/problem-photos';
import { awaitsVerifier } from '@app/core/problems/problem-state';
import { Velmor } from '@app/core/velmor';
import { placeOf } from '@app/map/raster/drawing-plane';
import { RemarkImagesCameraComponent } from '@app/media/camera/remark/remark-images-camera.component';
import { isSamePlace, rowKey, type ProblemMarker } from './problem-markers';

/**
 * Batch types with a fixed ribbon; batchLabel looks here before it asks the configuration.
 */
const ribbons: Record<number, string> = {
  [BatchType.Measurement]: '实测',
  [BatchType.DailyInspection]: '巡检',
  [BatchType.SafetyInspection]: '安全',
  [BatchType.SafetyAcceptance]: '安全',
};

/** The list beside the drawing of a region's problems. Its content stands below the rows. */
@Component({
  selector: 'problem-cks',
  imports: [DatePipe, IonIcon, RemarkImagesCameraComponent],
  templateUrl: './problem-cks.component.html',
  styleUrl: './problem-cks.component.css',
})
export class ProblemCksComponent implements AfterViewChecked {
  /** Set while a drawing is shown. */
  @Input() pic?: string;
  @Input() markers: ProblemMarker[] = [];
  @Input() list: ProblemResult[] = [];
  /** The problems of the region that are the user's to verify, also those that share a row. */
  @Input() verifiable: ProblemResult[] = [];
  @Input({ required: true }) local!: LocalProblemOffline;
  @Input() status = 0;
  /** The list covers the drawing. */
  @Input() fullScreen = false;
  /** The index of the chosen row, -1 for none. */
  @Input() current = -1;

  @Output() readonly currentChange = new EventEmitter<number>();
  @Output() readonly onNav = new EventEmitter<ProblemResult>();
  @Output() readonly fullScreenClick = new EventEmitter<boolean>();
  /** The stage's records on the phone have changed. */
  @Output() readonly complated = new EventEmitter<void>();

  /**
   * Batch types are bits, so this mask lets hasFlags test for several of them at once.
   */
  protected readonly withValues = BatchType.Measurement | BatchType.QuarterlyMeasurement | BatchType.MonthlyMeasurement;
  protected readonly unable = RectifyStatus.Unable;
  protected readonly problemGroup = problemGroup;
  protected readonly identify = rowKey;

  @ViewChildren('row') private readonly rows!: QueryList<ElementRef<HTMLElement>>;
  private readonly dialogs = inject(Dialogs);
  /**
   * The last known number of photos by problem id, kept to tell a real change from a repeated
   * report.
   */
  private readonly photoCounts = new Map<string, number>();
  /**
   * Starts at -1 like current, so nothing scrolls until a row is chosen.
   */
  private scrolledTo = -1;

  ngAfterViewChecked(): void {
    // Angular calls this hook after each check of the view. Without this test the list would jump
    // back to the chosen row while the user scrolls elsewhere.
    if (this.current === this.scrolledTo) return;
    this.scrolledTo = this.current;
    // An index of -1 finds no row and scrolls nothing. With 'nearest', a row that is already in
    // full view stays where it is.
    this.rows.get(this.current)?.nativeElement.scrollIntoView({ block: 'nearest' });
  }

  setCurrent(index: number): void {
    this.currentChange.emit(index);
  }

  isCurrent(record: ProblemResult): boolean {
    // Compares the objects themselves, not their ids, so the record has to come from the current
    // list. At index -1 no row matches.
    return this.list[this.current] === record;
  }

  isMeasured({ batchType }: ProblemResult): boolean {
    return batchType === BatchType.Measurement;
  }

  hasPoint(record: ProblemResult): boolean {
    return !!placeOf(record);
  }

  hasFlags(code: number, mask: number): boolean {
    // One common bit is enough: code 4 with mask 6 gives 4, so true; code 1 with mask 6 gives 0,
    // so false.
    return !!(code & mask);
  }

  /** A problem in free text has no target of its own. */
  heading(record: ProblemResult): string {
    const { libraryName, targetId, targetName } = record;
    // Free text is recognised by a targetId equal to the targetName. Otherwise library 'L', target
    // 'T' and description 'D' give 'L/T D'.
    const text = targetId === targetName ? ` ${itemName(record)}` : `${targetName ?? ''} ${shownDescription(record)}`;
    return `${libraryName ?? ''}/${text}`;
  }

  batchLabel(code: number): string {
    const configured = Velmor.config.get('enum:type:1');
    // The configured labels may be a function or a table. An empty or absent label ends in the
    // general word for other types.
    return ribbons[code] ?? ((typeof configured === 'function' ? configured(code) : configured?.[code]) || '其它');
  }

  navItem(record: ProblemResult): void {
    this.onNav.emit(record);
  }

  /** What is taken here appears on the page that answers the problem. */
  getGroupId(record: ProblemResult): string {
    return replyGroup(record);
  }

  getPhotoName(record: ProblemResult): string {
    return awaitsVerifier(record) ? '验证照片' : '整改照片';
  }

  photoRemark({ regionName }: ProblemResult): string {
    return `部位:${regionName}  上传人:${Velmor.user?.displayName}`;
  }

  imgsContLength({ images }: { images: unknown[] }, { id }: ProblemResult): void {
    // A problem not seen before counts as 0, so a first report without photos emits nothing.
    // Reports of 2, 2 and 3 photos emit at the first and the third.
    const before = this.photoCounts.get(id) ?? 0;
    this.photoCounts.set(id, images.length);
    if (images.length !== before) this.complated.emit();
  }

  /** After a rectification was accepted: offers to accept what else the same party has raised there and waits, too. */
  rectifyAllStatus(record: ProblemResult, completion: () => void): void {
    const { localRecord } = this.local;
    // Candidates must be submitted, raised by the same role and lie at the same place. They come
    // from verifiable, not from list, because problems that share a row would be missed there.
    const waiting = this.verifiable.filter(
      (other) =>
        other.rectifyStatus === RectifyStatus.Submitted &&
        other.roleType === record.roleType &&
        isSamePlace(record, other),
    );
    // Problems that already have a record on the phone are left out, as is the one just accepted,
    // so none gets a second answer. If no others remain, EMPTY ends the stream without a question.
    // The finalize calls completion when the stream ends, whether it completes or fails, so the
    // caller can go on in both cases.
    localRecord
      .findAll()
      .pipe(
        map((pending) => waiting.filter(({ id }) => id !== record.id && !pending.some((one) => one.id === id))),
        concatMap((others) =>
          others.length
            ? this.dialogs
                .confirm(`该位置还有${others.length}个待验证的问题，是否一并确认整改完成？`, { ok: '一并确认' })
                .pipe(concatMap(() => localRecord.append(others.map(acceptance))))
            : EMPTY,
        ),
        finalize(completion),
      )
      .subscribe({ error: notSaved() });
  }
}

/**
 * Builds the record that accepts a problem without a remark or measured values, as the user is
 * asked only once for all of them.
 */
function acceptance(problem: ProblemResult): LocalActionRecord {
  const { id, batchType, regionId, targetId } = problem;
  const records = [{ action: RectifyAction.ConfirmDone, groupId: replyGroup(problem), remark: '', values: '' }];
  // The records stand after the fields from knownOf, so nothing spread from there can replace the
  // new acceptance.
  return { id, batchType, regionId, targetId, rate: NOT_MEASURED, result: NOT_MEASURED, ...knownOf(problem), records };
}
