import type { ConfigType } from 'dayjs';
import { concatMap, firstValueFrom, forkJoin, map, of, tap, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { enterpriseOf, projectOf, stageOf } from '@app/api/region-ids';
import { isOnServer } from '@app/api/stored-file';
import { BatchType } from '@app/api/v2/checks/batch.model';
import {
  ProblemStatus,
  RectifyAction,
  type LocalActionRecord,
  type ProblemResult,
  type ResultAssignment,
} from '@app/api/v2/checks/problem.model';
import { Drawing } from '@app/api/v2/files/drawing.model';
import type { FileRecord } from '@app/api/v2/files/file.model';
import type { EnterpriseMember } from '@app/api/v2/organisation/enterprise.model';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import { isSent } from '../local/local-files';
import { LocalTable } from '../local/local-table';
import { LocalCoreBatch } from '../local/models/checks/local-core-batch';
import { LocalLibraries } from '../local/models/checks/local-libraries';
import { fetchDrawings } from '../local/models/drawings/fetch-drawings';
import { LocalGeo } from '../local/models/drawings/local-geo';
import { LocalPartnerUsers } from '../local/models/regions/local-partner-users';
import { LocalBizModule, together, type AwaitsFile, type Holdings } from '../local/modules/local-biz-module';
import type { Task } from '../local/task-queue';
import { arrivedOf } from '../local/transfer/appended-rows';
import { isRefusal, wordsOf } from '../local/transfer/upload-outcome';
import { Receipts } from '../local/transfer/receipts';
import { askAbout } from '../local/transfer/shared-rows';
import { fetchPhotos } from './fetch-photos';
import { LocalBatchResult } from './local-batch-result';
import { LocalProblemRectifyRecords } from './local-problem-rectify-records';
import { itemName } from './problem-names';
import { noteBegunAnswers, photoGroups, recordGroup, replyGroup } from './problem-photos';
import { awaitsVerifier, isVerdict, problemState } from './problem-state';

/** The persons of an enterprise who can be named in a record. */
const MEMBER_TYPE = 6;

/** The share of the photos and drawings in the progress of a download. */
const BELONGINGS = 100;

/** What waits for its upload, with what its problem is called. */
type Asked = Pick<LocalActionRecord, 'id' | 'regionId' | 'problemName' | 'knownUnit'>;

/** An empty answer doesn't say that a problem is gone. */
const NOT_TOLD = { code: 400, msg: '服务器未答复该问题的状态' };

/**
 * The open problems of one stage with their photos, and what was done about them on the phone. Its tables are keyed by
 * the stage alone: it is the same store whether it is opened with the site or with the user's enterprise.
 */
export class LocalProblemOffline extends LocalBizModule {
  /** The businesses of the problem list that was opened last. */
  static get batchType(): number | null | undefined {
    return LocalBatchResult.batchType;
  }

  static set batchType(types: number | null | undefined) {
    LocalBatchResult.batchType = types;
  }

  /** What the package brings. */
  readonly remoteResults = new LocalBatchResult(this.api, this.enterpriseId, this.regionId);
  readonly constructionUser = this.partnerUsers(stageOf(this.regionId), PartnerType.Construction);
  readonly superUser = this.partnerUsers(this.regionId, PartnerType.Supervision);
  readonly memberUer = this.table<EnterpriseMember>({
    table: `memberuser_${this.regionId}-`,
    request: (options) => this.api.enterprises.members(this.enterpriseId, MEMBER_TYPE, null, 1, true, null, options),
  });
  /** The outlines of the stage's regions on the earth, and the areas of the project's site map. */
  readonly reigonArealLocal = this.shapes(Drawing.World, `epc-world-${this.regionId}`);
  readonly mapAreaLocal = this.shapes(
    Drawing.Sites,
    `epc-project-${enterpriseOf(this.regionId)}-${projectOf(this.regionId)}`,
  );
  /** Of the daily safety check, whose problems the verifier measures again. */
  readonly libraries = new LocalLibraries(this.api, this.enterpriseId, BatchType.DailySafetyCheck);
  /** Filled by the stage's acceptance package; `RoleTypeService` reads it. */
  readonly coreBatch = new LocalCoreBatch(this.api, this.enterpriseId, BatchType.ProcedureAcceptance, this.regionId);

  /** What is recorded on the phone. */
  readonly localRecord = new LocalProblemRectifyRecords(this.api, this.enterpriseId, this.regionId);
  /** Who is to answer for a problem from now on. */
  readonly localResutUser = this.localRecord.assignments;
  /** The building that was chosen last. */
  readonly lastRegion = new LocalTable<{ id: string; name: string }>(`problem-last-region-${this.regionId}`);

  /** The photos that came with the package outlive an upload. */
  override filesClearFilter = (file: FileRecord) => !isOnServer(file);

  constructor(api: Api, enterpriseId: string, stageId: string) {
    super(api, enterpriseId, stageId, 'problemoff');
    this.recordedJointly(this.localResutUser, () => []);
    this.recordedJointly(this.localRecord, ({ records }) => records.map(recordGroup));
  }

  /** The problems of a building, of the stage itself or of all of it, each once, as they were downloaded. */
  problems(partId?: string): Observable<ProblemResult[]> {
    const parts = (partId ? of([partId]) : this.partIds()).pipe(
      concatMap((ids) =>
        ids.length ? forkJoin(ids.map((id) => this.remoteResults.findAll(null, false, id))) : of([]),
      ),
    );
    return forkJoin([parts, this.files.local.findAll((file) => !isSent(file))]).pipe(
      map(([parts, unsent]) => {
        const known = new Set<string>();
        const problems = parts.flat().filter(({ id }) => !known.has(id) && known.add(id));
        noteBegunAnswers(problems, unsent);
        return problems;
      }),
    );
  }

  /** The same, each with the state under which it is shown now. */
  shownProblems(partId?: string): Observable<ProblemResult[]> {
    return forkJoin([this.problems(partId), this.localRecord.findAll()]).pipe(
      map(([problems, pending]) => {
        const now = new Date();
        for (const problem of problems) this.resetStatus(problem, pending, now);
        return problems;
      }),
    );
  }

  /** Problems of one region as they stand now, in their order. Those that an upload has closed are gone. */
  renewed(problems: ProblemResult[]): Observable<ProblemResult[]> {
    if (!problems.length) return of([]);
    return this.shownProblems(this.partOf(problems[0])).pipe(
      map((all) => new Map(all.map((problem) => [problem.id, problem]))),
      map((byId) => problems.flatMap(({ id }) => byId.get(id) ?? [])),
    );
  }

  /** Sets the state under which a problem is shown, and the action on it that waits. */
  resetStatus(problem: ProblemResult, pending: LocalActionRecord[], now?: ConfigType): void {
    const action = pending.find(({ id }) => id === problem.id)?.records[0]?.action;
    problem.compareValue = problemState(problem, action, now);
    problem.pendingAction = action;
  }

  override getDownloadTasks(): Task[] {
    const { constructionUser, superUser, memberUer, reigonArealLocal, mapAreaLocal, remoteResults } = this;
    const tables = [constructionUser, superUser, memberUer, reigonArealLocal, mapAreaLocal, remoteResults];
    // The tasks of the parts have gone to the end of the queue, and this one follows them there.
    const afterParts: Task = {
      observe: of(null),
      callback: (_, queue) => queue.append(this.fetchBelongings()),
      share: BELONGINGS,
    };
    return [...super.getDownloadTasks(), ...tables.map((table) => table.download()), afterParts];
  }

  /**
   * An answer would open a problem again that somebody has closed meanwhile, and says nothing of a return that its author
   * hasn't seen. Each is asked for by its own business: the package may hold another.
   */
  override async beforeUpload(): Promise<void> {
    const open = new Map<string, Promise<ProblemResult[]>>();
    const openBeside = ({ batchType, regionId }: { batchType: number; regionId: string }) => {
      const part = this.partOf({ regionId });
      const key = `${batchType} ${part}`;
      if (!open.has(key)) open.set(key, firstValueFrom(this.remoteResults.queryOpen(batchType, part)));
      return open.get(key)!;
    };
    // The user's other phone takes the same step under the same group.
    const isInDoubt = await firstValueFrom(new Receipts(this.localRecord).noted(true));
    /** With the number of their steps: one more is another matter. Several problems can have one name. */
    const returned = new Map<string, number>();
    const steps = await this.lacking(this.localRecord);
    // A reassignment goes the way of the step that it was made with.
    const stepOf = (row: ResultAssignment) => steps.find(({ id }) => id === row.id);
    const whyOvertaken = async (row: ResultAssignment) => {
      const listed = (await openBeside(row)).find(({ id }) => id === row.id);
      const step = stepOf(row);
      const action = step?.records[0]?.action;
      const isOvertaken = (now: ProblemResult) =>
        (isVerdict(action) && !awaitsVerifier(now)) || wentOn(step, now, action);
      if (listed && !isOvertaken(listed)) return undefined;
      const doubtful = step && isInDoubt(step) ? [step] : [];
      const arrived = await firstValueFrom(arrivedOf(doubtful, (one) => this.localRecord.hasArrived(one)));
      if (arrived.length) return undefined;
      const now = listed ?? (await this.unlisted(step ?? row));
      if (typeof now === 'string') {
        await firstValueFrom(this.remoteResults.delete(row.id, this.partOf(row)));
        return now;
      }
      if (!isOvertaken(now)) return undefined;
      if (now.rectifyRecords) await firstValueFrom(this.remoteResults.addOrUpdate(now, this.partOf(row)));
      if (isVerdict(action)) return `“${itemName(now)}”：该问题已有新的处理结果`;
      const what = action === RectifyAction.Close ? '有新的处理结果' : '退回整改';
      const text = `“${itemName(now)}”：该问题已${what}`;
      returned.set(text, (returned.get(text) ?? 0) + (now.rectifyRecords?.length ?? 0));
      return undefined;
    };
    await this.leaveOut((row) =>
      whyOvertaken(row).catch(async (failure) => {
        // What the server refuses to tell holds up no other record.
        if (!isRefusal(failure)) throw failure;
        this.outcome.leaveOut(row.id, await this.named(stepOf(row) ?? row, wordsOf(failure)));
        return undefined;
      }),
    );
    askAbout([...returned.keys()], (text) => returned.get(text));
  }

  override getUploadTasks(): Task[] {
    const send = this.localRecord.upload(this.outcome, (row, words) => this.named(row, words));
    return [...super.getUploadTasks(), send, this.renewAnswered()];
  }

  /** An answer that the server has stays until the package shows it, or the problem would be answered twice. */
  protected override async removeSent(awaitsFile: AwaitsFile): Promise<void> {
    if (!this.outcome.isOutdated) await super.removeSent(awaitsFile);
  }

  /** The tables that other businesses share stay. */
  override async clear(): Promise<void> {
    await super.clear();
    const parts = (await firstValueFrom(this.partIds())).map((id) => this.remoteResults.removeAll(null, id));
    await firstValueFrom(forkJoin([...parts, this.files.removeAll(), this.lastRegion.removeAll()]));
    this.remoteResults.clear();
  }

  /**
   * The photos for an answer wait for it: sent alone they would leave the phone, and the page that asks for them. If
   * somebody else closes the problem first, no page asks for them any more: they stay until the package goes.
   */
  protected override holdings(): Observable<Holdings> {
    return forkJoin([super.holdings(), this.files.local.findAll((file) => !isSent(file))]).pipe(
      concatMap(([held, files]) => {
        if (!files.length) return of(held);
        return this.problems().pipe(
          map((problems) => {
            const named = new Set([...held.ready, ...problems.flatMap(photoGroups)]);
            const aside = files.map(({ group }) => group).filter((group) => !named.has(group));
            const hasAside = problems.some((problem) => aside.includes(replyGroup(problem)));
            return together([held, { hasReady: false, ready: [], hasAside, aside }]);
          }),
        );
      }),
    );
  }

  /** The photos of an answer stay until the user has chosen what it says. */
  override async whyHeld(): Promise<string | undefined> {
    const [problems, answers] = await firstValueFrom(forkJoin([this.problems(), this.localRecord.findAll()]));
    const begun = problems.find(({ id, answerGroup }) => answerGroup && !answers.some((answer) => answer.id === id));
    return begun && `“${itemName(begun)}”的照片尚未上传，请先选择处理结果`;
  }

  /** The photos of a step that the server has already, such as one whose photos were cut off. */
  protected override goesAlone(): Observable<(file: FileRecord) => boolean> {
    return this.problems().pipe(
      map((problems) => {
        const known = new Set(problems.flatMap(photoGroups));
        return ({ group }) => known.has(group);
      }),
    );
  }

  /** What the problems refer to. The photos of those that have been closed meanwhile go. */
  private fetchBelongings(): Task<ProblemResult[]> {
    const dropPhotos = (problems: ProblemResult[]) => {
      const groups = new Set(problems.flatMap(photoGroups));
      return this.files.removeAll((file) => isOnServer(file) && !groups.has(file.group)).pipe(map(() => problems));
    };
    return {
      observe: this.problems().pipe(concatMap(dropPhotos)),
      callback: (problems, queue) => {
        if (problems.some(({ batchType }) => batchType === BatchType.DailySafetyCheck))
          queue.append(this.libraries.download());
        fetchDrawings(this.drawings.files, problems, queue);
        queue.append(fetchPhotos(this.api, this.files, problems.flatMap(photoGroups)));
      },
    };
  }

  /** Before the sent rows are cleared: a problem would else show its old state, and be answered twice. */
  private renewAnswered(): Task {
    const task: Task<[LocalActionRecord[], ResultAssignment[]]> = {
      isDownload: true,
      observe: forkJoin([this.localRecord.findAll(), this.localResutUser.findAll()]),
      callback: ([actions, assignments], queue) => {
        const sent = [...actions, ...assignments].filter(({ id }) => !this.outcome.isLeftOut(id));
        const parts = new Set(sent.map((row) => this.partOf(row)));
        const groups = actions.flatMap(({ records }) => photoGroups({ rectifyRecords: records }));
        queue.insertInOrder([
          ...[...parts].map((id) => this.remoteResults.download(id)),
          ...fetchPhotos(this.api, this.files, groups),
        ]);
      },
    };
    return task;
  }

  /** Of a problem that the list of open ones lacks: why it is over, or the problem where it is open all the same. */
  private async unlisted(row: Asked): Promise<ProblemResult | string> {
    const told = this.api.batchs.batchResultsGet(this.enterpriseId, row.id).pipe(
      tap((answer) => {
        if (!answer?.id) throw NOT_TOLD;
      }),
    );
    const problem = await firstValueFrom(told).catch((failure) => {
      if ((failure?.status ?? failure?.code) !== 404) throw failure;
      return undefined;
    });
    if (!problem) return this.named(row, '该问题已删除');
    if (problemState(problem) === ProblemStatus.Closed) return `“${itemName(problem)}”：该问题已关闭`;
    // The package may be that of another of the user's units by now.
    const { knownUnit = unitOf(await this.known(row)) } = row;
    return knownUnit === unitOf(problem) ? problem : `“${itemName(problem)}”：该问题已改派其他单位`;
  }

  /** Reasons are read where no problem is in sight; the package may have lost it. */
  private async named(row: Asked, why: string): Promise<string> {
    const known = await this.known(row);
    const name = row.problemName ?? (known && itemName(known));
    return name ? `“${name}”：${why}` : why;
  }

  private known({ id, regionId }: Asked): Promise<ProblemResult | undefined> {
    return firstValueFrom(this.remoteResults.get(id, true, this.partOf({ regionId })));
  }

  private partOf({ regionId }: { regionId: string }): string {
    return regionId.slice(0, this.regionId.length + 5);
  }

  private partIds(): Observable<string[]> {
    return this.regions.findAll().pipe(map((regions) => [...new Set([...regions.map(({ id }) => id), this.regionId])]));
  }

  private partnerUsers(regionId: string, type: number): LocalPartnerUsers {
    return new LocalPartnerUsers(this.api, this.enterpriseId, regionId, type);
  }

  private shapes(drawing: string, group: string): LocalGeo {
    return new LocalGeo(this.api, this.enterpriseId, group, null, drawing);
  }
}

const unitOf = (problem?: ProblemResult): string | undefined => problem && (problem.accountabilityUnitId ?? '');

/**
 * Whether something has happened since the author saw the problem: a return, or an answer that his verdict doesn't mean
 * or his closing would end unseen.
 */
function wentOn(
  { knownSteps = Infinity }: Partial<LocalActionRecord> = {},
  { rectifyRecords }: ProblemResult,
  action?: number,
): boolean {
  const { Reject, Submit, Unable, Close } = RectifyAction;
  const counted: number[] = isVerdict(action) || action === Close ? [Reject, Submit, Unable] : [Reject];
  return !!rectifyRecords?.slice(knownSteps).some(({ status }) => counted.includes(status!));
}
