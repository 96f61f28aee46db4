/*
 * Edits or shows one progress report together with its photos. The parameters decide the mode:
 * with a store the fields can be changed and saved, without one they are read-only. The page works
 * on a draft of its own, while the photos helper watches that draft and keeps the pictures under a
 * group derived from the report's id. Saving checks the stage, then the photos of a new report,
 * writes the record and closes the page with it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { firstValueFrom } from 'rxjs';
import type { SceneRecord } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DateField } from '@app/widgets/dates/date-field.component';
import { dayOf, today } from '@app/widgets/dates/date-range';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { photoGroup, type LocalScene } from './local-scene';

/** Records a progress report or changes one that waits; without a store it shows one of the server. */
@Component({
  selector: 'scene-progress-upload',
  imports: [ChoiceField, DateField, FormsModule, ImagesCameraComponent, IonButton, IonContent, PageHeader],
  template: `
    <page-header [title]="local ? '形象进度上报' : '形象进度详情'" (back)="close()">
      @if (local) {
        <ion-button (click)="save()">保存</ion-button>
      }
    </page-header>
    <ion-content>
      <div class="list">
        @if (local) {
          <choice-field label="施工阶段" [isRequired]="true" [value]="draft.phaseName" (choose)="stageSelect()" />
        } @else {
          <div class="field">
            <span>施工阶段</span>
            <span>{{ draft.phaseName }}</span>
          </div>
        }
        <div class="field">
          <span>上报时间</span>
          @if (local) {
            <date-field
              label="上报时间"
              [class.faint]="!draft.phaseName"
              [canClear]="false"
              [value]="draft.reportDate"
              (valueChange)="draft.reportDate = $event!"
            />
          } @else {
            <span>{{ dayOf(draft.reportDate) }}</span>
          }
        </div>
        <div class="field">
          <span>上报人</span>
          <span [class.placeholder]="!draft.phaseName">{{ draft.reportPerson }}</span>
        </div>
        <label class="field stacked">
          <span>形象进度情况</span>
          <textarea
            rows="4"
            [placeholder]="local ? '请输入' : '无'"
            [readonly]="!local"
            [(ngModel)]="draft.progressDescription"
          ></textarea>
        </label>
      </div>
      <div class="sub-title">进度照片</div>
      <div class="list"><images-camera [group]="photos.group" [local]="local" [isView]="!local" /></div>
    </ion-content>
  `,
  styles: `
    date-field {
      flex: 1;
    }
    .faint {
      color: var(--text-faint);
    }
    .list:last-child {
      padding: 12px var(--gap);
    }
  `,
})
export default class SceneProgressUploadPage implements OnInit {
  project!: { id: string };
  local?: LocalScene;
  /**
   * The report to change or show. Without it a new one is started.
   */
  info?: SceneRecord;

  draft!: SceneRecord;
  /**
   * Takes a function because local is set only after the fields have been initialised.
   */
  readonly photos = new UnsavedChanges(() => this.local!.files);
  /**
   * Templates reach only members of the class, so the imported function is made one.
   */
  protected readonly dayOf = dayOf;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    const { info, local } = this;
    // The order of the spread matters: the new id and the empty stage are defaults that info
    // overrides, while the date is settled last. A report without a date gets today's when it can
    // be edited and stays blank when it is only shown. As the draft is a new object, typing does
    // not alter the record held by the list.
    this.draft = { id: Velmor.uuid(), phaseName: '', ...info, reportDate: info?.reportDate || (local ? today() : '') };
    // The report list builds the same group when it deletes a report, so the id must not change
    // once photos have been taken.
    const group = ({ id }: SceneRecord) => photoGroup(this.project.id, id);
    this.photos.watch(() => this.draft);
    // With a store the helper is told which record is being edited and whether it is new. Without
    // one only the group is needed, so that the camera component finds the pictures.
    if (local) this.photos.keep(this, 'draft', { of: info?.id, isNew: !info, group });
    else this.photos.group = group(this.draft);
  }

  stageSelect(): void {
    // The draft changes only when the picker delivers a stage; until then the earlier choice
    // stands.
    openPicker(this.nav, 'StageSelectPage', {}).subscribe((stage: string) => (this.draft.phaseName = stage));
  }

  save(): void {
    // Nothing is written without a stage. A failure anywhere in store ends up in notSaved, and the
    // page stays open.
    if (this.draft.phaseName) this.store().catch(notSaved());
    else this.dialogs.toast('请选择施工阶段', 2000);
  }

  /**
   * The back button of the header comes through here, so the helper has the question at hand
   * before a draft is given up.
   */
  close(): void {
    this.photos.leave('记录尚未保存，是否放弃？');
  }

  private async store(): Promise<void> {
    // The regionId is added at the first save, so a record without one has never been stored.
    const isNew = !this.draft.regionId;
    // A new report with no photos stops here, while one with two goes on. A report that was stored
    // before is not checked again.
    if (isNew && !(await firstValueFrom(this.photos.count()))) return this.dialogs.toast('请上传进度照片', 2000);
    const origin = {
      regionId: this.project.id,
      reportPerson: Velmor.user?.displayName,
      enterpriseId: Velmor.enterpriseId,
    };
    // For a stored report isNew is false, and spreading false adds nothing. It therefore keeps its
    // first reporter and enterprise, even if someone else is logged in when it is changed.
    const record = { ...this.draft, ...(isNew && origin) };
    // The write runs inside keptBy, and the page closes only after it has succeeded. If it fails,
    // the exception skips the close, so the input is still on the screen.
    await this.photos.keptBy(() => firstValueFrom(this.local!.localSceneList.addOrUpdate(record)));
    this.nav.close(record);
  }
}
