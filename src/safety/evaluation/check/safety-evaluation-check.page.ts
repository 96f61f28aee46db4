/*
 * Lets the user choose an option for each target of a subcategory and saves the sheet when the
 * needed photos are there. Opening the sheet also puts it under the watch for unsaved changes, so
 * that ratings can be kept and restored through its `ratings`. Choices change the sheet in memory
 * only; the failing option leads on to the problem page, which works on the same target. The
 * tables change when the user saves.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { filter, tap } from 'rxjs';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { FAILS_STANDARD, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import type { LocalSafetyEvaluation } from '../local-safety-evaluation';
import { EvaluationSheet, needsPhotos, type RatedItem, type RatedTarget } from './evaluation-sheet';

/** Rates the targets of one subcategory. */
@Component({
  selector: 'safety-evaluation-check',
  imports: [ChoiceMark, ImagesCameraComponent, IonButton, IonContent, LoadState, PageHeader],
  templateUrl: './safety-evaluation-check.page.html',
  styles: `
    .target {
      margin-bottom: 12px;
    }
    .link {
      color: var(--highlight);
    }
  `,
})
export default class SafetyEvaluationCheckPage implements OnInit {
  /** The task. */
  navData!: EvaluationTaskRecord;
  /** The subcategory. */
  item!: Pick<LibraryCategory, 'id' | 'name'>;
  local!: LocalSafetyEvaluation;

  /**
   * The sheet is registered for keeping before the loader passes it on, so no rating can be made
   * that isn't watched.
   */
  readonly opened = loader(() => EvaluationSheet.open(this.local, this.item).pipe(tap((sheet) => this.keep(sheet))));
  /**
   * Given as a function because `local` isn't set yet when the fields are initialised.
   */
  readonly changes = new UnsavedChanges(() => this.local.files);
  readonly folded = new Set<RatedTarget>();

  protected readonly failing = FAILS_STANDARD;
  protected readonly needsPhotos = needsPhotos;
  protected readonly sources = PhotoSource.Camera | PhotoSource.Album;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  ngOnInit(): void {
    this.opened.load();
  }

  /**
   * `delete` tells whether the target was in the set, so one call both unfolds a folded target and
   * finds out that another must be folded.
   */
  fold(target: RatedTarget): void {
    if (!this.folded.delete(target)) this.folded.add(target);
  }

  /**
   * Leaving the failing option with problems on record needs a confirmation first, and until then
   * the target keeps its rating. Choosing the failing option opens the problem page each time,
   * also when it was chosen before.
   */
  selected(target: RatedTarget, library: RatedItem, optionId: number): void {
    if (optionId !== FAILS_STANDARD && target.problems?.length) return this.switchTo(target, optionId);
    target.scoreType = optionId;
    if (optionId !== FAILS_STANDARD) return;
    const { id: taskId, engineeringId: id, engineeringName: name } = this.navData;
    const params = { local: this.local, item: target, library, taskId, region: { id, name } };
    this.nav.push(() => import('./evaluation-target-problems.page'), params);
  }

  save(): void {
    const sheet = this.opened.value!;
    const saving = async () => {
      // An incomplete sheet isn't an error: the user gets a message, `saving` returns false, and
      // the filter below keeps the page open.
      const isComplete = !(await sheet.lacksPhotos());
      if (isComplete) await this.changes.keptBy(() => sheet.save());
      else toast('请上传检查照片！');
      return isComplete;
    };
    this.sending
      .run(saving, { failed: '保存失败' })
      .pipe(filter(Boolean))
      .subscribe(() => this.nav.close());
  }

  private keep(sheet: EvaluationSheet): void {
    this.changes.watch(() => sheet.ratings);
    // `isNew` is settled now, from the stored ratings, while the photo groups are asked for later
    // through the function.
    this.changes.keep(sheet, 'ratings', { of: this.item.id, isNew: !sheet.isRated, group: () => sheet.photoGroups });
  }

  /**
   * Clears the problems in memory only. Their rows and photos stay in the store until the sheet is
   * saved, so leaving without saving doesn't delete them.
   */
  private switchTo(target: RatedTarget, optionId: number): void {
    this.dialogs
      .confirm('已存在问题记录，是否继续切换？', { ok: '确认', isDestructive: true })
      .subscribe(() => Object.assign(target, { scoreType: optionId, problems: undefined }));
  }
}
