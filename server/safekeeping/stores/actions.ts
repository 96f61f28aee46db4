/*
 * Builds a store around two classes of its own: a package list with two fixed tasks, and the
 * module that each task opens. A record goes through the module's one table to the server's
 * rectify call, and its authors are read back from the sample site's rectifications. The caller's
 * `appends` is handed on to that table, so one body of code serves each mode.
 */
import { firstValueFrom, of } from 'rxjs';
import { DocumentServers } from '../../../src/api/station/document-servers';
import { RectifyAction, type RectifySubmission } from '../../../src/api/v2/checks/problem.model';
import { LocalBizModule } from '../../../src/core/local/modules/local-biz-module';
import { LocalTaskPackages } from '../../../src/core/local/packages/local-task-packages';
import type { Recording } from '../../../src/core/local/transfer/recorded-rows';
import { Velmor } from '../../../src/core/velmor';
import { rectifications } from '../../site/quality/batches';
import type { Store } from '../store.model';

/**
 * A business that uses every hook of the base classes: a list of tasks, rows that the server appends, photo groups
 * without the record's id, and files that go to a document server.
 */
export function actions(appends: Recording<unknown>['appends']): Store {
  class Actions extends LocalBizModule {
    readonly actions = this.recorded<RectifySubmission>(
      `${this.model}_${this.regionId}`,
      (rows) => this.api.batchs.rectifyRecordsPost(this.enterpriseId, rows),
      { appends, groups: ({ records }) => records.map(({ groupId }) => groupId) },
    );

    protected override filesServer() {
      return new DocumentServers(this.api, Velmor).at(0);
    }
  }

  class Tasks extends LocalTaskPackages<Actions, string> {
    protected queryEntries = () => of(['first', 'second']);
    protected nameOf = (taskId: string) => ({ regionId: 'STUVK010010000100001', taskId, name: taskId });
    /**
     * Both tasks lie in the same region, so the last argument tells their modules apart:
     * `actions-first` and `actions-second`.
     */
    protected open = (regionId: string, taskId?: string) =>
      new Actions(this.api, this.enterpriseId, regionId, `actions-${taskId}`);
  }

  return {
    packages: (api, site) => new Tasks(api, site, 'actions'),
    async record({ actions, regionId }: Actions) {
      const [id, group] = [Velmor.uuid(), Velmor.uuid()];
      const records = [{ action: RectifyAction.Submit, groupId: group, remark: '', values: '' }];
      await firstValueFrom(actions.addOrUpdate({ id, batchType: 256, regionId, records }));
      return { id, table: actions, group };
    },
    // Each inner record yields one author, so two of them under one row id give two entries, and
    // an unknown id gives an empty list.
    authors: (site, id) => (site.get(rectifications).find(id)?.records ?? []).map(({ creatorUserId }) => creatorUserId),
    appends: true,
  };
}
