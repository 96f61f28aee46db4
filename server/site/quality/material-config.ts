import { MaterialResult, SupplyType } from '../../../src/api/v2/materials/material.model';
import type { MaterialConfig } from '../../../src/material/store/material-config';

/** The contractor accepts deliveries; supervision and the owner review them. A third party takes no part. */
export const materialConfig = {
  1: ['superId', 'superName', 'superDate', 'superStatus', 'superRemark'],
  2: ['mainId', 'mainName', 'mainDate', 'status', 'remark'],
  8: ['partyId', 'partyName', 'partyDate', 'partyStatus', 'partyRemark'],
  acceptanceRole: 2,
  isQrCode: 3,
  phopts: [
    { type: 1, name: '材料照片', require: true },
    { type: 2, name: '合格证及质保书', requireOption1: SupplyType.Contractor },
    { type: 3, name: '送货单', sourceType: 1 },
  ],
  handleds: [
    { key: '退场', value: MaterialResult.SentBack },
    { key: '换货', value: MaterialResult.Exchanged },
    { key: '让步接收', value: MaterialResult.Concession },
  ],
  showHandledNum: true,
  showSuperSelect: true,
  showPartySelect: true,
  contractBrand: true,
  showMaterialTemplet: true,
  materialSelectCustom: { position: 'header' },
} satisfies MaterialConfig;
