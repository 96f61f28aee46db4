import type { Parameter } from '@app/api/v2/accounts/user.model';
import type { OnlineCamera } from '@app/api/v2/files/video.model';
import type { PlayerCamera } from '@app/platform/camera/camera-player';
import { settings } from '@app/settings';

export const isOnline = ({ status }: OnlineCamera) => status === 'ONLINE';

/** The online cameras as the player takes them; the parameters tell where each platform is. */
export function playerCameras(cameras: readonly OnlineCamera[], parameters: readonly Parameter[]): PlayerCamera[] {
  const { signatures, indexCodes } = settings.cameras;
  return cameras.filter(isOnline).map(({ name, camersId, provider }) => {
    const valueOf = (word: string) =>
      parameters.findLast(
        ({ remark, parameterName, parameterValue }) =>
          remark?.includes(String(provider)) && parameterName.includes(word) && parameterValue,
      )?.parameterValue;
    return {
      name,
      id: camersId,
      provider,
      control: true,
      monitorApi: valueOf('url'),
      headers: {
        'X-Ca-key': valueOf('appKey'),
        'X-Ca-signature-Headers': 'X-Ca-key',
        'X-Ca-signature': signatures,
        Accept: '*/*',
      },
      body: JSON.stringify({ cameraIndexCode: Number(provider) === 2 ? indexCodes.second : indexCodes.others }),
    };
  });
}
