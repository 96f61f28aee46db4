import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { catchError, concatMap, firstValueFrom, forkJoin, map, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { isUnanswered } from '@app/api/refusal';
import { projectOf } from '@app/api/region-ids';
import { PartnerType, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import {
  MemberType,
  type EvaluationMember,
  type EvaluationTaskRecord,
} from '@app/api/v2/safety/safety-evaluation.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { DateField } from '@app/widgets/dates/date-field.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';
import type { ChosenStage } from '@app/widgets/project/project-tree.page';
import { sender, type Step } from '@app/widgets/sender';
import { LocalSafetyEvaluationPackages } from '../local-safety-evaluation-packages';
import { withChosen, withLeader, withoutMember } from './check-group';
import {
  bodyFor,
  candidateUnits,
  missingChoice,
  party,
  setupOf,
  taskOf,
  type EvaluationSetupRecord,
  type SuperviseBody,
  type UnitRole,
} from './evaluation-setup';
import { LocalSafetyEvaluationInfo } from './local-safety-evaluation-info';

/** Those of the persons are also their posts' titles. */
const TITLES = { jsdw: '建设单位', sgdw: '施工单位', jldw: '监理单位', xmjl: '项目经理', xmzj: '项目总监' };

/** By these a task is known that the server has taken without an answer. */
const SHOWN = [
  'engineeringId',
  'evaluationQuarter',
  'buildUnitName',
  'mainUnitName',
  'projectManagerName',
  'superUnitName',
  'supervisorName',
  'userId',
] as const;

/** Creates an evaluation task, or changes one. */
@Component({
  selector: 'safety-evaluation-plan',
  imports: [ChoiceField, DateField, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  templateUrl: './safety-evaluation-plan.page.html',
  styles: `
    .member {
      gap: 4px;
      padding: 2px 4px 2px var(--gap);
    }
  `,
})
export default class SafetyEvaluationPlanPage implements OnInit {
  /** The task to change. */
  item?: EvaluationTaskRecord;

  setup: EvaluationSetupRecord = { engineeringType: '', members: [] };
  month?: string = dayjs().format('YYYY-MM');

  protected readonly changes = new UnsavedChanges();

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();
  private readonly packages = new LocalSafetyEvaluationPackages(this.api, Velmor.enterpriseId);
  private readonly info = new LocalSafetyEvaluationInfo(Velmor.enterpriseId);
  /** The supervising bodies (监督机构). */
  private readonly jdjg: SuperviseBody[] = Velmor.config.get('safetyEvaluation:superviseBodies') ?? [];
  private readonly profile = inject(AuthService).current();
  private readonly user = {
    accountNumber: String(this.profile?.id),
    name: this.profile?.displayName || this.profile?.name || '',
  };

  /** The engineering's units. The first of each role is proposed where none is chosen. */
  readonly units = loader(() =>
    this.partners().pipe(
      map((answers) => candidateUnits(...answers)),
      tap((units) => {
        for (const role of ['jsdw', 'sgdw', 'jldw'] as const) this.setup[role] ??= units[role][0];
      }),
    ),
  );

  ngOnInit(): void {
    if (this.item) {
      this.month = this.item.evaluationQuarter;
      return this.begin(setupOf(this.item));
    }
    const { accountNumber: userId, name: userName } = this.user;
    this.setup.jg = this.jdjg.find(({ identitys }) => identitys && identitys === Velmor.identity);
    if (this.profile) this.setup.members = [{ id: null, userId, userName, type: MemberType.Leader }];
    this.watch();
    this.info.last().subscribe({ next: (last) => last && this.begin(last), error: Velmor.error() });
  }

  selProject(): void {
    openPicker(this.nav, 'ProjectTreeSelectPage', {}).subscribe(({ id, name, parent }: ChosenStage) => {
      const extend = parent?.extend;
      this.take({
        ...this.setup,
        region: { id, name, parent: parent && { id: parent.id, name: parent.name, extend } },
        engineeringType: extend?.extends || '',
        jg: bodyFor(this.jdjg, extend),
        jsdw: undefined,
        sgdw: undefined,
        jldw: undefined,
      });
    });
  }

  /** Chooses the supervision body. */
  selType(): void {
    this.pick('监督机构', this.jdjg, this.setup.jg).subscribe((body) => (this.setup.jg = body));
  }

  selUnit(role: UnitRole): void {
    if (!this.setup.region) return toast('请选择工程');
    this.pick(TITLES[role], this.units.value?.[role] ?? [], this.setup[role]).subscribe(
      (unit) => (this.setup[role] = unit),
    );
  }

  selPerson(role: 'xmjl' | 'xmzj', unitRole: UnitRole): void {
    const { region, [unitRole]: unit } = this.setup;
    if (!region) return toast('请选择工程');
    // A stored task knows its units only by name.
    const partnerId = unit?.sourceId ?? this.units.value?.[unitRole].find(({ id }) => id === unit?.id)?.sourceId;
    if (!partnerId) return toast(`请选择${TITLES[unitRole]}`);
    this.api.regions
      .members(Velmor.enterpriseId, region.id, partnerId)
      .pipe(
        this.dialogs.loading(),
        map((members) => members.filter(({ jobNumber }) => jobNumber === TITLES[role]).map(({ name }) => party(name))),
        concatMap((persons) => this.pick(TITLES[role], persons, this.setup[role])),
      )
      .subscribe({ next: (person) => (this.setup[role] = person), error: notLoaded() });
  }

  /** Chooses the check group. */
  selSupply(): void {
    if (!this.setup.region) return toast('请选择工程名称');
    const selectIds = this.setup.members.map(({ userId }) => userId).join();
    this.partners()
      .pipe(
        this.dialogs.loading(),
        map((answers) => this.people(answers.flat())),
        concatMap((data) =>
          openPicker(this.nav, 'SimpleSelectPage', { title: '检查组成员', data, muti: true, selectIds }),
        ),
      )
      .subscribe({
        next: (chosen) => (this.setup.members = withChosen(this.setup.members, chosen)),
        error: notLoaded(),
      });
  }

  isLeader({ type }: EvaluationMember): boolean {
    return type === MemberType.Leader;
  }

  /** Makes a member the leader (组长). */
  setZz(member: EvaluationMember): void {
    this.setup.members = withLeader(this.setup.members, member);
  }

  /** Removes a member. */
  move(member: EvaluationMember): void {
    this.setup.members = withoutMember(this.setup.members, member);
  }

  ok(): void {
    const missing = missingChoice(this.setup, this.month);
    if (missing) return toast(missing);
    const { item } = this;
    const task = { ...item, ...taskOf(this.setup, this.month!, Velmor.enterpriseId) };
    this.sending
      .run((step) => (item ? this.change(item, task, step) : this.create(task, step)), {
        done: item ? '修改任务成功！' : '创建任务成功！',
      })
      .subscribe(() => this.nav.close());
  }

  private async create(task: EvaluationTaskRecord, step: Step): Promise<void> {
    await this.post(task, step);
    this.info.keep(this.setup);
  }

  /** A package holds one engineering's places and drawings, and so do the problems recorded in it. */
  private async change(before: EvaluationTaskRecord, task: EvaluationTaskRecord, step: Step): Promise<void> {
    const { packages } = this;
    const { id } = packages.packageOf(before);
    const isMoved = task.engineeringId !== before.engineeringId;
    if (isMoved && (await firstValueFrom(packages.getItem(id).hasOfflineAndStash())))
      throw new Error('本任务已有未上传的评价记录，不能更换工程');
    const stored = await this.post(task, step);
    await firstValueFrom(isMoved ? packages.clearItem(id) : packages.update({ ...task, ...stored }));
  }

  private post(task: EvaluationTaskRecord, step: Step): Promise<EvaluationTaskRecord> {
    const find = () =>
      this.packages
        .queryEntries()
        .pipe(map((tasks) => tasks.find((one) => SHOWN.every((key) => one[key] === task[key]))));
    return step(JSON.stringify(task), () => this.send(task), find);
  }

  private async send(task: EvaluationTaskRecord): Promise<EvaluationTaskRecord> {
    const { engineeringId, evaluationQuarter } = task;
    try {
      return await firstValueFrom(this.api.safe.postSafetyEvaluation(Velmor.enterpriseId, task, { appends: true }));
    } catch (failure: any) {
      if (isUnanswered(failure)) throw failure;
      const counted = this.api.safe.getEngineeringSafetyCount(Velmor.enterpriseId, engineeringId, evaluationQuarter);
      const count = await firstValueFrom(counted.pipe(catchError(() => of(0))));
      const isCounted = this.item?.engineeringId === engineeringId && this.item.evaluationQuarter === evaluationQuarter;
      throw count > Number(isCounted) ? new Error('标准化评价一个月用户只能评价一次') : failure;
    }
  }

  private begin(setup: EvaluationSetupRecord): void {
    this.take(setup);
    this.watch();
  }

  /** What is filled in by now costs nothing. */
  private watch(): void {
    this.changes.watch(() => [this.month, this.setup]);
  }

  private take(setup: EvaluationSetupRecord): void {
    this.setup = setup;
    this.units.load();
  }

  /** The engineering's contractors and supervisors, and its project's builders. */
  private partners() {
    const { id } = this.setup.region!;
    const ask = (regionId: string, types: number) =>
      this.api.regions.partners(Velmor.user!.enterprise.id, regionId, '', types, 'members;teams');
    return forkJoin([
      ask(id, PartnerType.Construction | PartnerType.Supervision),
      ask(projectOf(id), PartnerType.Developer),
    ]);
  }

  private people(units: PartnerUnit[]): SelectableItem[] {
    const { user } = this;
    const all = units.flatMap(({ members }) => members ?? []);
    const once = all.filter(({ id }, index) => all.findIndex((other) => other.id === id) === index);
    const hasUser = once.some(({ accountNumber }) => String(accountNumber) === user.accountNumber);
    return hasUser ? once : [{ ...user, id: user.accountNumber }, ...once];
  }

  private pick<Item extends SelectableItem>(title: string, items: Item[], chosen?: Item): Observable<Item | undefined> {
    const data = items.map((item) => ({ ...item }));
    return openPicker(this.nav, 'SimpleSelectPage', { title, data, selectIds: chosen?.id }).pipe(
      map(([picked]) => items.find(({ id }) => id === picked?.id)),
    );
  }
}
