import type { Navigator, PageSource } from '@app/core/navigator';
import { toast } from '@app/core/toast';

/** The pages of other businesses to which the documents lead: `EngEquipmentRecordPage`, `HoistingMachineryApproveComponent`. */
export const stationPages: { equipmentRecords?: PageSource<any>; hoistingApproval?: PageSource<any> } = {};

const MISSING = { equipmentRecords: '此版本暂不提供该项目资料', hoistingApproval: '此版本暂不提供起重机械审批' };

/** Opens one of them, or says that this version doesn't have it. */
export function openStationPage(nav: Navigator, name: keyof typeof stationPages, params: object = {}): void {
  const page = stationPages[name];
  if (page) nav.push(page, params);
  else toast(MISSING[name]);
}
