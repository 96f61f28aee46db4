/*
 * Lets the user mark a problem's photo and choose a standard for it, then closes with one answer.
 * The choice in the tree is made on `picked` and reaches `projectListSelected` only when
 * confirmed; `question` and `title` are derived from the confirmed one. Saving gets an address
 * from the sketch and makes a new record only if that address differs.
 */
import { Component, ViewChild, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import dayjs from 'dayjs';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { BottomSheet } from '@app/widgets/dialog/bottom-sheet.component';
import type { SelectCtrl, TreeItem, TreeSelection } from '@app/widgets/tree/select-ctrl';
import { SelectTreeComponent } from '@app/widgets/tree/select-tree.component';
import { fileAt } from '../files/file-at';
import { PenBarComponent } from './pen-bar.component';
import type { PenColor } from './pen-colors';
import { PhotoSketchComponent } from './photo-sketch.component';

export interface ProblemPhoto {
  /** The record with the marked photo; whoever keeps it stores it. */
  img: FileRecord;
  /** The standard that was chosen. */
  question?: TreeItem;
  /** The user wants to delete the photo. */
  isDeleted?: boolean;
}

/** The photo of a problem: shown, marked, and put under the standard that the problem breaks. Answers a `ProblemPhoto`. */
@Component({
  selector: 'problem-photo-edit',
  imports: [BottomSheet, IonContent, PenBarComponent, PhotoSketchComponent, SelectTreeComponent],
  templateUrl: './problem-photo-edit.page.html',
  styleUrl: './problem-photo-edit.page.css',
})
export default class ProblemPhotoEditComponent {
  img?: FileRecord;
  /** Offers to edit or delete the photo, instead of the pens. */
  showBtn = false;
  /**
   * Makes `save` refuse until a standard is chosen.
   */
  needQuestion = false;
  /** The standards. */
  questions: TreeItem[] = [];
  projectListCtrl: SelectCtrl = {};
  projectListSelected: TreeSelection = [];
  title = '';

  color: PenColor = 'red';
  ready = false;
  display = false;
  picked: TreeSelection = [];

  @ViewChild(PhotoSketchComponent) private readonly sketch?: PhotoSketchComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  get time(): string {
    return this.img ? dayjs(this.img.creationTime).format('YYYY年MM月DD日 HH:mm') : '';
  }

  openTree(): void {
    // Each column is copied, so that adding or removing items in `picked` leaves the confirmed
    // choice alone and cancelling need only close the tree.
    this.picked = this.projectListSelected.map((column) => [...column]);
    this.display = true;
  }

  selectCancel(): void {
    this.display = false;
  }

  selectOK(): void {
    // Comes before the title, because `question` reads the confirmed choice.
    this.projectListSelected = this.picked;
    this.title = this.question?.name ?? '';
    this.display = false;
  }

  edit(): void {
    this.showBtn = false;
  }

  delete(): void {
    // Only reports the wish; nothing is deleted here.
    this.answer({ img: this.img!, isDeleted: true });
  }

  clear(): void {
    this.sketch!.clear();
  }

  async save(): Promise<void> {
    // Stands before `ready` is lowered, so that the user can choose a standard and save again.
    if (this.needQuestion && !this.question) return this.dialogs.toast('请选择哪条标准出现的问题');
    this.ready = false;
    try {
      const img = this.img!;
      const url = await this.sketch!.save();
      // The sketch returns the same address for an unmarked photo, whose record then goes back as
      // it is.
      const marked = url === img.url ? undefined : await fileAt(url);
      // The marked photo gets a copy of the record with its own file name as `uniqueId`; the
      // record passed in is not changed.
      this.answer({ img: marked ? { ...img, uniqueId: marked.name, url } : img, question: this.question });
    } catch (error) {
      Velmor.error()(error);
      this.dialogs.toast((error as Error).message || '保存失败');
      this.ready = true;
    }
  }

  close(): void {
    // Closes without an answer, unlike saving and deleting.
    this.nav.close();
  }

  private get question(): TreeItem | undefined {
    // The first item of the last column: `[[a], [b]]` gives `b`, and no columns give undefined.
    return this.projectListSelected.at(-1)?.[0];
  }

  private answer(photo: ProblemPhoto): void {
    this.nav.close(photo);
  }
}
