/*
 * Answers the requests about site cameras and carried video recorders with data made up on the
 * spot from the regions and people tables. The first group of answers lists projects, five cameras
 * for a project and the platform's parameters. The second serves the recorder platform's own
 * paths, where replies are wrapped in a data field. Its day-based replies share one helper that
 * lays out the days of a period, so the calendar, the exceptions and the playbacks agree on which
 * days exist. Nothing is stored here.
 */
import dayjs, { type Dayjs } from 'dayjs';
import type { Call } from '../../call';
import { answers, outsideAnswers } from '../../handlers';
import { people } from '../../site/base/people';
import { projectsOf, regions } from '../../site/base/regions';
import { signedUrl } from '../../site/files';

const day = (date: Dayjs) => date.format('YYYY-MM-DD');

/** The days of a period up to today on which people work. */
function workdays(from: string, to: string): Dayjs[] {
  // Both ends count: from the 4th to the 8th of a month the difference is 4, so 5 days are laid
  // out. A period that ends before it starts gives a count of zero or less and hence an empty
  // list.
  const count = dayjs(to).diff(from, 'day') + 1;
  // day() is 0 on a Sunday, which drops it, while Saturdays stay. The comparison goes by whole
  // days, so today itself is kept.
  return Array.from({ length: count }, (_, index) => dayjs(from).add(index, 'day')).filter(
    (date) => date.day() && !date.isAfter(dayjs(), 'day'),
  );
}

/** The monitoring cameras of the sites. */
export default answers({
  'sourceExtension.queryOnlineVideoProject': ({ enterpriseId = '' }, { site }) =>
    projectsOf(site.get(regions), enterpriseId)
      .slice(0, 6)
      .map(({ name, sourceId }) => ({ projectName: name, engSourceID: sourceId! })),

  'sourceExtension.queryOnlineVideo': ({ EngSourceID }) =>
    ['工地大门', '1#塔吊', '钢筋加工棚', '材料堆场', '办公区'].map((name, index) => ({
      name,
      status: index === 3 ? 'OFFLINE' : 'ONLINE',
      camersId: `${EngSourceID}-${index + 1}`,
      provider: index % 2 ? '1' : 2,
    })),

  'systems._queryParameters': ({ paramterName }, { origin }) =>
    paramterName === 'VideoProvider'
      ? [
          { parameterName: 'video_url', parameterValue: `${origin}/artemis`, remark: '平台1,2' },
          { parameterName: 'video_appKey', parameterValue: '21507834', remark: '平台2' },
        ]
      : [],
});

/** The platform of the video recorders that people carry. */
export const recorderPlatform = outsideAnswers({
  'POST /api/v1/video/safety/proCount + body': ({ body }, { site }) => {
    const { xzqy, pageSize, currPage, projectName = '', projectIdList } = body;
    // An absent projectIdList lets every project through, but an empty one matches none. Its
    // entries are compared with sourceId.
    const projects = projectsOf(site.get(regions), xzqy).filter(
      ({ name, sourceId }) => name.includes(projectName) && (!projectIdList || projectIdList.includes(sourceId)),
    );
    // Pages count from 1: page 2 with 10 to a page takes positions 10 to 19. The total below is
    // taken before this cut.
    const records = projects
      .slice((currPage - 1) * pageSize, currPage * pageSize)
      .map(({ id, name }) => ({ projectId: id, projectName: name }));
    return { data: { records, total: projects.length } };
  },

  'POST /api/v1/video/safety/cameras + body': ({ body }, { site }) => ({
    data: site
      .get(regions)
      .find(body.projectId)!
      .children.map(({ sourceId, fullName }) => ({ gcid: sourceId, gcmc: fullName })),
  }),

  'POST /api/v1/video/safety/eng + body': (_, { site }) => ({
    data: site
      .get(people)
      .all(({ job }) => /安全|监理/.test(job))
      .map(({ id, name }) => ({ name, camerasId: `JL${id}`, camersId: `JL${id}`, provider: 2, recorderCode: `${id}` })),
  }),

  'POST /api/v1/video/safety/monthOnline + body': ({ body: { year, month } }) => {
    // The month arrives counted from 1 but Date counts from 0, so month 3 becomes index 2, the 1st
    // of March.
    const start = dayjs(new Date(year, month - 1));
    return { data: workdays(day(start), day(start.endOf('month'))).map((date) => ({ date: day(date) })) };
  },

  'POST /api/v1/video/safety/monthException + body': ({ body: { startTime, endTime } }) => ({
    data: workdays(startTime, endTime).map((date) => ({
      date: day(date),
      exceptionFlag: date.date() % 9 === 0 ? 1 : 0,
    })),
  }),

  'POST /api/v1/video/safety/playBakUrl + body': ({ body }, { origin }: Call) => ({
    data: workdays(body.takePeriodBeginTime, body.takePeriodEndTime)
      .reverse()
      .map((date) => ({
        takeTime: `${day(date)} 08:${date.format('DD')}:30`,
        duration: 1500,
        playUrlBase64: signedUrl(origin, 'site.mp4'),
        camerasId: body.camerasId,
        recorderCode: body.recorderCode,
      })),
  }),

  /** A walk around the block. */
  'POST /api/v1/hkgps/list + body': () => ({
    data: {
      gpsList: Array.from({ length: 40 }, (_, index) => ({
        x: 114.1067 + 0.002 * Math.cos(index / 7),
        y: 22.6339 + 0.0015 * Math.sin(index / 7),
      })),
    },
  }),
});
