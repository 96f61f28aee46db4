/*
 * Lists the instructions with their states and, for users whose unit has the right type, offers
 * writing, editing, completing and deleting. Two loaders feed the page: one for that right and one
 * for the list. The list loader also fetches the people who can be chosen as recipients and keeps
 * them for the edit page. Both are reloaded whenever the page is entered, which brings in what was
 * changed on the edit page.
 */
import { DatePipe } from '@angular/common';
import { Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, forkJoin, map } from 'rxjs';
import { Api } from '@app/api/api';
import { InstructionState, type ImportantInstruction } from '@app/api/v2/messages/instruction.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { settings } from '@app/settings';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import type { MemberGroup } from '@app/widgets/people/project-unit-type.model';
import { sender } from '@app/widgets/sender';
import { loadPushTargets } from './push-targets';
import { queryInstructions } from './query-instructions';

const { Waiting, Running, Done } = InstructionState;

/** The important instructions. The general contractor's people write, complete and delete them. */
@Component({
  selector: 'important-instruct-list',
  imports: [DatePipe, IonButton, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="公告通知">
      @if (addtype.value && list.hasAnswer) {
        <ion-button (click)="goItem()">新增</ion-button>
      }
    </page-header>
    <ion-content>
      @for (item of list.value; track item.id) {
        <div class="card">
          <div class="row">
            <span class="text">
              {{ item.title }}
              <small>{{ item.startTime | date: 'yyyy.MM.dd' }} - {{ item.endTime | date: 'yyyy.MM.dd' }}</small>
            </span>
            @if (states[item.state]; as state) {
              <span class="tag" [class]="state.color">{{ state.name }}</span>
            }
          </div>
          @if (addtype.value) {
            <div class="actions">
              <ion-button fill="clear" (click)="goItem(item)">编辑</ion-button>
              @if (+item.state === running) {
                <ion-button fill="clear" (click)="goComplate(item)">完成</ion-button>
              }
              <ion-button fill="clear" color="danger" (click)="delete(item)">删除</ion-button>
            </div>
          }
        </div>
      }
      <load-state [of]="list" empty="暂无数据" icon="qv-zghf" />
    </ion-content>
  `,
  styles: `
    .actions {
      display: flex;
      border-top: 1px solid var(--line);
    }
    .actions ion-button {
      flex: 1;
      margin: 0;
    }
  `,
})
export default class ImportantInstructListPage {
  /**
   * Templates see only members of the class, so the constant is repeated here. There the state is
   * turned into a number before comparing, as it may be text.
   */
  readonly running = Running;
  /**
   * A state without an entry yields undefined, and the row is then shown without a tag.
   */
  readonly states: Record<string, { name: string; color: string } | undefined> = {
    [Waiting]: { name: '未开始', color: 'closed' },
    [Running]: { name: '进行中', color: 'review' },
    [Done]: { name: '完成', color: 'pass' },
  };

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  private readonly enterpriseId = settings.commandCentre;
  /**
   * Filled as a side effect of loading the list. The button for a new instruction therefore waits
   * until the list has an answer.
   */
  private memberData: Record<number, MemberGroup> = {};

  /** Whether the user's unit is the general contractor. */
  readonly addtype = loader(() => this.api.safe.getMemberPartnerType(Velmor.enterpriseId), false);
  readonly list = loader(
    () =>
      forkJoin([loadPushTargets(this.api), queryInstructions(this.api, this.enterpriseId)]).pipe(
        map(([memberData, instructions]) => {
          // forkJoin emits once both requests have completed, so the people are stored before the
          // list gets its value and its rows offer editing. If either request fails, neither
          // result is taken over.
          this.memberData = memberData;
          // A successful list shows that the server can be reached again, so a failed check of the
          // user's right gets another try along with it.
          if (this.addtype.isFailed) this.addtype.retry();
          return instructions;
        }),
      ),
    [],
  );

  /**
   * Ionic calls this on each entry, also on coming back from a page above, whereas the constructor
   * runs only once.
   */
  ionViewWillEnter(): void {
    this.list.reload();
    this.addtype.reload();
  }

  /**
   * Without an item the edit page starts a new instruction; with one it edits a copy. The people
   * loaded with the list are passed along, so they need not be fetched again.
   */
  goItem(item?: ImportantInstruction): void {
    const { memberData, enterpriseId } = this;
    this.nav.push(() => import('./important-instruct-edit.page'), { memberData, enterpriseId, item });
  }

  goComplate(item: ImportantInstruction): void {
    // The whole instruction is sent with only its state replaced. The spread leaves the listed
    // object unchanged until the request has succeeded.
    this.sending
      .run(() => this.api.safe.putImportantInstruction(this.enterpriseId, item.id!, { ...item, state: Done }))
      .subscribe(() => {
        // Changes the row at once, so the tag switches and the button for completing goes without
        // waiting for the reload.
        item.state = Done;
        this.list.reload();
      });
  }

  delete({ id }: ImportantInstruction): void {
    const send = () => this.api.safe.deleteImportantInstruction(this.enterpriseId, id!);
    this.dialogs
      .confirm('确定删除该信息？', { isDestructive: true })
      .pipe(concatMap(() => this.sending.run(send, { failed: '删除失败' })))
      .subscribe(() => (this.list.value = this.list.value.filter((other) => other.id !== id)));
  }
}
