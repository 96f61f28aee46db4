import { map, type Observable } from 'rxjs';
import type { AppContext } from '../core/velmor';
import { settings } from '../settings';
import type { Api } from './api';
import type {
  Recorder,
  RecorderDay,
  RecorderEngineering,
  RecorderProject,
  RecorderProjectQuery,
  Recording,
  TrackPoint,
} from './v2/files/recorder.model';

/** A period of days or of moments, as the platform reads them. */
export interface Period {
  startDate: string;
  endDate: string;
}

/** The outside platform that keeps what the people on site record with their video recorders. */
export class VideoPlatform {
  constructor(
    private readonly api: Api,
    private readonly velmor: AppContext,
  ) {}

  /** The projects of the current enterprise's district. */
  projects(query: RecorderProjectQuery): Observable<{ records: RecorderProject[]; total: number }> {
    const { enterpriseId } = this.velmor;
    return this.ask('video/safety/proCount', { ...query, xzqy: settings.videoDistricts[enterpriseId] ?? enterpriseId });
  }

  engineerings(projectId: string): Observable<RecorderEngineering[]> {
    return this.ask('video/safety/cameras', { projectId });
  }

  /** The people of an engineering who carry a recorder. */
  recorders(gcid: string, mobile: string | undefined): Observable<Recorder[]> {
    return this.ask('video/safety/eng', { gcid, mobile });
  }

  /** The days of a month (1 to 12) on which a recorder was online. */
  onlineDays({ camerasId }: Recorder, year: number, month: number): Observable<unknown> {
    return this.ask('video/safety/monthOnline', { camerasId, year, month });
  }

  exceptions({ camerasId }: Recorder, { startDate, endDate }: Period): Observable<RecorderDay[]> {
    return this.ask('video/safety/monthException', {
      deviceIndexCode: camerasId,
      startTime: startDate,
      endTime: endDate,
    });
  }

  recordings(recorder: Recorder, { startDate, endDate }: Period): Observable<Recording[]> {
    return this.ask('video/safety/playBakUrl', {
      camerasId: recorder.camersId ?? recorder.camerasId,
      fileType: 'MP4',
      takePeriodBeginTime: startDate,
      takePeriodEndTime: endDate,
      provider: recorder.provider,
      recorderCode: recorder.recorderCode,
    });
  }

  /** Where the recorder was while it recorded. */
  track(
    recording: Recording,
    provider: Recorder['provider'],
    { startDate, endDate }: Period,
  ): Observable<TrackPoint[]> {
    return this.ask<{ gpsList?: TrackPoint[] }>('hkgps/list', {
      deviceIndexCode: recording.camerasId,
      startTime: startDate,
      endTime: endDate,
      provider,
      recorderCode: recording.recorderCode,
    }).pipe(map(({ gpsList }) => gpsList ?? []));
  }

  private ask<Data>(path: string, body: object): Observable<Data> {
    const { enterpriseId } = this.velmor;
    const key = enterpriseId === settings.city ? 'BEX-Sg-CheckRecordingInstrument' : 'BEX-qg-CheckRecordingInstrument';
    return this.api.sourceExtension.postJsonAsync(enterpriseId, key, `/api/v1/${path}`, body).pipe(
      map((answer) => {
        if (answer?.data === undefined || answer.data === null) throw new Error('视频平台没有返回数据');
        return answer.data as Data;
      }),
    );
  }
}
