import type { Api } from '@app/api/api';
import type { MorningMeetingRecord } from '@app/api/v2/safety/safety-patrol.model';
import { LocalBizModule } from '@app/core/local/modules/local-biz-module';
import type { Task } from '@app/core/local/task-queue';

export const MORNING_CONFERENCE = 'morningconference';

/** The group of a record's photos and clips. */
export const meetingGroup = ({ regionId, id }: MorningMeetingRecord) => `${MORNING_CONFERENCE}-${regionId}${id}`;

/** The talks before a shift that were recorded in a region. Its package brings nothing: it only collects them. */
export class LocalMorningConference extends LocalBizModule {
  readonly localRecord_up = this.recorded<MorningMeetingRecord>(`morningconf-uploadinfor-${this.regionId}`, (rows) =>
    this.api.safe.meetingPost(this.enterpriseId, rows),
  );

  constructor(api: Api, enterpriseId: string, regionId: string) {
    super(api, enterpriseId, regionId, MORNING_CONFERENCE);
  }

  override getDownloadTasks(): Task[] {
    return [];
  }
}
