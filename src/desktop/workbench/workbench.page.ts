import { Component, inject, type OnDestroy } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  catchError,
  EMPTY,
  firstValueFrom,
  forkJoin,
  map,
  merge,
  of,
  ReplaySubject,
  Subscription,
  switchMap,
  tap,
  timer,
  type Observable,
} from 'rxjs';
import { Api } from '@app/api/api';
import { approvalItems } from '@app/api/station/approval-items';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { loadable } from '@app/api/stored-file';
import type { PermissionResource } from '@app/api/v2/accounts/permission.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { ApprovalTab } from '@app/api/v2/messages/approval.model';
import { Dialogs } from '@app/core/dialogs';
import { picketTeamType } from '@app/core/inspections/picket-checks';
import { LocalGroup } from '@app/core/local/packages/local-group';
import { Navigator } from '@app/core/navigator';
import { worksOn } from '@app/core/user/audience';
import { AuthService } from '@app/core/user/auth-service';
import type { SignedInUser } from '@app/core/user/signed-in-user.model';
import { readJson } from '@app/core/values/read-json';
import { remember } from '@app/core/values/remember';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPackageLists } from '../packages/package-lists';
import { SiteSwitcherComponent } from './site-switcher.component';
import { SyncStatusComponent } from './sync-status.component';
import { tilesFor, type Tile, type Viewer } from './tiles';

type Link = PermissionResource & { imgUrl?: string };

/** What the server says of a user on a site, which decides what he sees here. */
interface Answers {
  isPicket: boolean;
  isPatrol: boolean;
  readsInstructions: boolean;
  hasCheckTasks: boolean;
  links: Link[];
}
const NOTHING_KNOWN: Answers = {
  isPicket: false,
  isPatrol: false,
  readsInstructions: false,
  hasCheckTasks: false,
  links: [],
};
interface Place {
  id: string;
  tile?: Tile;
  link?: Link;
}

/** On the first visit the tiles wait so long for the answers. */
const PATIENCE = 1000;
const ANSWERS = 'workbench ';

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
  /** Nothing moves below a finger: what the user may see only now stands last, and what he may no longer see stays, until the next start. */
  places: Place[] = [];
  /** How many matters wait for the user's approval. */
  reworklist = 0;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly api = inject(Api);
  private readonly auth = inject(AuthService);
  private readonly documentServers = inject(DocumentServers);

  /** The package lists of the current site. */
  private offline?: LocalGroup;
  private answers = NOTHING_KNOWN;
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

  /** Another user, site or unit changes everything; what the server says comes later and unlocks further tiles. */
  follow(): void {
    const user = this.auth.current();
    const shown = `${Velmor.enterpriseId} ${user?.enterprise.id} ${user?.id}`;
    if (shown === this.shown) {
      if (this.places.length) this.arrange();
      return this.askAgain();
    }
    this.shown = shown;
    this.enterpriseId = Velmor.enterpriseId;
    this.places = [];
    this.reworklist = 0;
    const known: Answers | undefined = readJson(localStorage.getItem(ANSWERS + shown));
    this.answers = known ?? NOTHING_KNOWN;
    void this.openPackages(this.enterpriseId);
    this.ask(user);
    if (known) this.arrange();
    else timer(PATIENCE).subscribe(() => shown === this.shown && this.arrange());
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

  goLink({ remark = '' }: Link): void {
    const { protocol, href } = new URL(remark, Velmor.api);
    if (/^https?:$/.test(protocol)) window.open(href, '_blank', 'noopener');
    else this.dialogs.toast('链接地址无效');
  }

  private get viewer(): Viewer {
    const user = this.auth.current();
    const patrolsHazards = !!user && worksOn(user, [settings.hazardPatrol.project]);
    return { ...this.answers, roleType: this.auth.getRoleType(), enterpriseId: this.enterpriseId, patrolsHazards };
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
    const answers: Observable<Partial<Answers>>[] = [
      this.isMember(user, BatchType.PicketCheck).pipe(map((isPicket) => ({ isPicket }))),
      this.isMember(user, BatchType.Patrol).pipe(map((isPatrol) => ({ isPatrol }))),
      this.initImportantInstruct(user).pipe(map((readsInstructions) => ({ readsInstructions }))),
      this.api.enterprises
        .getBindEngineeringSourceId(this.enterpriseId, 1)
        .pipe(map((bound) => ({ hasCheckTasks: !!bound?.length }))),
      this.queryLink().pipe(map((links) => ({ links }))),
    ];
    const learnt = answers.map((answer) =>
      answer.pipe(
        tap((said) => this.learn(said)),
        catchError((failure) => {
          Velmor.error(() => (this.hasFailed = true))(failure);
          return EMPTY;
        }),
      ),
    );
    // An answer for an earlier user or site is dropped.
    this.questions.add(merge(...learnt).subscribe({ complete: () => this.arrange() }));
    this.getrework();
  }

  private learn(answer: Partial<Answers>): void {
    this.answers = { ...this.answers, ...answer };
    remember(ANSWERS + this.shown, JSON.stringify(this.answers));
    if (this.places.length) this.arrange();
  }

  private arrange(): void {
    const places: Place[] = [
      ...tilesFor(this.viewer).map((tile) => ({ id: tile.title, tile })),
      ...this.answers.links
        .filter(({ group }) => this.auth.can(group))
        .map((link) => ({ id: `${link.group} ${link.name}`, link })),
    ];
    const isNew = ({ id }: Place) => !this.places.some((place) => place.id === id);
    const shown = this.places.map((old) => places.find(({ id }) => id === old.id) ?? old);
    this.places = [...shown, ...places.filter(isNew)];
  }

  /** Known without a connection too: the team records its checks offline. */
  private isMember({ id }: SignedInUser, type: number): Observable<boolean> {
    return this.api.safe
      .getPicketCheckByUser(this.enterpriseId, id, picketTeamType(type), { cacheMode: 2 })
      .pipe(map((team: unknown) => (Array.isArray(team) ? team.length > 0 : !!team)));
  }

  /** Whether the user has the tile of the important instructions. */
  private initImportantInstruct(user: SignedInUser): Observable<boolean> {
    if (user.enterprise.partyId !== settings.city) return of(false);
    if (worksOn(user, settings.instructionProjects)) return of(true);
    if (user.enterprise.regions?.length) return of(false);
    return this.api.safe
      .getMemberPartnerType(this.enterpriseId)
      .pipe(map((isGeneralContractor) => isGeneralContractor === true));
  }

  /** Counts the approvals that wait for the user. */
  private getrework(): void {
    const user = this.auth.current();
    if (!user) return;
    const approvals = this.documentServers.at(DocumentServerIndex.Approvals);
    const matters = this.api.sourceExtension
      .getRegionMemberRelationship(this.enterpriseId, null, null, user.id)
      .pipe(switchMap((posts) => approvalItems(approvals, user, posts ?? [], ApprovalTab.Pending)));
    const count = matters.subscribe({
      next: (items) => (this.reworklist = items.length),
      error: Velmor.error(() => (this.hasFailed = true)),
    });
    this.questions.add(count);
  }

  private queryLink(): Observable<Link[]> {
    const { permission, files } = this.api;
    return forkJoin([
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
  }
}
