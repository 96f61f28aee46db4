/*
 * Draws waiting records as sliding rows and reports what the user does with them; it changes no
 * stored data itself. A tap emits the row if the host listens to chosen, and otherwise slides the
 * row open. The delete option asks first and then emits deleted, and the host has to remove the
 * record and pass the new rows.
 */
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { IonItem } from '@ionic/angular/ion-item';
import { IonItemOption } from '@ionic/angular/ion-item-option';
import { IonItemOptions } from '@ionic/angular/ion-item-options';
import { IonItemSliding } from '@ionic/angular/ion-item-sliding';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { RefusedNote } from '@app/widgets/offline/refused-note.component';

export interface HazardRow {
  /**
   * Tracks the row in the list and picks its refused note, so it must be unique even where rows of
   * two tables are shown together.
   */
  id: string;
  libraryName: string;
  regionName: string;
  /** None for a binding. */
  batchType?: number;
}

const BINDING = { label: '类型：', tag: '绑码', style: 'closed' };
/**
 * The value type includes undefined because not every number has an entry; kindOf() covers that
 * case.
 */
const KINDS: Record<number, typeof BINDING | undefined> = {
  [BatchType.Snapshot]: { label: '问题：', tag: '安全', style: 'safe review' },
  [BatchType.HazardSource]: { label: '类型：', tag: '隐患源', style: 'danger' },
};

/** Checks and bindings that wait on the phone. Where a tap opens nothing, it shows what a swipe does. */
@Component({
  selector: 'hazard-rows',
  imports: [IonItem, IonItemOption, IonItemOptions, IonItemSliding, RefusedNote],
  template: `
    @for (row of rows; track row.id) {
      @let kind = kindOf(row);
      <ion-item-sliding #sliding>
        <ion-item>
          <button class="row" (click)="chosen.observed ? chosen.emit(row) : sliding.open('end')">
            <span class="text">
              {{ kind.label }}{{ row.libraryName }}
              <small>位置：{{ row.regionName }}</small>
              <refused-note [records]="[row.id]" />
            </span>
            <span class="tag binding" [class]="kind.style">{{ kind.tag }}</span>
          </button>
        </ion-item>
        <ion-item-options>
          <ion-item-option color="danger" (click)="sliding.close(); delete(row)">删除</ion-item-option>
        </ion-item-options>
      </ion-item-sliding>
    }
  `,
  styleUrl: './sliding-rows.css',
  host: { class: 'list lists', style: 'display: block' },
})
export class HazardRows<Row extends HazardRow> {
  @Input({ required: true }) rows!: Row[];
  @Output() readonly chosen = new EventEmitter<Row>();
  /** The user has been asked. */
  @Output() readonly deleted = new EventEmitter<Row>();

  private readonly dialogs = inject(Dialogs);

  protected delete(row: Row): void {
    this.dialogs
      .confirm('是否删除这条记录？它尚未上传，删除后无法恢复。', { ok: '删除' })
      .subscribe(() => this.deleted.emit(row));
  }

  /**
   * A missing batchType is looked up as 0. A number that has no entry gives BINDING.
   */
  protected kindOf({ batchType = 0 }: Row) {
    return KINDS[batchType] ?? BINDING;
  }
}
