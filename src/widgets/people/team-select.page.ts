/*
 * Lists the teams below a row that stands for all of them, and closes with the id of the tapped
 * row, without a separate confirmation.
 */
import { Component, inject } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Team } from '@app/api/v2/organisation/partner.model';
import { Navigator } from '@app/core/navigator';
import { ChoiceMark } from '../form/choice-mark.component';
import { PageHeader } from '../page-header.component';

/** Picks a team, or all. Answers the team's id, which is empty for all. */
@Component({
  selector: 'team-page',
  imports: [ChoiceMark, IonContent, PageHeader],
  template: `
    <page-header title="班组"></page-header>
    <ion-content>
      <div class="list">
        @for (entry of [everyTeam, ...team]; track entry.id) {
          <button class="row" [class.selected]="entry.id === selected" (click)="nav.close(entry.id)">
            <span class="text">{{ entry.name }}</span>
            <choice-mark [checked]="entry.id === selected" />
          </button>
        }
      </div>
    </ion-content>
  `,
})
export default class TeamPage {
  /**
   * The id chosen before. Left empty, it equals the id of `everyTeam`, so that row shows as
   * selected.
   */
  selected = '';
  /**
   * Spread into the template's list, so it must be an array; when empty, just the row for all
   * remains.
   */
  team: Team[] = [];

  protected readonly everyTeam: Team = { id: '', name: '全部' };
  protected readonly nav = inject(Navigator);
}
