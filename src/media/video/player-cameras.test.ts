import { playerCameras } from './player-cameras';

const camera = (provider: number | string, status = 'ONLINE') => ({ name: '大门', camersId: 'c1', status, provider });
const parameter = (parameterName: string, parameterValue: string, remark?: string) => ({
  parameterName,
  parameterValue,
  remark,
});

it('gives each camera the last settings of its own platform', () => {
  const [second, fifth] = playerCameras(
    [camera('2'), camera(2, 'OFFLINE'), camera(5)],
    [
      parameter('video_url', 'https://old.example', '平台1,2'),
      parameter('video_url_appKey', 'both', '平台2'),
      parameter('video_url', '', '平台2'),
      parameter('videoUrl', 'https://capital.example', '平台2'),
      parameter('video_url', 'https://nobody.example'),
    ],
  );
  expect([second.monitorApi, second.headers['X-Ca-key']]).toEqual(['both', 'both']);
  expect([fifth.monitorApi, fifth.headers['X-Ca-key'], fifth.provider]).toEqual([undefined, undefined, 5]);
});
