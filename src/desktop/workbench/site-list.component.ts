import { Component } from '@angular/core';
import type { SiteRecord } from '@app/core/user/signed-in-user.model';
import { siteName } from './site-name';

/** The sites to choose from, in a popover. */
@Component({
  selector: 'site-list',
  template: `
    <div class="list">
      @for (site of sites; track site) {
        <button type="button" class="row" [class.selected]="site === current" (click)="close(site)">
          {{ nameOf(site, sites) }}
        </button>
      }
    </div>
  `,
})
export class SiteListComponent {
  sites: SiteRecord[] = [];
  current?: SiteRecord;
  close!: (site?: SiteRecord) => void;
  readonly nameOf = siteName;
}
