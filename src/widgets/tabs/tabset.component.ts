import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  ContentChildren,
  EventEmitter,
  Output,
  type AfterContentInit,
  type OnDestroy,
  type QueryList,
} from '@angular/core';
import { TabComponent } from './tab.component';

/** Shows one of its `tab` elements at a time, and their titles above. */
@Component({
  selector: 'tabset',
  imports: [NgTemplateOutlet],
  template: `
    <div class="nav-tabs" role="tablist">
      @for (tab of tabs; track tab) {
        <button
          role="tab"
          [attr.aria-selected]="tab.active"
          [class.active]="tab.active"
          [class.disabled]="tab.disabled"
          (click)="changeActiveTab(tab)"
        >
          <ng-container [ngTemplateOutlet]="tab.headingTemplate ?? null"></ng-container>
          {{ tab.title }}
        </button>
      }
    </div>
    <ng-content></ng-content>
  `,
})
export class TabsetComponent implements AfterContentInit, OnDestroy {
  @ContentChildren(TabComponent) readonly tabs!: QueryList<TabComponent>;
  /** The position of the tab that is open, also of the first one; -1 when there are no tabs. */
  @Output() readonly onSelect = new EventEmitter<number>();

  private timer?: ReturnType<typeof setTimeout>;

  ngAfterContentInit(): void {
    // What is being drawn can't change any more.
    this.timer = setTimeout(() => {
      const tabs = this.tabs.toArray();
      if (tabs.length && !tabs.some(({ active }) => active)) this.changeActiveTab(tabs[0]);
      else this.onSelect.emit(tabs.findIndex(({ active }) => active));
    });
  }

  ngOnDestroy(): void {
    clearTimeout(this.timer);
  }

  changeActiveTab(tab: TabComponent): void {
    const tabs = this.tabs.toArray();
    for (const other of tabs) other.active = other === tab;
    this.onSelect.emit(tabs.indexOf(tab));
  }
}
