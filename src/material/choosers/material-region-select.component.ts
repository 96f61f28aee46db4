/*
 * Opens on a call of `open`, loads the places and marks those named in `chosen`. The marks are the
 * state: the tree changes them, and `ok` reads the names back from them. `hadMarks` remembers
 * whether there were any at the start, which tells a choice that was cleared from one that was
 * never made. Typed and chosen places leave through `answer`, which closes the sheet and emits.
 */
import { Component, EventEmitter, Input, Output, inject } from '@angular/core';
import { map, of, tap } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import type { SelectCtrl } from '@app/widgets/tree/select-ctrl';
import { SelectNewTreeComponent } from '@app/widgets/tree/select-new-tree.component';
import type { LocalMaterial } from '../store/local-material';
import { namesOf } from '../store/name-lists';
import { askText } from './ask-text';
import { ChooserSheet } from './chooser-sheet.component';
import { chosenPlaces, placeTree, type Place } from './usage-places';

/** Chooses where a material is used, or lets the user type it. It opens with the marks of what is chosen. */
@Component({
  selector: 'material-region-select',
  imports: [ChooserSheet, LoadState, SelectNewTreeComponent],
  template: `
    @if (showArea) {
      <chooser-sheet heading="使用部位" (typeIn)="regionCustom()" (dismiss)="showArea = false">
        <button barButton (click)="ok()">确定</button>
        <load-state [of]="regions" empty="暂无部位，可手动录入" />
        <select-new-tree [nodes]="regions.value" [ctrl]="ctrl" />
      </chooser-sheet>
    }
  `,
  styles: `
    button {
      color: var(--primary);
      font-weight: 600;
    }
  `,
})
export class MaterialRegionSelectComponent {
  @Input({ required: true }) local!: LocalMaterial;
  /** The names, joined by ",". */
  @Input() chosen?: string;
  @Output() readonly selected = new EventEmitter<string[]>();

  showArea = false;
  readonly regions = loader(
    () =>
      this.local.localRegion.findAll().pipe(
        map((regions) => placeTree(regions, namesOf(this.chosen))),
        tap((places) => (this.hadMarks = chosenPlaces(places).length > 0)),
      ),
    [],
  );

  /**
   * Places of any level can be chosen, several at a time. Children appear only under a selected
   * place, so a building must be marked before its floors can be.
   */
  protected readonly ctrl: SelectCtrl<Place> = {
    canSelect: () => true,
    isMultiple: () => true,
    getChildren: ({ selected, children }) => of(selected ? children : []),
  };
  private hadMarks = false;
  private readonly dialogs = inject(Dialogs);

  open(): void {
    this.showArea = true;
    // Reset before loading, so that the marks of an earlier opening don't count while the load
    // runs or if it fails.
    this.hadMarks = false;
    this.regions.load();
  }

  /** A place that was typed has no mark that could have been taken away: it stays until another is chosen. */
  ok(): void {
    // Taking away the last mark emits an empty list, which clears the choice. If there was no mark
    // at the start and there is none now, the sheet closes without an event.
    const names = chosenPlaces(this.regions.value);
    if (names.length || this.hadMarks) this.answer(names);
    else this.showArea = false;
  }

  regionCustom(): void {
    // A typed place replaces the whole choice, marked places included.
    askText(this.dialogs, '自定义使用部位', '请输入使用部位').subscribe((name) => this.answer([name]));
  }

  private answer(names: string[]): void {
    this.showArea = false;
    this.selected.emit(names);
  }
}
