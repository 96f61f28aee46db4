/*
 * Puts check libraries, companies and roles into one flat list of entries whose check marks a tap
 * flips. The list is built once in `ngOnInit`, so the inputs must be set before it runs. After
 * that the template, `all` and `confirm` work on the same entry objects. The button hands over the
 * whole list, checked or not, under the key `libraries`, whatever kind the entries are.
 */
import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ChoiceMark } from '../form/choice-mark.component';

/** A check library, a company (`id`) or a role (`roleType`). */
interface Entry {
  name: string;
  checked: boolean;
  id?: string;
  roleType?: number;
}

/** For `Dialogs.popover`: answers all entries with their check marks. */
@Component({
  selector: 'contrast-filter',
  imports: [ChoiceMark, IonButton],
  template: `
    <div class="list">
      <button class="row" [class.selected]="isAll()" (click)="all()">
        <span class="text">全部</span>
        <choice-mark [checked]="isAll()" [several]="true" />
      </button>
      @for (entry of entries; track $index) {
        <button class="row" [class.selected]="entry.checked" (click)="entry.checked = !entry.checked">
          <span class="text">{{ entry.name }}</span>
          <choice-mark [checked]="entry.checked" [several]="true" />
        </button>
      }
    </div>
    <ion-button expand="full" fill="clear" (click)="confirm()">确定</ion-button>
  `,
  styleUrl: './popover.css',
})
export class ContrastFilterComponent implements OnInit {
  /** Groups of check libraries. */
  libraries?: { children?: { name: string }[] }[];
  company?: { enterpriseId: string; enterpriseName: string }[];
  roleType?: { name: string; roleType: number }[];
  /** The companies or roles that are checked from the start. */
  selected?: (string | number | undefined)[];
  close!: (answer?: { libraries: Entry[] }) => void;

  entries: Entry[] = [];

  ngOnInit(): void {
    // Of a library group the children become entries, not the group itself. A role is looked up by
    // its `roleType` and a company by its id, and `includes` compares strictly: a role 3 is
    // checked by 3 in `selected`, not by "3".
    this.entries = [
      ...(this.libraries ?? []).flatMap(({ children }) => children ?? []).map(({ name }) => ({ name })),
      ...(this.company ?? []).map(({ enterpriseId, enterpriseName }) => ({ id: enterpriseId, name: enterpriseName })),
      ...(this.roleType ?? []).map(({ name, roleType }) => ({ name, roleType })),
    ].map((entry: Omit<Entry, 'checked'>) => ({
      ...entry,
      checked: !!this.selected?.includes(entry.roleType ?? entry.id ?? ''),
    }));
  }

  /**
   * Also true for an empty list, as `every` finds nothing that speaks against it.
   */
  isAll(): boolean {
    return this.entries.every(({ checked }) => checked);
  }

  all(): void {
    // Read once before the loop, since the loop changes what `isAll` returns. With two of three
    // checked the first tap checks the third, the next one clears them.
    const checked = !this.isAll();
    for (const entry of this.entries) entry.checked = checked;
  }

  confirm(): void {
    this.close({ libraries: this.entries });
  }
}
