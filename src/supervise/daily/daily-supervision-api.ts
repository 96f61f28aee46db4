/*
 * Reads and changes daily plans, their contents and the log of each content on one document
 * server. Every path starts from one enterprise that the settings fix, whatever enterprise the
 * user works in. Reads of lists go through `list`, which evens out empty answers, while the two
 * writing methods check the answer for a refusal and fail if there is one.
 */
import { Injectable, inject } from '@angular/core';
import { map, tap, type Observable } from 'rxjs';
import { throwIfRefused } from '@app/api/refusal';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import {
  DAILY_PLAN_TYPE,
  type ContentOperation,
  type DailyPlan,
  type ListedPlan,
  type PlanContent,
  type SupervisionTeam,
} from '@app/api/v2/progress/daily-plan.model';
import type { Page } from '@app/api/v2/system/page.model';
import { settings } from '@app/settings';
import { currentActor } from '../station/actor';

type ContentIds = Pick<PlanContent, 'id' | 'planId'>;

/** The operations of the supervision system that keeps the daily plans. */
@Injectable({ providedIn: 'root' })
export class DailySupervisionApi {
  private readonly servers = inject(DocumentServers);
  private readonly actor = currentActor();
  private readonly enterpriseId = settings.dailySupervisionEnterprise;
  private readonly root = `/api/v2/enterprise/${this.enterpriseId}`;
  private readonly daily = `${this.root}/DailySupervise`;

  /**
   * Looked up at each access and not kept in a field, so a configuration that arrives later takes
   * effect.
   */
  get server(): DocumentServer {
    return this.servers.at(DocumentServerIndex.DailySupervision);
  }

  /** Where its files lie; nothing when it is not configured. */
  get fileUrl(): string {
    return this.server.index < 0 ? '' : this.server.address;
  }

  teams(): Observable<SupervisionTeam[]> {
    return this.list(`${this.root}/teams`);
  }

  /**
   * `Skip` and `Limit` cut out one page; status and type are the same for each query.
   */
  plans(query: { TeamId: string; Key: string; RectifyState: number; Skip: number; Limit: number }) {
    return this.server.get<Page<ListedPlan>>(this.daily, { Status: 2, Type: DAILY_PLAN_TYPE, ...query });
  }

  plan(id: string): Observable<DailyPlan | null> {
    return this.server.get(`${this.daily}/Plan/${id}`);
  }

  /** Fails on an empty answer too. */
  patchPlan(id: string, rectifyState: number): Observable<unknown> {
    // The actor is read at the moment of the call, not when the service is created. The id is sent
    // as a string.
    const { id: userId, name, mobile } = this.actor();
    const creator = { creatorUserId: String(userId), creatorUserName: name, creatorUserMobileNo: mobile };
    // An empty answer such as `null` is turned into `false` for the check alone; `tap` passes the
    // original on. What the check throws becomes the error of the observable.
    return this.server
      .post(`${this.daily}/${id}/PatchPlan`, { id, rectifyState, ...creator, type: DAILY_PLAN_TYPE })
      .pipe(tap((answer) => throwIfRefused(answer || false)));
  }

  /**
   * The content's id goes into the query here, whereas `log` has it in the path.
   */
  operations({ id, planId }: ContentIds): Observable<ContentOperation[]> {
    return this.list(`${this.daily}/plan/${planId}/content`, { planContentId: id });
  }

  log({ id, planId }: ContentIds): Observable<ContentOperation[]> {
    return this.list(`${this.daily}/plan/${planId}/content/${id}/log`);
  }

  /**
   * The endpoint takes a list, so the single operation is wrapped in an array. The three ids come
   * from here and are left out of the type of `step`.
   */
  operate({ id, planId }: ContentIds, step: Omit<ContentOperation, 'enterpriseId' | 'planId' | 'planContentId'>) {
    const operation = { enterpriseId: this.enterpriseId, planId, planContentId: id, ...step };
    return this.server.post(`${this.daily}/plan/${planId}/content`, [operation]).pipe(tap(throwIfRefused));
  }

  /**
   * Callers can iterate without a check: `null` becomes an empty list.
   */
  private list<Row>(path: string, query?: Record<string, string>): Observable<Row[]> {
    return this.server.get<Row[] | null>(path, query).pipe(map((rows) => rows ?? []));
  }
}
