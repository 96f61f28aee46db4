import { Injectable, inject } from '@angular/core';
import { catchError, concat, concatMap, EMPTY, map, of, tap, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import type { CheckTask, CheckTaskProblem, CheckTaskProblemLog } from '@app/api/v2/safety/check-task.model';
import type { Page } from '@app/api/v2/system/page.model';
import { listOf } from '@app/core/local/transfer/download-table';
import { Velmor } from '@app/core/velmor';
import { albumGroup, answerOf } from './check-task-rules';

const TASKS = '/api/v2/enterprise/SOWLE/safe/CheckTask';
const ALL_TYPES = 15;
/** What tells whose answer a problem has. A new reply has a group of its own. */
const SIGNS = ['id', 'state', 'isQualified', 'groupId', 'operatePhoneNumber'] as const;

export interface TaskQuery {
  skip: number;
  limit: number;
  /** `CheckTaskState` */
  state: number;
  engineeringName: string;
  /** The engineerings that are bound to the user. */
  engSourceId: string | string[];
}

/** The external safety-inspection service, behind the relay. */
@Injectable({ providedIn: 'root' })
export class CheckTaskApi {
  readonly webIndex = DocumentServerIndex.CheckTasks;

  private readonly servers = inject(DocumentServers);

  /** Where its photos lie. */
  get fileUrl(): string {
    return this.servers.checkTaskFiles;
  }

  tasks(query: TaskQuery): Observable<Page<CheckTask>> {
    return this.server.query(`${TASKS}/QueryByEngineeringSourceId`, { ...query, taskType: ALL_TYPES });
  }

  /** Yields them at once, and again with their thumbnails if those can be had. */
  problems(task: CheckTask): Observable<CheckTaskProblem[]> {
    const pictured = (problems: CheckTaskProblem[]) =>
      this.server.files(albumGroup(task), true).pipe(
        map((files) =>
          problems.map((problem) => {
            const photo = files.find(({ group }) => group.endsWith(albumGroup(task, problem)));
            return { ...problem, url: photo && this.fileUrl + photo.url };
          }),
        ),
        tap({ error: Velmor.error() }),
        catchError(() => EMPTY),
      );
    return this.plainProblems(task).pipe(concatMap((problems) => concat(of(problems), pictured(problems))));
  }

  /** The service takes the whole problem, which would erase what somebody else has answered since it was `opened`. */
  modify(task: CheckTask, problem: CheckTaskProblem, opened: CheckTaskProblem): Observable<unknown> {
    return this.plainProblems(task).pipe(
      concatMap((problems) => {
        const latest = problems.find(({ id }) => id === problem.id);
        if (latest && answerOf(latest) !== answerOf(opened))
          throw new Error('该问题已有新的回复或确认，请返回后重新打开');
        return this.server.post(`${TASKS}/${task.id}/problem/${problem.id}/modify`, problem);
      }),
      tap(throwIfRefused),
    );
  }

  /** Whether the problem is as this reply or review has left it: asked when its answer was lost. */
  hasTaken(task: CheckTask, sent: CheckTaskProblem): Observable<boolean> {
    const isSame = (problem: CheckTaskProblem) =>
      SIGNS.every((name) => (problem[name] ?? null) === (sent[name] ?? null));
    return this.plainProblems(task).pipe(map((problems) => problems.some(isSame)));
  }

  log({ taskId, id }: CheckTaskProblem): Observable<CheckTaskProblemLog[]> {
    return listOf(this.server.get<CheckTaskProblemLog[]>(`${TASKS}/${taskId}/problem/${id}/CheckTaskProblemLog`));
  }

  private plainProblems({ id }: CheckTask): Observable<CheckTaskProblem[]> {
    return listOf(this.server.get<CheckTaskProblem[]>(`${TASKS}/${id}/problem`));
  }

  get server(): DocumentServer {
    return this.servers.at(this.webIndex);
  }
}
