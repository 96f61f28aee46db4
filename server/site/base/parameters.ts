/*
 * Assembles the settings that the app receives after login, for the user and server address of the
 * current call. Most values are fixed, but the password switch depends on the user, and the
 * document servers and other service addresses are built from the call's origin. The list of
 * problem types feeds several settings at once, as a list, as labelled options and as a combined
 * bit mask, so an entry added there reaches all of them.
 */
import { BatchType } from '../../../src/api/v2/checks/batch.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import type { Switches } from '../../../src/core/switches';
import type { Call } from '../../call';
import { materialConfig } from '../quality/material-config';
import { superviseBodies } from '../station/supervise-bodies';
import { hasInitialPassword } from './people';

const { Building, Floor, Room, Basement, Landscaping, Pile, Outdoor, Road, Anchor, FoundationPit, Municipal } =
  RegionType;
/**
 * Region types are single bits joined with `|`, so one number stands for a set of types. This set
 * covers buildings, what they contain and basements, and is reused in the measuring settings
 * below.
 */
const inside = Building | Floor | Room | Basement;

/** The businesses that find problems, named as the columns of the reports name them. */
const problemTypes = [
  { id: BatchType.Measurement, name: '质量实测' },
  { id: BatchType.ProcedureAcceptance, name: '工序验收' },
  { id: BatchType.ProcedureCheck, name: '桩基工序验收' },
  { id: BatchType.DailyInspection, name: '日常巡检' },
  { id: BatchType.SafetyInspection, name: '安全巡检' },
  { id: BatchType.SixPercentCheck, name: '扬尘治理月检' },
  { id: BatchType.SpecialCheck, name: '专项检查' },
  { id: BatchType.PicketCheck, name: '安全纠察' },
  { id: BatchType.Patrol, name: '安全巡查' },
  { id: BatchType.DailySafetyCheck, name: '安全日检' },
  { id: BatchType.WeeklySafetyCheck, name: '安全周检' },
  { id: BatchType.ContractorMonthlyCheck, name: '施工单位月检' },
  { id: BatchType.DeveloperMonthlyCheck, name: '建设单位月检' },
  { id: BatchType.HazardSource, name: '隐患巡查' },
];

/** What configures the app after a login. The server sends every value as text. */
export const parameters = (call: Call): Partial<Switches> => ({
  usePassword: hasInitialPassword(call.user),
  partyId: 'STUVK',
  'party:name': '建设单位',
  coordType: 0,
  Command_Center: 'STUVK0100100001',
  'home:list:display': true,
  'camera:chooser': 3,

  'measure:select:region': inside | Landscaping | Pile | Outdoor | Road | Anchor | FoundationPit | Municipal,
  'measure:select:biz1': inside,
  'measure:point:editrole': 64 | 128,
  'measure:point:editrole:tips': '仅集团用户可修改预设点位',

  'mosaic:type': [
    { id: BatchType.ProcedureCheck, name: '工序验收', types: [] },
    {
      id: BatchType.Measurement,
      name: '实测实量',
      types: [
        { class: 'gray', name: '未验' },
        { class: 'green', name: '已验>=80分' },
        { class: 'orange', name: '已验<80分' },
      ],
    },
  ],
  'mosaic:procedure:role': true,
  'mosaic:types:bottom': [
    { id: BatchType.ProcedureAcceptance, name: '工序进度' },
    { id: 0, name: '主体进度' },
    { id: BatchType.Measurement, name: '实测实量' },
  ],
  sys_api_use_mode: 1,
  mod_16384_target_photo: true,
  'safetyEvaluation:superviseBodies': superviseBodies,

  'business:type': problemTypes,
  'problemoff:batchtype': problemTypes.reduce((types, { id }) => types | id, 0),
  'yf:new:version': true,
  'problemoff:result': 6,
  'problemoff:inputnewvalue': true,
  'total-report-switch': true,
  'enum:type:1': { [BatchType.ProcedureAcceptance]: '工序验收' },
  'biz256:title': '日常巡检',
  All_PROBLEMS_TYPE_MAPPING: problemTypes.map(({ id, name }) => ({ value: id, label: name, name })),

  materialConfig,

  documentAPI: documentServers(call.origin),
  documentAPI2: documentServers(call.origin).map(({ value }) => value),
  owleAPI: [call.origin, call.origin],
});

/** The outside systems by their positions. This server plays them all, each at an address of its own. */
export function documentServers(origin: string) {
  // The key is the system's position in the finished list, and positions without an entry are
  // filled with placeholders further down.
  const enterprises: Record<number, [label: string, enterpriseId: string]> = {
    0: ['STUVK08001', 'DAKUM01001'],
    1: ['STUVK08002', 'QORVE01001'],
    13: ['PELTO01001', 'PELTO01001'],
    14: ['SOWLE', 'SOWLE'],
  };
  // The length must stay above the highest key, 14, or that entry drops out. The list has no gaps,
  // because a system is recognised by its index.
  return Array.from({ length: 15 }, (_, index) => {
    // A position without an entry uses one made-up name for both parts: index 5 gives SPARE5 as
    // label and as enterprise id.
    const [label, redirectUrl] = enterprises[index] ?? [`SPARE${index}`, `SPARE${index}`];
    // The index ends the path, so requests to the different systems can be told apart: position 13
    // gets `/api/document-server/13`. `redirectUrl` and `divide` both carry the enterprise id and
    // not an address.
    const value = `${origin}/api/document-server/${index}`;
    return { label, value, testValue: value, redirectUrl, divide: redirectUrl };
  });
}
