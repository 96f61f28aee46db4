/*
 * Edits the head of a material record: material, unit, brands, supply and the people who accept.
 * Most actions open a picker and write its answer into the draft, through its methods or straight
 * into its `data`, while `local` supplies what is offered. Material and places are asked of the
 * parent by events. Units and brands depend on a material, so their actions first pass
 * `hasMaterial()`.
 */
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { concatMap, map, type Observable } from 'rxjs';
import { SupplyType } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { DateField } from '@app/widgets/dates/date-field.component';
import { today } from '@app/widgets/dates/date-range';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import type { LocalMaterial } from '../store/local-material';
import { supplyTypes } from '../store/material-config';
import { joinNames, namesOf } from '../store/name-lists';
import type { MaterialDraft } from './material-draft';

/** The first step: what was delivered, by whom, for where, and who accepts it. */
@Component({
  selector: 'material-base-info',
  imports: [ChoiceField, DateField, FormsModule, IonButton],
  templateUrl: './material-base-info.component.html',
  styles: `
    .standard {
      padding-block: 4px;
      color: var(--text-soft);
    }
  `,
})
export class MaterialBaseInfoComponent {
  /**
   * Changed in place: the parent holds the same object and gets no event after a change.
   */
  @Input({ required: true }) draft!: MaterialDraft;
  @Input({ required: true }) local!: LocalMaterial;
  /** These two are chosen on sheets of the page. */
  @Output() readonly chooseMaterial = new EventEmitter<void>();
  @Output() readonly choosePlaces = new EventEmitter<void>();

  unitExpand = false;
  readonly maxDate = today();

  protected readonly supplyTypes = supplyTypes;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  get units(): string[] {
    return namesOf(this.draft.material?.unit);
  }

  /**
   * `missingInEntry()` decides by the supply type and `hiddenSupply` too whether a supplier is
   * demanded, so a change here needs its counterpart there.
   */
  get hasSupplier(): boolean {
    return this.draft.data.supplyType !== SupplyType.Developer && !this.local.config.hiddenSupply;
  }

  toggleUnits(): void {
    if (this.hasMaterial()) this.unitExpand = !this.unitExpand;
  }

  selectUnit(unit: string): void {
    this.unitExpand = false;
    this.draft.chooseUnit(unit);
  }

  selectBrands(): void {
    // Makes `material!` below hold: without a material the user gets a toast and no picker opens.
    if (!this.hasMaterial()) return;
    const { draft } = this;
    // The answer is the full set of brands, not a change to it: a brand left out loses its row,
    // while one that stays keeps its lines.
    this.pickBrands('进场品牌', draft.material!.brand, draft.brands).subscribe((names) => draft.chooseBrands(names));
  }

  selectContractBrands(): void {
    if (!this.hasMaterial()) return;
    const { draft } = this;
    this.local
      .contractBrandsOf(draft.material!)
      .pipe(
        concatMap((agreed) => this.pickBrands('合同约定品牌', joinNames(['无', agreed]), draft.entry.contractBrand)),
      )
      .subscribe({ next: (names) => draft.chooseContractBrands(names), error: notLoaded() });
  }

  selectSupplyType(): void {
    // `Object.entries` turns the numeric keys into strings. `Number()` turns them back, as
    // `hasSupplier` compares with `!==`, to which '1' and 1 differ.
    const choices = Object.entries(supplyTypes).map(([type, text]) => ({ text, value: Number(type) }));
    this.dialogs.choose(choices, '供货方式选择').subscribe((type) => this.draft.chooseSupplyType(type));
  }

  supply(): void {
    const { data } = this.draft;
    this.pick('供货方', this.local.localSupplier.findAll(), data.unitId, (unit) => {
      data.unitId = unit ? String(unit.id) : null;
      // With `||` an empty alias gives way to the name as well. Where no unit is chosen, id and
      // name both become null.
      data.unitName = unit ? unit.aliasName || unit.name : null;
    });
  }

  selectSupervisors(): void {
    const units = this.local.localSupervisor.findAll();
    // Supervisors come grouped by unit and are flattened into one list of people; a unit without
    // members adds nobody.
    this.pickAcceptor('监理验收人', units.pipe(map((all) => all.flatMap(({ members }) => members ?? []))), 'super');
  }

  members(): void {
    this.pickAcceptor('项目部验收人', this.local.localMaterialMembers.findAll(), 'party');
  }

  /** Shows how the material is sampled, and what is required of it. */
  check(): void {
    const { name, remark, acceptanceRequire } = this.draft.material!;
    // Empty texts are dropped before the name is attached, so it heads whichever text is left:
    // with only 验收要求 that one comes first, and with neither the name stands alone.
    const [first, ...rest] = [
      remark && `取样标准：${remark}`,
      acceptanceRequire && `验收要求：${acceptanceRequire}`,
    ].flatMap((content) => (content ? { content } : []));
    const data = [{ ...first, name: `• ${name}` }, ...rest];
    openPicker(this.nav, 'DataPopupPage', { heading: '取样标准/验收要求', data });
  }

  private hasMaterial(): boolean {
    if (!this.draft.material) toast('请选择材料类型！');
    return !!this.draft.material;
  }

  /** What is chosen is offered too, or a brand that the catalogue has forgotten would lose its row. */
  private pickBrands(title: string, offered: string | undefined, selectIds: string): Observable<string[]> {
    // The name doubles as the id, which lets `selectIds` be the joined brand names that the draft
    // keeps.
    const data = namesOf(joinNames([offered, selectIds])).map((name) => ({ id: name, name }));
    const params = { title, data, selectIds, muti: true, material: this.draft.material, local: this.local };
    return this.nav
      .push(() => import('../choosers/brand-select.page'), params)
      .pipe(map((brands: SelectableItem[]) => brands.map(({ name }) => name)));
  }

  private pickAcceptor(title: string, people: Observable<SelectableItem[]>, party: 'super' | 'party'): void {
    const { data } = this.draft;
    // `party` is the prefix of the fields: 'super' reads `superId` and writes `superId` and
    // `superName`. The id stored is the account number, as a string.
    this.pick(title, people, data[`${party}Id`], (person) => {
      data[`${party}Id`] = person ? String(person.accountNumber) : null;
      data[`${party}Name`] = person ? String(person.name) : null;
    });
  }

  private pick(
    title: string,
    offered: Observable<SelectableItem[]>,
    chosenId: string | null | undefined,
    take: (item?: SelectableItem) => void,
  ): void {
    // The picker answers a list of which only the first item counts. An empty list calls `take`
    // with undefined, which the callers store as null; a failed load leaves the draft as it was.
    offered
      .pipe(concatMap((data) => openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds: chosenId ?? '' })))
      .subscribe({ next: ([item]) => take(item), error: notLoaded() });
  }
}
