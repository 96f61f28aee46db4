import { Directive, EventEmitter, Input, Output, inject, type OnChanges, type SimpleChanges } from '@angular/core';
import type { CoreBatchRecord } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { isChangedHere, slotFields, type Party } from '@app/measure/checks/batch/party-slots';
import type { ListedBatch } from './batch-block.component';
import { partyLine, type PartyColumn } from './party-line';

const BARRED = '已被设置为未自检';

/** Whose result tells that a role has checked a batch. */
export const TITLE_PARTIES: Partial<Record<number, Party>> = {
  1: 'super',
  2: 'main',
  4: 'third',
  8: 'partyA',
  16: 'partyA',
  32: 'partyA',
  64: 'partyA',
  128: 'partyA',
};

/** The batches of a place and library, to pick one from. A list says which parties it shows. */
@Directive()
export abstract class BatchList implements OnChanges {
  @Input() items?: CoreBatchRecord[] | null;
  @Input() itemsStash?: CoreBatchRecord[] | null;
  /** No batch is checked a second time. */
  @Input() ignoreReview?: boolean;
  @Output() readonly selected = new EventEmitter<CoreBatchRecord>();

  readonly roleType = inject(AuthService).getRoleType();
  readonly partyName: string = Velmor.config.get('party:name') || '甲方';

  protected rows: ListedBatch[] = [];
  protected stashRows: ListedBatch[] = [];
  protected readonly titleParties = TITLE_PARTIES;

  ngOnChanges({ items }: SimpleChanges): void {
    if (items) for (const record of this.items ?? []) this.setTitle(record);
    this.rows = (this.items ?? []).map((record) => this.rowOf(record));
    this.stashRows = (this.itemsStash ?? []).map((record) => this.rowOf(record));
  }

  /** What the user's party would do with the batch. A title is never taken away. */
  setTitle(record: CoreBatchRecord): void {
    const party = this.titleParties[this.roleType];
    const isContractor = this.roleType === EnterpriseType.Construction;
    if (party && (!record[slotFields(party).result] || this.ignoreReview))
      record.title = isContractor ? '自检' : '抽验';
    if (isContractor && String(record.tags) === '0') record.title = BARRED;
  }

  isChecked(record: CoreBatchRecord): boolean {
    return isChangedHere(record);
  }

  select(record: CoreBatchRecord): void {
    if (record.title === BARRED) toast('贵单位已被设置为未自检，因此此验收批无法添加自检。');
    else this.selected.emit(record);
  }

  /** The parties that are shown for a batch, in their order. */
  protected abstract columnsOf(record: CoreBatchRecord): PartyColumn[];

  private rowOf(record: CoreBatchRecord): ListedBatch {
    const isChanged = this.isChecked(record);
    return {
      record,
      isChanged,
      action: isChanged || this.ignoreReview ? '' : record.title || '复验',
      lines: this.columnsOf(record).map((column) => partyLine(record, column)),
    };
  }
}
