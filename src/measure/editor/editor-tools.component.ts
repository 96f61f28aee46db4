/*
 * Shows one button per entry of `names` and reports a click through `use`. It keeps no choice of
 * its own: a button looks pressed only while the parent passes its name as `current`, so the
 * parent has to answer `use` by updating that input.
 */
import { Component, EventEmitter, Input, Output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';

/**
 * Every entry of `names` must be a key here, since the template reads `label` and `icon` without
 * checking that the tool exists.
 */
const TOOLS: Record<string, { icon: string; label: string }> = {
  pie: { icon: 'qv-mark', label: '测量点' },
  camera: { icon: 'qv-camera', label: '拍照点' },
};

/** The buttons that decide what a tap on the drawing places. */
@Component({
  selector: 'editor-tools',
  imports: [IonIcon],
  template: `
    @for (name of names; track name) {
      <button
        [attr.aria-label]="tools[name].label"
        [attr.aria-pressed]="name === current"
        (click)="use.emit({ name, event: $event })"
      >
        <ion-icon [name]="tools[name].icon"></ion-icon>
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      gap: 8px;
    }
    button {
      display: grid;
      place-items: center;
      width: 48px;
      height: 44px;
      border: 2px solid var(--primary);
      border-radius: var(--radius);
      background: var(--surface);
      color: var(--primary);
      font-size: 26px;
    }
    [aria-pressed='true'] {
      background: var(--primary);
      color: #fff;
    }
  `,
})
export class EditorTools {
  @Input({ required: true }) names!: string[];
  @Input() current = '';
  /**
   * Passes the click event along with the name, so the listener can still act on the event itself.
   */
  @Output() readonly use = new EventEmitter<{ name: string; event: Event }>();

  protected readonly tools = TOOLS;
}
