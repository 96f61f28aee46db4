/*
 * Lists the approval matters of the signed-in user by tab and search text, and opens them. A load
 * has two steps: `getRegionMember` gives the user's posts, from the server or from the last
 * answer, and `list` asks the station for their matters. A new tab or search text loads again with
 * the posts at hand, whereas entering the page asks for them anew. The posts also go to the pages
 * opened from here and settle whether the type choice shows the hoisting matters.
 */
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { approvalItems } from '@app/api/station/approval-items';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import { engSourceEntry } from '@app/api/station/eng-source-entry';
import { ApprovalTab, EnforcementDocType, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { EngineeringPost } from '@app/api/v2/organisation/engineering.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { StateTabs, type StateTab } from '@app/widgets/tabs/state-tabs.component';
import { ApprovalCard } from './approval-card.component';
import { approvalPage } from './approval-pages';
import { isManager } from './is-manager';

/** What the stations hold for the engineerings in which the user has a post. */
@Component({
  selector: 'enforcement-doc-center',
  imports: [
    ApprovalCard,
    IonButton,
    IonContent,
    MoreRows,
    PageHeader,
    StateTabs,
    StationLoadState,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="事项审批" (back)="close()">
      <ion-button [disabled]="!engSource" (click)="add()">新增</ion-button>
      <state-tabs belowTitle [tabs]="dictionarystate" [value]="filter" (selected)="onstate($event)" />
      <velmor-searchbar belowTitle (outPut)="outs($event)" />
    </page-header>
    <ion-content>
      @for (item of data.value.slice(0, more.shown); track item.id) {
        <button approvalCard [item]="item" (click)="gotodetail(item)"></button>
      }
      <more-rows #more [of]="data.value.length" />
      @if (data.isReady && data.isEmpty) {
        <div class="none">
          <img src="./assets/images/default.svg" alt="" width="100" />
          <p>暂无数据</p>
        </div>
      } @else {
        <station-load-state [server]="server" [of]="data" empty="" />
      }
    </ion-content>
  `,
  styles: `
    .none {
      padding-top: 56px;
      color: var(--text-soft);
      text-align: center;
    }
  `,
})
export default class EnforcementDocCenterPage {
  readonly dictionarystate: StateTab[] = [
    { name: '待处理', value: ApprovalTab.Pending },
    { name: '已处理', value: ApprovalTab.Handled },
    { name: '草稿', value: ApprovalTab.Draft },
  ];
  filter: number = ApprovalTab.Pending;
  search = '';
  /**
   * Undefined until the first answer, which keeps the button for a new matter disabled. An empty
   * list enables it.
   */
  engSource?: EngineeringPost[];

  protected readonly server = inject(DocumentServers).at(DocumentServerIndex.Approvals);
  private readonly api = inject(Api);
  /**
   * Taken once, when the page is constructed, so a user must be signed in by then.
   */
  private readonly user = inject(AuthService).current()!;
  private readonly nav = inject(Navigator);
  /** The posts are asked for again each time the page is shown. */
  private hasFreshPosts = false;
  private ifseelist = false;

  /**
   * The second request is built from the posts, so it has to wait for them. `list` reads the tab
   * and the search text at that moment, not when the load began.
   */
  readonly data = loader(() => this.getRegionMember().pipe(concatMap((posts) => this.list(posts))), []);

  /**
   * Ionic calls this before each showing, also on the way back from a detail page, so what was
   * done there shows in the list. The flag must fall before the reload, or the old posts would be
   * used again.
   */
  ionViewWillEnter(): void {
    this.hasFreshPosts = false;
    this.data.reload();
  }

  onstate({ value }: StateTab): void {
    this.filter = value;
    this.data.load();
  }

  outs(search: string): void {
    this.search = search;
    this.data.load();
  }

  add(): void {
    this.nav.push(() => import('./document-type-choice.page'), { see: this.ifseelist, engSource: this.engSource });
  }

  /**
   * The table of pages comes first. Hoisting matters have no entry there and open their
   * application page, which takes the posts in converted form; other types without a page end in a
   * message.
   */
  gotodetail(item: ApprovalItem): void {
    const { filter, engSource = [] } = this;
    const page = approvalPage(item);
    if (page) this.nav.push(page, { item, filter, engSource });
    else if (item.type !== EnforcementDocType.Hoisting) toast('此事项不能在手机上查看');
    else
      this.nav.push(() => import('@app/dangerous/application/hoisting-machinery-approve.component'), {
        detailitem: item,
        filter,
        engSource: engSource.map(engSourceEntry),
      });
  }

  close(): void {
    // Listeners get the list as last loaded for the chosen tab and search text.
    Velmor.events.emit('reworkwaitfor', this.data.value);
    this.nav.close();
  }

  /**
   * The flag is set together with `engSource`, so the `!` holds. When the request fails, the flag
   * stays down and the next load asks again.
   */
  private getRegionMember(): Observable<EngineeringPost[]> {
    if (this.hasFreshPosts) return of(this.engSource!);
    const { id, mobile } = this.user;
    return this.api.sourceExtension.getRegionMemberRelationship(Velmor.enterpriseId, null, null, id).pipe(
      map((posts) => posts ?? []),
      tap((posts) => {
        this.engSource = posts;
        this.hasFreshPosts = true;
        // Once true it stays true while this page lives, even if a later answer lacks the post
        // that made the user a manager.
        this.ifseelist ||= isManager(posts, mobile);
      }),
    );
  }

  private list(posts: EngineeringPost[]): Observable<ApprovalItem[]> {
    return approvalItems(this.server, this.user, posts, this.filter, this.search);
  }
}
