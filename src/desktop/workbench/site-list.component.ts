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
          {{ nameOf(site) }}
        </button>
      }
    </div>
  `,
})
export class SiteListComponent {
  sites: SiteRecord[] = [];
  current?: SiteRecord;
  close!: (site?: SiteRecord) => void;

  /** Where the user works for several units of a site, they tell its entries apart. */
  nameOf(site: SiteRecord): string {
    const isOnly = !site.name || this.sites.filter(({ id }) => id === site.id).length === 1;
    return isOnly ? siteName(site) : `${site.name}（${site.unitName}）`;
  }
}
