/*
 * Edits one record of data in place, the one whose id equals the marker's, and keeps the marker's
 * label equal to the record's part. A new input resets the state, and follow picks up the record a
 * moment later; until then keys are ignored. Arrows and keys pass mayChange first, and each change
 * ends in the changed event, so that the parent can store the records it owns.
 */
import { Component, EventEmitter, Input, Output, inject, type OnChanges, type OnDestroy } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { DrawingGeometry } from '@app/api/v2/files/drawing.model';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Timers } from '@app/map/timers';
import { typeKey } from '@app/widgets/keyboard/keyboard-text';
import { KeyboardComponent } from '@app/widgets/keyboard/keyboard.component';
import type { PresetMarker } from './preset-marker.model';

/** From this role type on a user speaks for a region or for the whole group. */
const GROUP_ROLE = 64;

/** Sets the part of the house and the value of a preset point, in the page's own records. */
@Component({
  selector: 'house-part-chooser',
  imports: [IonIcon, KeyboardComponent],
  template: `
    @if (marker) {
      <div class="cells">
        <span class="value" [class.empty]="!text">{{ text || '请输入数值' }}</span>
        <div>
          <button aria-label="上一个部位" (click)="addOrminus(-1)"><ion-icon name="qv-arrow-left"></ion-icon></button>
          <b>{{ partName[partIndex] }}</b>
          <button aria-label="下一个部位" (click)="addOrminus(1)"><ion-icon name="qv-arrow-right"></ion-icon></button>
        </div>
      </div>
      <keyboard (key)="onKey($event)" />
    } @else {
      <p>请选择预设工具，在图纸上进行预设点位！</p>
    }
  `,
  styles: `
    :host {
      display: block;
      flex: none;
      height: calc(237px + var(--ion-safe-area-bottom, 0px));
      overflow-y: auto;
      border-top: 1px solid var(--line);
      background: var(--surface);
    }
    .cells {
      display: grid;
      grid-template-columns: 1fr 1fr;
      align-items: center;
      height: 50px;
      padding-left: var(--gap);
      font-size: 17px;
    }
    .value {
      padding: 0 12px;
      overflow: hidden;
      border: 2px solid var(--highlight);
      border-radius: var(--radius);
      line-height: 38px;
    }
    .empty {
      color: var(--text-faint);
    }
    .cells div {
      display: flex;
      align-items: center;
      justify-content: space-between;
    }
    button {
      width: 56px;
      height: 50px;
      color: var(--primary);
      font-size: 22px;
    }
    p {
      margin: var(--gap);
      color: var(--text-soft);
      font-size: 16px;
      text-align: center;
    }
  `,
})
export class HousePartChooserComponent implements OnChanges, OnDestroy {
  @Input() marker?: PresetMarker;
  @Input() data?: DrawingGeometry[];
  @Output() readonly complete = new EventEmitter<PresetMarker>();
  /** The record has been changed. */
  @Output() readonly changed = new EventEmitter<void>();

  readonly partName = ['厨房', '主卫', '次卫', '客厅', '餐厅', '主卧', '次卧', '书房', '户门', '房门', '阳台', '过道'];
  partIndex = 0;
  /** The record of the marker. */
  current?: DrawingGeometry;
  /** The next key replaces the value. */
  currentFirstClick = false;
  /** What is typed, which may not be a number yet: "-", "2.". */
  text = '';
  readonly roleType = inject(AuthService).getRoleType();

  private readonly timers = new Timers();

  ngOnChanges(): void {
    // A follow that still waits for the marker before is dropped, so it can't run twice.
    this.timers.clear();
    this.current = undefined;
    this.text = '';
    // The marker's label can't change while the page is being drawn.
    this.timers.later(50, () => this.follow());
  }

  ngOnDestroy(): void {
    this.timers.clear();
  }

  /** Goes to the part before or after. */
  addOrminus(step: number): void {
    if (!this.mayChange()) return;
    // The index stops at both ends and doesn't wrap: at 0 a step of -1 stays at 0, at 11 a step of
    // 1 stays at 11.
    this.partIndex = Math.min(Math.max(this.partIndex + step, 0), this.partName.length - 1);
    this.name();
    this.changed.emit();
  }

  onKey(key: string | null): void {
    if (!this.mayChange() || !this.current) return;
    // A null key means the input is finished; the value itself was already written with the keys
    // before.
    if (key === null) return this.complete.emit(this.marker);
    this.text = typeKey(this.text, key, this.currentFirstClick);
    this.currentFirstClick = false;
    const value = Number.parseFloat(this.text);
    // The record gets the parsed number while text keeps what was typed: "2." is stored as "2",
    // and "-" as an empty value.
    this.current.extend = Number.isNaN(value) ? '' : String(value);
    this.changed.emit();
  }

  private follow(): void {
    this.current = this.data?.find(({ id }) => id === this.marker?.id);
    if (!this.current) return;
    this.currentFirstClick = true;
    this.text = this.current.extend ?? '';
    const known = this.partName.indexOf(this.current.aliasName ?? '');
    // An unknown or missing part leaves the index where it was, so the part used last carries over
    // to this record.
    if (known >= 0) this.partIndex = known;
    // Writes that carried over part into the record. A protected record is left as it is, and no
    // toast appears, since the user has done nothing yet.
    if (!this.isProtected) this.name();
  }

  private name(): void {
    // Assigns from right to left: first the record, then the label on the map.
    if (this.marker && this.current) this.marker.tag.text = this.current.aliasName = this.partName[this.partIndex];
  }

  private get isProtected(): boolean {
    // Both must hold: the point came from the server and the role type is below 64. Points placed
    // on this phone are open to every role.
    return !!this.marker?.tag.old && this.roleType < GROUP_ROLE;
  }

  private mayChange(): boolean {
    // Shows a toast as a side effect, so call this for user actions and read isProtected
    // elsewhere.
    if (this.isProtected) toast('仅集团用户可操作');
    return !this.isProtected;
  }
}
