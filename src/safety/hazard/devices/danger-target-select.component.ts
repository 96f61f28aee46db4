import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  forwardRef,
  type OnChanges,
} from '@angular/core';
import { NG_VALUE_ACCESSOR, type ControlValueAccessor } from '@angular/forms';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';

/** The host names the fields. A row of the last level carries `$$selected` while it is chosen. */
export type LevelRow = Record<string, any>;

const TITLES = ['危险源类型选择', '危险源名称选择'];
const LEAST_ROWS = 7;

/** Picks a type of hazard, and then a source of that type. It marks the host's own rows. */
@Component({
  selector: 'danger-target-select',
  imports: [ChoiceMark],
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DangerTargetSelectComponent), multi: true }],
  template: `
    @if (isShow) {
      <div #strip class="nav-tabs">
        @for (row of temSelectLevel; track $index) {
          <button (click)="headerClick($index)">{{ row[nameFild] }}</button>
        }
        <button class="active" disabled>{{ titles[temSelectLevel.length] }}</button>
      </div>
      <div class="list">
        @for (row of modelList; track row) {
          @if (isLastLevel) {
            <button
              class="row"
              [class.disabled]="row['canSelect']"
              [disabled]="row['canSelect']"
              (click)="toggleSelect(row)"
            >
              <span class="text">{{ row[nameFild] }}（{{ row['regionName'] }}）</span>
              <choice-mark [checked]="row['$$selected']" />
            </button>
          } @else {
            <button class="row arrow" (click)="itemClick(row)">
              <span class="text">{{ row[nameFild] }}</span>
            </button>
          }
        }
        @for (filler of fillList; track $index) {
          <div class="row"></div>
        }
      </div>
    }
  `,
})
export class DangerTargetSelectComponent implements OnChanges, ControlValueAccessor {
  @Input() items: LevelRow[] = [];
  @Input() childFild = 'children';
  @Input() nameFild = 'name';
  /** Without it the name tells the rows apart. */
  @Input() IdFild?: string;

  /** The path to the last level, at each choice there. */
  @Output() readonly selects = new EventEmitter<LevelRow[]>();
  /** The rows that were confirmed. */
  @Output() readonly change = new EventEmitter<LevelRow[]>();

  isShow = false;
  /** The path and the rows that were confirmed last. */
  selectLevel: LevelRow[] = [];
  selectItems: LevelRow[] = [];
  /** The path that is being chosen. */
  temSelectLevel: LevelRow[] = [];
  modelList: LevelRow[] = [];
  fillList: null[] = [];

  protected readonly titles = TITLES;
  @ViewChild('strip') private readonly strip?: ElementRef<HTMLElement>;
  private temSelectItems: LevelRow[] = [];
  private onChange?: (rows: LevelRow[]) => void;

  get isLastLevel(): boolean {
    return this.temSelectLevel.length === TITLES.length - 1;
  }

  ngOnChanges(): void {
    this.init();
  }

  open(before?: (picker: this) => void, after?: (picker: this) => void): void {
    before?.(this);
    this.init();
    after?.(this);
  }

  close(): void {
    this.isShow = false;
  }

  headerClick(level: number): void {
    this.show(this.temSelectLevel.slice(0, level));
  }

  itemClick(row: LevelRow): void {
    this.show([...this.temSelectLevel, row]);
  }

  toggleSelect(chosen: LevelRow): void {
    for (const row of this.modelList) row['$$selected'] = row === chosen;
    this.selects.emit(this.temSelectLevel);
  }

  submit(): void {
    this.selectItems = this.modelList.filter((row) => row['$$selected']);
    for (const row of this.selectItems) delete row['$$selected'];
    this.selectLevel = this.temSelectLevel;
    this.onChange?.(this.selectItems);
    this.change.emit(this.selectItems);
    this.close();
  }

  writeValue(): void {
    // The choice is the user's alone.
  }

  registerOnChange(onChange: (rows: LevelRow[]) => void): void {
    this.onChange = onChange;
  }

  registerOnTouched(): void {
    // It has no state of being touched.
  }

  /** Goes back to what was confirmed, as far as the items still hold it. */
  private init(): void {
    this.isShow = true;
    this.temSelectItems = this.selectItems;
    const path: LevelRow[] = [];
    for (const before of this.selectLevel) {
      const row = this.rowsBelow(path).find((one) => this.isSame(one, before));
      if (!row) break;
      path.push(row);
    }
    this.show(path);
  }

  /** What was marked on another level is no longer in sight, so it isn't chosen any more. */
  private show(path: LevelRow[]): void {
    for (const row of this.modelList) delete row['$$selected'];
    this.temSelectLevel = path;
    this.modelList = this.rowsBelow(path);
    if (!this.isLastLevel) this.temSelectItems = [];
    else for (const row of this.modelList) row['$$selected'] = this.temSelectItems.some((one) => this.isSame(one, row));
    this.fillList = Array(Math.max(0, LEAST_ROWS - this.modelList.length)).fill(null);
    setTimeout(() => {
      const strip = this.strip?.nativeElement;
      if (strip) strip.scrollLeft = strip.scrollWidth;
    });
  }

  private rowsBelow(path: LevelRow[]): LevelRow[] {
    return (path.length ? path.at(-1)![this.childFild] : this.items) ?? [];
  }

  private isSame(one: LevelRow, other: LevelRow): boolean {
    const field = this.IdFild ?? this.nameFild;
    return one[field] === other[field];
  }
}
