/*
 * Edits how many pieces of each kind of equipment an engineering has. Choosing an engineering
 * loads its stored records, or blank rows from the data dictionary if it has none, and `stored`
 * remembers them as loaded. That snapshot decides whether changing the engineering needs a
 * confirmation. Saving checks the choice and the counts, looks up ids that are still absent and
 * sends all rows together.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { throwIfRefused } from '@app/api/refusal';
import { EngEquipmentType, type EngEquipment } from '@app/api/v2/safety/dangerous.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { AskingForm } from '@app/widgets/form/asking-form';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { EngineeringChoice } from './engineering-choice';
import { EngineeringFields } from './engineering-fields.component';

/** The type of the data dictionary that names them. */
const EQUIPMENT_KINDS = 2048;
const { BasicInfo } = EngEquipmentType;

/**
 * What a stored record and a dictionary entry have in common, so that `rowOf` can turn either into
 * a row. An entry from the dictionary has no `id`.
 */
type Kind = Pick<EngEquipment, 'id' | 'bid' | 'equipmentName' | 'equipmentCount'>;

/** How much equipment of each kind an engineering has. */
@Component({
  selector: 'dangerous-basic-info',
  imports: [EngineeringFields, FormsModule, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  template: `
    <page-header title="危大工程基本情况" (back)="close()" />
    <ion-content>
      <div class="list"><engineering-fields [of]="choice" /></div>
      @if (data.value.length) {
        <div class="sub-title">设备数量</div>
      }
      <div class="list">
        @for (row of data.value; track $index) {
          <label class="field" [class.required]="row.required">
            <span>{{ row.equipmentName }}</span>
            <input
              type="number"
              inputmode="numeric"
              min="0"
              placeholder="请输入数量"
              [(ngModel)]="row.equipmentCount"
            />
          </label>
        }
      </div>
      <load-state [of]="data" empty="未配置设备种类，请联系系统管理员" />
    </ion-content>
    <ion-footer class="bottom-bar"><ion-button (click)="submit()">保存</ion-button></ion-footer>
  `,
  styles: `
    label > span {
      flex-basis: 150px;
    }
  `,
})
export default class DangerousBasicInfoPage implements OnInit {
  /**
   * The callbacks refer to fields declared further down; that works because they run only after a
   * choice is made. Choosing no engineering clears the rows, and the question is asked only if
   * counts were edited.
   */
  readonly choice = new EngineeringChoice(
    (engineering) => (engineering ? this.data.load() : this.data.clear()),
    undefined,
    () => (this.isEdited ? this.dialogs.confirm('设备数量未保存，确定更换工程？', { isDestructive: true }) : of(true)),
  );
  readonly data = loader<EngEquipment[]>(() => this.rows(), []);

  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly ending = new AskingForm();
  /**
   * The rows as JSON, just as they were last loaded.
   */
  private stored = '';

  /**
   * With a single project that has a single engineering, this alone leads on to loading the rows,
   * without a tap by the user.
   */
  ngOnInit(): void {
    this.choice.projects.load();
  }

  submit(): void {
    // The choice is checked first, since without an engineering there are no rows to check.
    const missing = this.choice.missing ?? this.checkCounts();
    if (missing) return toast(missing);
    this.ending.save(() => this.save());
  }

  close(): void {
    this.ending.leave();
  }

  /**
   * The length is tested because an empty list is no edit: before the first load, `[]` becomes the
   * text "[]", which differs from the empty `stored`.
   */
  private get isEdited(): boolean {
    return this.data.value.length > 0 && JSON.stringify(this.data.value) !== this.stored;
  }

  /**
   * An untouched count is null and becomes empty text, which is reported as missing before the
   * format is looked at. Of the others, 0 and 12 pass, while -1 and 1.5 are turned down.
   */
  private checkCounts(): string | undefined {
    const counts = this.data.value.map(({ equipmentCount }) => String(equipmentCount ?? ''));
    if (!counts.length || counts.includes('')) return '危大工程基本情况不能空！';
    return counts.every((count) => /^\d+$/.test(count)) ? undefined : '设备数量须为0或正整数！';
  }

  private rows(): Observable<EngEquipment[]> {
    // Taken when loading starts, so each row carries the project and engineering it was loaded
    // for.
    const { ids } = this.choice;
    const rowOf = ({ id, bid, equipmentName, equipmentCount }: Kind) => {
      return { ...ids, id, bid, equipmentName, equipmentCount, type: BasicInfo, required: true };
    };
    // One stored record is enough for the dictionary not to be asked. The snapshot is taken after
    // `rowOf`, because `isEdited` compares it with rows of that very shape.
    return this.choice.records(BasicInfo).pipe(
      concatMap((stored) => (stored.length ? of(stored) : this.kinds())),
      map((kinds: Kind[]) => kinds.map(rowOf)),
      tap((rows) => (this.stored = JSON.stringify(rows))),
    );
  }

  /**
   * The key of the entry becomes the row's `bid`, by which `save` finds the record again. The
   * count starts as null and not 0, so the user has to enter each one.
   */
  private kinds(): Observable<Kind[]> {
    return listOf(this.api.enterprises.dataDictionary(Velmor.enterpriseId, EQUIPMENT_KINDS)).pipe(
      map((entries) => entries.map(({ key, value }) => ({ bid: key, equipmentName: value, equipmentCount: null }))),
    );
  }

  /** After an answer that got lost, the new rows are there already. */
  private save(): Observable<unknown> {
    // A row that has an id keeps it; the others take that of the stored record with the same
    // `bid`, compared as text so that 7 matches "7". If none matches, the id stays undefined.
    // `throwIfRefused` runs inside the stream, so what it throws fails the save.
    return this.choice.records(BasicInfo).pipe(
      map((stored) =>
        this.data.value.map((row) => ({
          ...row,
          id: row.id ?? stored.find(({ bid }) => String(bid) === String(row.bid))?.id,
        })),
      ),
      concatMap((rows) => this.api.dangerous.putEngEquipment(Velmor.enterpriseId, rows, { appends: true })),
      tap(throwIfRefused),
    );
  }
}
