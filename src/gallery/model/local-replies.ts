import { concatMap, forkJoin, type Observable } from 'rxjs';
import type { Api } from '@app/api/api';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import { LocalPackages } from '@app/core/local/packages/local-packages';
import type { Task } from '@app/core/local/task-queue';

const MODEL = 'model_replies';

/** The reply to a message: all that its form says. */
export interface Reply {
  /** The message's. */
  id: string;
  taskId: string;
  person?: { key: number; value: string };
  day?: string;
  device: string;
  remark: string;
}

/** The group of its photos. */
export const replyGroup = ({ id }: Reply) => `${MODEL}-${id}-photos`;

/** A store to copy from: what is recorded on the phone until an upload. Its package brings nothing. */
export class LocalReplies extends LocalBizModule {
  readonly replies = this.recorded<Reply>(`${this.model}_${this.regionId}`, (rows) => this.send(rows), {
    groups: (row) => [replyGroup(row)],
  });

  override getDownloadTasks(): Task[] {
    return [];
  }

  private send(rows: Reply[]): Observable<unknown> {
    const contentOf = ({ person, day, device, remark }: Reply) =>
      [person?.value, day, device, remark].filter(Boolean).join('，');
    const answers = rows.map((row) =>
      this.api.push.patchMessageExtendsById(row.taskId, { processContent: contentOf(row) }),
    );
    return forkJoin(answers).pipe(concatMap(() => this.api.push.checkMessage_1(rows.map(({ id }) => id))));
  }
}

export class LocalReplyPackages extends LocalPackages<LocalReplies> {
  constructor(api: Api, enterpriseId: string) {
    super(api, enterpriseId, MODEL);
  }

  getItem(regionId: string): LocalReplies {
    return new LocalReplies(this.api, this.enterpriseId, regionId, this.model);
  }
}
