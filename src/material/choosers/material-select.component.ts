/*
 * Loads the catalogue and the materials typed in earlier, and joins them into one tree. Tree,
 * search page and prompt all end in `selected`, and the parent takes the sheet away. The
 * configured `placement` decides where typed materials stand and whether manual entry is offered
 * in the bar or as a node of the tree. A typed name goes through `take`, which prefers a listed
 * material to a new one.
 */
import { Component, EventEmitter, Input, Output, inject, type OnInit } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { forkJoin, map } from 'rxjs';
import type { Material } from '@app/api/v2/materials/material.model';
import { Dialogs } from '@app/core/dialogs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import type { SelectCtrl, TreeSelection } from '@app/widgets/tree/select-ctrl';
import { SelectTreeComponent } from '@app/widgets/tree/select-tree.component';
import type { FoundMaterial, LocalMaterial } from '../store/local-material';
import { ChooserSheet } from './chooser-sheet.component';
import {
  catalogueMaterials,
  customMaterial,
  listedMaterial,
  MANUAL_ENTRY,
  materialTree,
  type MaterialNode,
} from './material-tree';

/** Chooses the material of a delivery: from the catalogue, by a search, or by typing a new one. Stands inside an `@if`. */
@Component({
  selector: 'material-select',
  imports: [ChooserSheet, IonIcon, LoadState, SelectTreeComponent],
  template: `
    <chooser-sheet heading="材料类型" [canType]="typesInBar" (typeIn)="materialCustom()" (dismiss)="dismiss.emit()">
      <button barButton aria-label="搜索" (click)="search()"><ion-icon name="qv-search" /></button>
      <load-state [of]="materials" empty="离线包中暂无材料" />
      <select-tree [nodes]="materials.value" [ctrl]="ctrl" (tapped)="typeSelect($event)" />
    </chooser-sheet>
  `,
  styles: `
    button {
      min-width: 48px;
      padding: 6px 0 0;
      font-size: 22px;
    }
  `,
})
export class MaterialSelectComponent implements OnInit {
  @Input({ required: true }) local!: LocalMaterial;
  @Output() readonly selected = new EventEmitter<Material>();
  @Output() readonly dismiss = new EventEmitter<void>();

  /**
   * `forkJoin` waits for both reads to complete, and if one fails there is no tree at all. The
   * list for the search page is set on the way and comes from the catalogue alone, without typed
   * materials.
   */
  readonly materials = loader(
    () =>
      forkJoin([this.local.remoteResults.findAll(), this.local.localCustomMaterial.findAll()]).pipe(
        map(([catalogue, custom]) => {
          this.searched = catalogueMaterials(catalogue);
          return materialTree(catalogue, custom, this.placement);
        }),
      ),
    [],
  );

  protected readonly ctrl: SelectCtrl<MaterialNode> = {
    // The node for manual entry is no material, so it is coloured to stand out from the names.
    name: ({ id, name }) => (id === MANUAL_ENTRY ? { name, color: 'var(--primary)' } : name),
  };
  private searched: FoundMaterial[] = [];
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.materials.load();
  }

  /**
   * For `list` and `list2` the tree has its own node for manual entry, so the bar leaves its
   * button out.
   */
  protected get typesInBar(): boolean {
    return !this.placement || this.placement === 'header';
  }

  typeSelect(path: TreeSelection<MaterialNode>): void {
    // The last step of the path is the level tapped last. A plain category has neither a material
    // nor the id for manual entry, so a tap on it emits nothing.
    const [{ id, material, categoryId }] = path.at(-1)!;
    if (material) this.selected.emit(material);
    else if (id === MANUAL_ENTRY) this.materialCustom(categoryId);
  }

  search(): void {
    // The search page is imported when it is first opened. It closes with the chosen material,
    // which is passed on like one from the tree.
    this.nav
      .push(() => import('./material-search.page'), { materials: this.searched, local: this.local })
      .subscribe((material) => this.selected.emit(material));
  }

  materialCustom(categoryId?: string): void {
    const inputs = [
      { name: 'name', placeholder: '材料名称' },
      { name: 'unit', placeholder: '计量单位' },
    ];
    // Blanks alone are not accepted for the name or the unit, so neither is empty after the
    // trimming below.
    const accepts = ({ name, unit }: { name: string; unit: string }) => !!name.trim() && !!unit.trim();
    this.dialogs
      .prompt(inputs, { header: '自定义材料', message: '请输入材料信息', accepts })
      .subscribe(({ name, unit }) => this.take(name.trim(), unit.trim(), categoryId));
  }

  private take(name: string, unit: string, categoryId?: string): void {
    // Typing 钢筋 gives the material of the catalogue instead of a second one with the same name;
    // the unit that was typed is then dropped.
    const listed = listedMaterial(this.materials.value, name, categoryId);
    if (listed) return this.selected.emit(listed);
    // Emits after the material is stored. If that fails, the error is reported and nothing is
    // selected.
    this.local.localCustomMaterial
      .addOrUpdate(customMaterial(name, unit, categoryId))
      .subscribe({ next: (material) => this.selected.emit(material), error: notSaved() });
  }

  private get placement() {
    return this.local.config.materialSelectCustom?.position;
  }
}
