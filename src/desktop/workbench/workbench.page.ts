import { Component, inject, type OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { firstValueFrom, forkJoin, map, ReplaySubject, switchMap, Subscription, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { engSourceEntry } from '@app/api/station/eng-source-entry';
import { loadable } from '@app/api/stored-file';
import type { PermissionResource } from '@app/api/v2/accounts/permission.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Dialogs } from '@app/core/dialogs';
import { picketTeamType } from '@app/core/inspections/picket-checks';
import { LocalGroup } from '@app/core/local/packages/local-group';
import { Navigator } from '@app/core/navigator';
import { worksOn } from '@app/core/user/audience';
import { AuthService } from '@app/core/user/auth-service';
import type { SignedInUser } from '@app/core/user/signed-in-user.model';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPackageLists } from '../packages/package-lists';
import { SiteSwitcherComponent } from './site-switcher.component';
import { SyncStatusComponent } from './sync-status.component';
import { tilesFor, type Tile, type Viewer } from './tiles';

type Link = PermissionResource & { imgUrl?: string };

const LINK_PICTURES = 'webpage-initialization-';

/** The way into every business: a tile for each that the user may see on the current site. */
@Component({
  selector: 'workbench-page',
  imports: [IonContent, IonIcon, PageHeader, SiteSwitcherComponent, SyncStatusComponent],
  templateUrl: './workbench.page.html',
  styles: `
    /* The tenants' pictures fill the square that icons have around them. */
    .tiles img {
      box-sizing: border-box;
      width: 48px;
      height: 48px;
      padding: 0;
      object-fit: cover;
    }
  `,
})
export default class WorkbenchPage implements OnDestroy {
  enterpriseId = '';
  links: Link[] = [];
  /** How many matters wait for the user's approval. */
  reworklist = 0;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly documentServers = inject(DocumentServers);

  /** The package lists of the current site. */
  private offline?: LocalGroup;
  private isPicket = false;
  private isPatrol = false;
  private readsInstructions = false;
  private hasCheckTasks = false;
  /** Whose tiles are shown, on which site and for which unit. */
  private shown?: string;
  private questions = new Subscription();
  private hasFailed = false;
  private readonly entered = new ReplaySubject<void>(1);
  private readonly stopListening = Velmor.events.on('offline:refresh', () => this.refreshOffline(), this);
  private readonly stopWatching = Velmor.events.on('network:changed', () => this.askAgain(), this);
  private readonly following = this.auth.currentUser.subscribe(() => this.follow());

  ionViewDidEnter(): void {
    this.entered.next();
  }

  ngOnDestroy(): void {
    this.stopListening?.();
    this.stopWatching?.();
    this.following.unsubscribe();
    this.questions.unsubscribe();
  }

  get tiles(): Tile[] {
    return tilesFor(this.viewer);
  }

  /** Another user, site or unit changes everything; what the server says comes later and unlocks further tiles. */
  follow(): void {
    const user = this.auth.current();
    const shown = `${Velmor.enterpriseId} ${user?.enterprise.id} ${user?.id}`;
    if (shown === this.shown) return this.askAgain();
    this.shown = shown;
    this.enterpriseId = Velmor.enterpriseId;
    this.links = [];
    this.reworklist = 0;
    this.isPicket = this.isPatrol = this.readsInstructions = this.hasCheckTasks = false;
    void this.openPackages(this.enterpriseId);
    this.ask(user);
  }

  open({ page, params, hasCount }: Tile): void {
    this.nav.root.push(page, params).subscribe({ complete: () => hasCount && this.getrework() });
  }

  refreshOffline(): void {
    void this.offline?.refresh();
  }

  /** Whether records of the tile's business wait for their upload. */
  isMarked({ marks }: Tile): boolean {
    return !!marks?.some((mark) => this.offline?.flags[mark]);
  }

  hasPermission(group: string): boolean {
    return this.auth.can(group);
  }

  goLink({ remark = '' }: Link): void {
    const { protocol, href } = new URL(remark, Velmor.api);
    if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener');
    else this.dialogs.toast('链接地址无效');
  }

  private get viewer(): Viewer {
    const { enterpriseId, isPicket, isPatrol, readsInstructions, hasCheckTasks } = this;
    const user = this.auth.current();
    const patrolsHazards = !!user && worksOn(user, [settings.hazardPatrol.project]);
    return {
      roleType: this.auth.getRoleType(),
      enterpriseId,
      isPicket,
      isPatrol,
      readsInstructions,
      patrolsHazards,
      hasCheckTasks,
    };
  }

  private async openPackages(enterpriseId: string): Promise<void> {
    // The tiles come first: the lists bring the code and the tables of every business.
    await firstValueFrom(this.entered);
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
    const lists = await openPackageLists(this.api, enterpriseId);
    if (enterpriseId !== this.enterpriseId) return;
    this.offline = new LocalGroup(lists);
    this.refreshOffline();
  }

  /** What failed may work by now, such as after a time without network. What is shown stays until then. */
  private askAgain(): void {
    if (this.hasFailed) this.ask(this.auth.current());
  }

  private ask(user?: SignedInUser): void {
    this.questions.unsubscribe();
    this.questions = new Subscription();
    this.hasFailed = false;
    if (!user) return;
    this.initImportantInstruct(user);
    this.expect(this.teamOf(user, BatchType.PicketCheck), (isMember) => (this.isPicket = isMember));
    this.expect(this.teamOf(user, BatchType.Patrol), (isMember) => (this.isPatrol = isMember));
    this.expect(
      this.api.enterprises.getBindEngineeringSourceId(this.enterpriseId, 1),
      (bound) => (this.hasCheckTasks = !!bound?.length),
    );
    this.queryLink();
    this.getrework();
  }

  /** Known without a connection too: the team records its checks offline. */
  private teamOf({ id }: SignedInUser, type: number): Observable<boolean> {
    return this.api.safe
      .getPicketCheckByUser(this.enterpriseId, id, picketTeamType(type), { cacheMode: 2 })
      .pipe(map((team: unknown) => (Array.isArray(team) ? team.length > 0 : !!team)));
  }

  private initImportantInstruct(user: SignedInUser): void {
    if (user.enterprise.partyId !== settings.city) return;
    if (worksOn(user, settings.instructionProjects)) this.readsInstructions = true;
    else
      this.expect(
        this.api.safe.getMemberPartnerType(this.enterpriseId),
        (isGeneralContractor) => (this.readsInstructions = isGeneralContractor === true),
      );
  }

  private getrework(): void {
    const user = this.auth.current();
    if (!user) return;
    const approvals = this.documentServers.at(DocumentServerIndex.Approvals);
    const matters = this.api.sourceExtension.getRegionMemberRelationship(this.enterpriseId, null, null, user.id).pipe(
      switchMap((posts) =>
        approvals.query<unknown[] | null>('WaitIAudit/queryItemApprovals', {
          engSource: (posts ?? []).map(engSourceEntry),
          status: 4,
          teamId: user.enterprise.teamId,
          userName: user.name,
          userId: user.id,
        }),
      ),
    );
    this.expect(matters, (items) => (this.reworklist = items?.length ?? 0));
  }

  private queryLink(): void {
    const { permission, files } = this.api;
    const links = forkJoin([
      permission.queryResources(this.enterpriseId.slice(0, 5), 'initialization.app'),
      files.query(LINK_PICTURES, true),
    ]).pipe(
      map(([resources, pictures]) =>
        resources
          .filter(({ remark }) => remark)
          .map((resource) => {
            const picture = pictures.find(({ group }) => group === resource.value);
            return { ...resource, imgUrl: picture && loadable(Velmor.api + picture.url) };
          }),
      ),
    );
    this.expect(links, (found) => (this.links = found));
  }

  /** An answer for an earlier user or site is dropped. */
  private expect<Answer>(question: Observable<Answer>, use: (answer: Answer) => void): void {
    this.questions.add(question.subscribe({ next: use, error: Velmor.error(() => (this.hasFailed = true)) }));
  }
}
