import { Velmor } from '@app/core/velmor';

/** The captions of the parties in lists and details. The fields of the third also hold the developer's upper levels. */
export const partyNames = () => ({
  main: '施工单位',
  super: '监理单位',
  partyA: String(Velmor.config.get('party:name') ?? ''),
  third: '集团/第三方',
});
