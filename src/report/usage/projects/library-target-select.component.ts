/*
 * Walks the user down a two-level tree in a sheet and reports the ticked records of the last level
 * on confirmation. Each move through the tree goes through show, which replaces the path, the
 * visible list and the ticks together. What was confirmed is kept apart from these, so cancelling
 * loses just the current ticks, and open rebuilds the view from the confirmed state. The form
 * callback and the change output both receive the same copies.
 */
import { Component, ElementRef, EventEmitter, Input, Output, forwardRef, viewChild } from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';

/**
 * Shorter lists are filled up with blank rows to this number.
 */
const ROWS_IN_SIGHT = 7;

/** A sheet in which the user walks down a tree and ticks several records of its last level. It never marks the tree. */
@Component({
  selector: 'library-target-select',
  imports: [ChoiceMark, CloseOnBack],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => LibraryTargetSelectComponent), multi: true }],
  template: `
    @if (isShow) {
      <div class="cover" (click)="close()" (closeOnBack)="close()">
        <div class="sheet" role="dialog" aria-label="项目选择" (click)="$event.stopPropagation()">
          <div class="sheet-bar">
            <button (click)="close()">取消</button>
            <b>项目选择</b>
            <button [disabled]="!ticked.size" (click)="submit()">确认</button>
          </div>
          <div #levels class="levels">
            @for (record of path; track $index) {
              <button (click)="headerClick($index)">{{ field(record, nameFild) }}</button>
            }
            <b>{{ title[path.length] }}</b>
          </div>
          <div class="rows">
            @for (record of modelList; track record) {
              <button
                class="row"
                [class.arrow]="!isLastLevel"
                (click)="isLastLevel ? toggleSelect(record) : itemClick(record)"
              >
                <span class="text">{{ field(record, nameFild) }}</span>
                @if (isLastLevel) {
                  <choice-mark [checked]="ticked.has(record)" [several]="true" />
                }
              </button>
            }
            @for (filler of fillList; track $index) {
              <div class="row"></div>
            }
          </div>
        </div>
      </div>
    }
  `,
  styleUrl: './library-target-select.component.css',
})
export class LibraryTargetSelectComponent<Item extends object> implements ControlValueAccessor {
  /**
   * May be replaced between two openings; open finds the earlier records again by key, not by
   * object.
   */
  @Input() items: Item[] = [];
  @Input() childFild = 'children';
  @Input() nameFild = 'name';
  /** Without one, records are told by their names. */
  @Input() IdFild = 'id';
  @Output() readonly change = new EventEmitter<Item[]>();

  /**
   * The number of titles sets the depth: with two, the records shown after one step are the last
   * level.
   */
  readonly title = ['公司', '项目'];
  isShow = false;
  /** One record for each level that the user has passed. */
  path: Item[] = [];
  modelList: Item[] = [];
  fillList: unknown[] = [];
  /**
   * Holds the very objects of modelList, so it loses its meaning once another list is shown and is
   * then renewed.
   */
  ticked = new Set<Item>();

  /** What was last confirmed, and the way to it. */
  private selectItems: Item[] = [];
  private selectLevel: Item[] = [];
  private onChange?: (items: Item[]) => void;
  private readonly levels = viewChild<ElementRef<HTMLElement>>('levels');

  get isLastLevel(): boolean {
    return this.path.length === this.title.length - 1;
  }

  /** Goes as far towards the last confirmed records as the tree still leads. */
  open(): void {
    this.isShow = true;
    this.show([]);
    // Each step looks in the list that the step before has opened. If a record is gone, the walk
    // ends at the level reached, with the empty ticks left by show.
    for (const step of this.selectLevel) {
      const found = this.modelList.find((record) => this.isSame(record, step));
      if (!found) return;
      this.itemClick(found);
    }
    this.ticked = new Set(this.modelList.filter((record) => this.selectItems.some((one) => this.isSame(one, record))));
  }

  close(): void {
    this.isShow = false;
  }

  /**
   * The record at the given index is cut off too, so level 0 leads back to the list of companies.
   */
  headerClick(level: number): void {
    this.show(this.path.slice(0, level));
  }

  itemClick(record: Item): void {
    this.show([...this.path, record]);
  }

  toggleSelect(record: Item): void {
    // Set.delete returns true if the record was ticked, which makes one call both the test and the
    // removal.
    if (!this.ticked.delete(record)) this.ticked.add(record);
  }

  submit(): void {
    // Filtering the list gives the records in tree order, not in the order of ticking.
    this.selectItems = this.modelList.filter((record) => this.ticked.has(record));
    this.selectLevel = this.path;
    // Receivers get deep copies, so their changes cannot reach the tree or the remembered answer.
    const copies = structuredClone(this.selectItems);
    this.onChange?.(copies);
    this.change.emit(copies);
    this.close();
  }

  registerOnChange(onChange: (items: Item[]) => void): void {
    this.onChange = onChange;
  }

  writeValue(): void {
    // The sheet starts from its own last answer.
  }

  registerOnTouched(): void {
    // Only a confirmation counts.
  }

  protected field<Value>(record: Item, name: string): Value {
    return (record as Record<string, Value>)[name];
  }

  /**
   * Both records need a value under the key, since two missing ones would compare as equal.
   */
  private isSame(one: Item, other: Item): boolean {
    const key = this.IdFild || this.nameFild;
    return this.field(one, key) === this.field(other, key);
  }

  private show(path: Item[]): void {
    this.path = path;
    this.modelList = (path.length ? this.field<Item[]>(path.at(-1)!, this.childFild) : this.items) ?? [];
    // With 3 records this gives 4 blank rows. With 9 the length is -2, which Array.from treats as
    // 0.
    this.fillList = Array.from({ length: ROWS_IN_SIGHT - this.modelList.length });
    this.ticked = new Set();
    // The bar has to be rendered with the new path before its width is known, hence the delay. It
    // may be absent by then if the sheet was closed.
    setTimeout(() => {
      const bar = this.levels()?.nativeElement;
      if (bar) bar.scrollLeft = bar.scrollWidth;
    });
  }
}
