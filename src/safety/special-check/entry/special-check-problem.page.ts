/*
 * Edits the problem of one item on a copy and gives it back when the user saves. `ngOnInit` makes
 * the copy, has it watched for changes and, if there is an opener, ties the draft to it under the
 * item's id. `save()` asks for the unit and the region, puts the copy on the item and closes the
 * page. Until then `item.problem` still refers to the earlier problem.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { PhotoSource } from '@app/platform/camera/photo-source';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { firstMissing, needs } from '@app/widgets/form/first-missing';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import { SimpleSelectTreeComponent } from '@app/widgets/tree/simple-select-tree.component';
import { ItemProblemFields } from '../../check-items/item-problem-fields.component';
import type { ItemProblem } from '../../check-items/item-problem.model';
import type { LocalSpecialCheck } from '../local-special-check';
import type { SpecialCheckItem } from './special-check-items';

/** Tells the problem of one item. 保存 hands it to the item, which is stored with its library. */
@Component({
  selector: 'special-check-problem',
  imports: [
    DaysSelectComponent,
    FormsModule,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    ItemProblemFields,
    PageHeader,
    SimpleSelectTreeComponent,
  ],
  template: `
    <page-header title="问题录入" (back)="changes.leave('问题尚未保存，是否放弃？')" />
    <ion-content>
      <div class="list">
        <div class="field">
          <span>检查内容</span>
          <b>{{ item.name }}</b>
        </div>
        <div class="field">
          <span>问题照片</span>
          <images-camera #camera [group]="item.group" [local]="local" [sourceType]="sourceType" />
        </div>
        <item-problem-fields [problem]="problem" [local]="local" [tree]="tree" [days]="days" />
        <label class="field stacked">
          <span>问题描述</span>
          <textarea placeholder="请输入描述信息" [(ngModel)]="problem.description"></textarea>
        </label>
      </div>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="camera.addPhoto()">添加照片</ion-button>
      <ion-button (click)="save()">保存</ion-button>
    </ion-footer>
    <simple-select-tree #tree />
    <days-select #days />
  `,
})
export default class SpecialCheckProblemPage implements OnInit {
  /**
   * The same object that the list holds, so assigning its `problem` is enough to hand the result
   * back.
   */
  item!: Pick<SpecialCheckItem, 'id' | 'name' | 'group' | 'problem'>;
  local!: LocalSpecialCheck;
  /** Of the library's items, with which the problem is kept. */
  opener?: UnsavedChanges;

  problem: ItemProblem = {};

  /**
   * Tracks this page alone; `opener` tracks the whole library.
   */
  protected readonly changes = new UnsavedChanges();
  protected readonly sourceType = PhotoSource.Camera | PhotoSource.Album;
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // An item without a problem gives an empty object here. The copy is shallow: region and
    // company are shared with the item, so they must be replaced and not changed in place.
    this.problem = { ...this.item.problem };
    // Passed as a function, so that a later replacement of `problem` is what gets read.
    this.changes.watch(() => this.problem);
    // "problem" names the field of this page that holds the draft. The item's id must be the key,
    // because the list looks it up in `unfinished` before it saves.
    if (this.opener) this.changes.keepWindow(this, 'problem', this.opener, this.item.id);
  }

  save(): void {
    // The same two parts are demanded again when the library is saved, since the record of a
    // problem needs both.
    const missing = firstMissing([needs.unit(this.problem.company), needs.region(this.problem.region)]);
    // The page stays open with the draft, and the item is left untouched.
    if (missing) return toast(missing);
    this.item.problem = this.problem;
    this.nav.close();
  }
}
