/*
 * Reads the user's sites and the last chosen one from the local store, makes one of them current
 * and offers the others in a popover. The first choice and later ones alike go through the `site`
 * setter, which stores the site, tells the rest of the app and then emits `onReady`.
 */
import { Component, EventEmitter, Output, inject, type OnInit } from '@angular/core';
import { forkJoin } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { SettingsStore } from '@app/core/local/settings-store';
import { AuthService } from '@app/core/user/auth-service';
import type { SignedInUser, SiteRecord } from '@app/core/user/signed-in-user.model';
import { siteRecord } from '@app/core/user/site-record';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { TitleChoice } from '@app/widgets/title-choice.component';
import { SiteListComponent } from './site-list.component';
import { siteName } from './site-name';

/** A page title that names the current site; whoever works on several chooses another one there. */
@Component({
  selector: 'site-switcher',
  imports: [TitleChoice],
  template: `
    @if (sites.length > 1) {
      <button titleChoice aria-label="切换工程" (click)="open($event)">{{ name }}</button>
    } @else {
      <div class="long-title">
        <bdi>{{ name }}</bdi>
      </div>
    }
  `,
  styles: `
    button {
      padding-inline: 0;
    }
  `,
})
export class SiteSwitcherComponent implements OnInit {
  sites: SiteRecord[] = [];
  /** Told of every choice, also of the first, which the switcher makes itself. */
  @Output() readonly onReady = new EventEmitter<SiteRecord>();

  private readonly auth = inject(AuthService);
  private readonly dialogs = inject(Dialogs);
  private readonly settings = inject(SettingsStore);
  private current?: SiteRecord;

  ngOnInit(): void {
    forkJoin([this.settings.get('profile'), this.settings.get('site')]).subscribe(([profile, stored]) => {
      const { enterprises = [] }: Partial<SignedInUser> = profile?.data ?? {};
      // Sites missing from the order get -1 and so stand first: with the order b, a the sites a,
      // b, c become c, b, a.
      const position = ({ id }: SiteRecord) => settings.siteOrder.indexOf(id);
      this.sites = enterprises.map(siteRecord).sort((one, other) => position(one) - position(other));
      const ofSite = this.sites.filter(({ id }) => id === stored?.data.id);
      // Prefers the stored site with the same unit, then the stored site with another unit, then
      // the first in order. With no sites this assigns undefined, and `onReady` does not emit.
      this.site = ofSite.find(({ unitId }) => unitId === stored?.data.unitId) ?? ofSite[0] ?? this.sites[0];
    });
  }

  get site(): SiteRecord | undefined {
    return this.current;
  }

  set site(site: SiteRecord | undefined) {
    // Undefined keeps the current site as it is.
    if (!site) return;
    this.settings.addOrUpdate({ id: 'site', data: site }).subscribe({ error: Velmor.error() });
    // Set before the auth service is told, because the workbench reads this id when the current
    // user changes. A failed save is only reported and does not stop the switch.
    Velmor.enterpriseId = site.id;
    this.auth.changeEnterprise(site.id, site.unitId);
    this.current = site;
    this.onReady.emit(site);
  }

  get name(): string {
    return this.site ? siteName(this.site) : '';
  }

  open(event: Event): void {
    const { sites, current } = this;
    this.dialogs
      .popover<SiteListComponent, SiteRecord>(event, SiteListComponent, { sites, current })
      .subscribe((site) => (this.site = site));
  }
}
