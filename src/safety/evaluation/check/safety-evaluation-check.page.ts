import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, filter, of } from 'rxjs';
import type { LibraryCategory } from '@app/api/v2/checks/library.model';
import { FAILS_STANDARD, type EvaluationTaskRecord } from '@app/api/v2/safety/safety-evaluation.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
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
export default class SafetyEvaluationCheckPage implements OnInit, OnDestroy {
  /** The task. */
  navData!: EvaluationTaskRecord;
  /** The subcategory. */
  item!: Pick<LibraryCategory, 'id' | 'name'>;
  local!: LocalSafetyEvaluation;

  readonly opened = loader(() => EvaluationSheet.open(this.local, this.item));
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

  ngOnDestroy(): void {
    this.opened.value?.close().catch(Velmor.error());
  }

  fold(target: RatedTarget): void {
    if (!this.folded.delete(target)) this.folded.add(target);
  }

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
      const isComplete = !(await sheet.lacksPhotos());
      if (isComplete) await sheet.save();
      else toast('请上传检查照片！');
      return isComplete;
    };
    this.sending
      .run(saving, { failed: '保存失败' })
      .pipe(filter(Boolean))
      .subscribe(() => this.nav.close());
  }

  close(): void {
    const question = () => this.dialogs.confirm('评价尚未保存，是否放弃？', { ok: '放弃', isDestructive: true });
    (this.opened.value?.isChanged ? question() : of(true)).subscribe(() => this.nav.close());
  }

  private switchTo(target: RatedTarget, optionId: number): void {
    this.dialogs
      .confirm('已存在问题记录，是否继续切换？', { ok: '确认', isDestructive: true })
      .pipe(concatMap(() => this.opened.value!.withdrawProblems(target, optionId)))
      .subscribe({ error: notSaved() });
  }
}
