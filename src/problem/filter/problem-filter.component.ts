/*
 * Lists the names that `offeredNames` gives for the businesses switched on, writes the tapped one
 * into the filter it was handed and closes. No answer is returned: the opener sees the choice
 * because both hold the same filter object.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { offeredNames, type ProblemFilter } from './problem-filter';

/** Picks one of the libraries or responsible units that the problems have, into the filter. */
@Component({
  selector: 'problem-filter',
  imports: [ChoiceMark, EmptyState, IonContent, PageHeader],
  template: `
    <page-header title="问题筛选" />
    <ion-content>
      <div class="list">
        @for (name of items; track name) {
          <button class="row" (click)="itemSelected(name)">
            <span class="text">{{ name || '其它' }}</span>
            <choice-mark [checked]="name === filter[cmd]" />
          </button>
        }
      </div>
      @if (!items.length) {
        <empty-state text="所选业务类型下没有问题" />
      }
    </ion-content>
  `,
})
export default class ProblemFilterComponent implements OnInit {
  filter!: ProblemFilter;
  /**
   * Names both the list to offer and the filter field to write, so the two cannot drift apart.
   */
  cmd: 'library' | 'unit' = 'library';

  items: string[] = [];
  private readonly nav = inject(Navigator);

  /**
   * Read once, after the opener has set `filter` and `cmd`.
   */
  ngOnInit(): void {
    this.items = offeredNames(this.filter, this.cmd);
  }

  /**
   * The empty name, shown as "其它", is stored as an empty string, which `matchesBase` takes as no
   * restriction, just like null.
   */
  itemSelected(name: string): void {
    this.filter[this.cmd] = name;
    this.nav.close();
  }
}
