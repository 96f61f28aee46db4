/*
 * Lets the user tick project states and hands the ticked entries back through `close`. Earlier
 * choices and fresh taps both go through `choose`, which keeps an entry's tick and the list of
 * ticked entries in step.
 */
import { Component, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { ProjectStatus } from '@app/api/v2/organisation/region.model';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';

/**
 * The title row of the score cards also looks up a state's name here, by its value.
 */
export const projectStates = [
  { name: '未动工', value: ProjectStatus.NotStarted },
  { name: '在建', value: ProjectStatus.UnderConstruction },
  { name: '已交付', value: ProjectStatus.Delivered },
];

export interface Layer {
  name: string;
  id: string;
  value: number;
  /** It is ticked. */
  sel: boolean;
}

/** For `Dialogs.popover`: answers the states of projects that are ticked, in the order in which they were. */
@Component({
  selector: 'layer-chooser-popover',
  imports: [ChoiceMark, IonButton],
  template: `
    <div class="list">
      @for (entry of entries; track entry.id) {
        <button
          class="row"
          role="checkbox"
          [attr.aria-checked]="entry.sel"
          [class.selected]="entry.sel"
          (click)="choose(entry)"
        >
          <span class="text">{{ entry.name }}</span>
          <choice-mark [checked]="entry.sel" [several]="true" />
        </button>
      }
    </div>
    <ion-button expand="full" fill="clear" (click)="dismiss()">确定</ion-button>
  `,
  styleUrl: '../../../widgets/popover/popover.css',
})
export class LayerChooserPopover implements OnInit {
  /** The states chosen before. */
  layers: (string | number)[] = [];
  /**
   * Supplied from outside; `dismiss` calls it without a check.
   */
  close!: (answer?: Layer[]) => void;

  /**
   * Copies, so ticking leaves the shared `projectStates` untouched.
   */
  readonly entries: Layer[] = projectStates.map((state) => ({ ...state, id: String(state.value), sel: false }));
  /** The ticked ones, in the order in which they were. */
  selecte: Layer[] = [];

  ngOnInit(): void {
    // Loose equality lets a number match the string id, as 2 == '2'. Since `choose` toggles, this
    // may run only once.
    for (const entry of this.entries) if (this.layers.some((layer) => layer == entry.id)) this.choose(entry);
  }

  choose(entry: Layer): void {
    entry.sel = !entry.sel;
    // An entry that is unticked and ticked again moves to the end.
    this.selecte = entry.sel ? [...this.selecte, entry] : this.selecte.filter((other) => other !== entry);
  }

  dismiss(): void {
    this.close(this.selecte);
  }
}
