/*
 * Lists the problems of one document under tabs that filter them by status. The server is picked
 * from the item's `webIndex` before loading, and the loader then joins the problems with their
 * pictures and recounts the tabs. Filtering happens in the template on the loaded list, so
 * changing a tab sends no request. A chosen problem opens its history, and the bar below offers
 * the signed files and printing.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { tap } from 'rxjs';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServers } from '@app/api/station/document-servers';
import { LogType, type DocumentProblem } from '@app/api/v2/safety/enforcement.model';
import { Navigator } from '@app/core/navigator';
import { loader } from '@app/widgets/loading/loader';
import { StationLoadState } from '@app/widgets/loading/station-load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { problemGroup } from '../station/file-groups';
import { printer } from '../station/printer';
import { DocumentProblemStatePipe } from './document-problem-state.pipe';
import { capturesIn, picturedProblems, type IssuedDocument } from './problem-pictures';
import { ProblemRows } from './problem-rows.component';
import { counted, LIST_TABS } from './problem-tabs';

/** The problems of a document for whoever only reads: each leads to its history. */
@Component({
  selector: 'document-problem-list',
  imports: [
    DocumentProblemStatePipe,
    IonButton,
    IonContent,
    IonFooter,
    PageHeader,
    ProblemRows,
    StateTabs,
    StationLoadState,
  ],
  template: `
    <page-header [title]="item.code || '文书问题'" />
    <state-tabs [tabs]="statuses" [value]="status" (selected)="status = $event.value" />
    <ion-content>
      @let problems = data.value | documentProblemState: status;
      <problem-rows [problems]="problems" (chosen)="goLog($event)" />
      <station-load-state [server]="server" [of]="data" [isEmpty]="!problems.length" />
    </ion-content>
    <ion-footer class="bottom-bar">
      <ion-button fill="outline" (click)="goSing()">签字盖章文件</ion-button>
      <ion-button (click)="print()">打印文书</ion-button>
    </ion-footer>
  `,
})
export default class DocumentProblemListPage implements OnInit {
  /**
   * Must be set by whoever opens the page before `ngOnInit`, which reads `webIndex` from it.
   */
  item!: IssuedDocument & { webIndex: number; code?: string };

  /**
   * Counted over an empty list at first, so that the tabs are there before the problems arrive.
   */
  statuses = counted(LIST_TABS, []);
  /**
   * 0 is the state for which the pipe lets all problems through.
   */
  status = 0;

  protected server!: DocumentServer;
  private readonly nav = inject(Navigator);
  private readonly servers = inject(DocumentServers);
  private readonly printPaper = printer();

  /**
   * The function runs on `load`, not when the field is created, so it may read `server` and
   * `item`, which are not yet set at that point.
   */
  readonly data = loader(() => {
    const { server, item } = this;
    // Asks for captures in the document's own engineering, not in the whole project, and prefers a
    // capture to a photo where a problem has both. The tabs are counted from the full list and not
    // from the filtered one, so the numbers stay the same whichever tab is open.
    return picturedProblems(server, item, capturesIn(server, item, item.engineeringId), 'capture').pipe(
      tap((problems) => (this.statuses = counted(LIST_TABS, problems))),
    );
  }, []);

  /**
   * The server has to be set first, because the loader reads it as soon as it starts.
   */
  ngOnInit(): void {
    this.server = this.servers.at(this.item.webIndex);
    this.data.load();
  }

  /**
   * The group of the problem's photos is worked out here because the history page gets only the
   * problem and not its document. The type makes that page ask for the log of the problem.
   */
  goLog(problem: DocumentProblem): void {
    const { webIndex } = this.item;
    const groupId = problemGroup(this.item, webIndex, problem);
    this.nav.push(() => import('./document-record.component'), {
      navData: problem,
      webIndex,
      groupId,
      type: LogType.Problem,
    });
  }

  print(): void {
    this.printPaper(this.server, 'document', this.item.id);
  }

  /** Shows the photos of the signed reply. */
  goSing(): void {
    this.nav.push(() => import('@app/media/documents/document-images.page'), { document: this.item });
  }
}
