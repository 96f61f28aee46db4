/*
 * Lets the user choose whose results are shown. The opener hands in one entry for each party, a
 * tap flips `isFilter` on that entry directly, and `close` returns the same object. As there is no
 * working copy, leaving by the back button keeps the changes just as confirming does.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { PageHeader } from '@app/widgets/page-header.component';

/**
 * Shared with the opener, which matches its visits to these entries by `roleType`; the name is
 * only for display.
 */
export interface RoleFilter {
  /** The results of a party show while its `isFilter` is on. */
  roleTypes: { roleType: number; name: string; isFilter: boolean }[];
}

/** Switches the parties of the opener's filter on and off, and answers it however the page is left. */
@Component({
  selector: 'point-role-filter',
  imports: [ChoiceMark, IonButton, IonContent, IonFooter, PageHeader],
  template: `
    <page-header title="筛选" (back)="close()" />
    <ion-content>
      <div class="sub-title">检查方</div>
      <div class="list">
        @for (role of filter.roleTypes; track role) {
          <button
            class="row"
            role="checkbox"
            [attr.aria-checked]="role.isFilter"
            (click)="role.isFilter = !role.isFilter"
          >
            <span class="text">{{ role.name }}</span>
            <choice-mark [checked]="role.isFilter" [several]="true" />
          </button>
        }
      </div>
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="clearFilter()">清除筛选</ion-button>
      <ion-button (click)="close()">确定</ion-button>
    </ion-footer>
  `,
})
export default class PointRoleFilterPage {
  /**
   * Must be handed in by the opener, since the template reads its `roleTypes` at once.
   */
  filter!: RoleFilter;

  private readonly nav = inject(Navigator);

  /**
   * No filter means that each party shows, so this switches all of them on. The page stays open
   * until the user leaves it.
   */
  clearFilter(): void {
    for (const role of this.filter.roleTypes) role.isFilter = true;
  }

  /**
   * Serves both the back button and '确定'. The event goes out before the page closes with the
   * answer.
   */
  close(): void {
    Velmor.events.emit('filtered', this.filter);
    this.nav.close(this.filter);
  }
}
