/*
 * Builds the material deliveries a site begins with from the short table in deliveries. batchOf
 * expands a row into a batch, an acceptance per brand and a detail per line, and derives the
 * status and state of an acceptance from its finished lines. materialBatches and
 * materialPhotoGroups both read firstDeliveries, so the photo groups carry the ids of the stored
 * records. Ids follow from the positions of delivery, brand and line, so a row put in between
 * renumbers those after it.
 */
import dayjs from 'dayjs';
import {
  CheckType,
  LineState,
  MaterialResult,
  SupplyType,
  type ApproachDetail,
  type MaterialAcceptanceRecord,
} from '../../../src/api/v2/materials/material.model';
import { EnterpriseType } from '../../../src/api/v2/organisation/enterprise.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { lineGroup, optionGroup, type LinePhotos } from '../../../src/material/store/photo-groups';
import { getSate, getStatus, handlings } from '../../../src/material/store/result-rules';
import { daysFromNow } from '../../dates';
import type { Site } from '../../site';
import { Table } from '../../table';
import { idOn, onEachSite, regionsOn } from '../base/each-site';
import { materialNamed } from './materials';

/** A delivery as the server keeps it. */
export interface MaterialBatch extends MaterialAcceptanceRecord {
  creationTime: string;
  creatorUserId: string;
  creatorUserName: string;
}

type Line = Partial<ApproachDetail> & { modelName: string };

interface Delivery {
  daysAgo: number;
  material: string;
  brands: Record<string, Line[]>;
  /** How many of supervision and owner have reviewed it, in this order. */
  reviews?: number;
  /** Among the stages of the site; the first when left out. */
  stage?: number;
}

const { Pass, Fail, TestPending, Testing, SentBack, Exchanged } = MaterialResult;

/**
 * Pass is compared first; after it a status with the bit of TestPending or Testing becomes Tested
 * and the rest Failed. more is spread last, so that tested() can replace CheckType.First.
 */
const line = (modelName: string, number: number, status: number = Pass, more: Partial<Line> = {}): Line => ({
  modelName,
  number,
  status,
  checkType: CheckType.First,
  state: status === Pass ? LineState.Passed : status & (TestPending | Testing) ? LineState.Tested : LineState.Failed,
  ...more,
});

const tested = (reportNumber: string) => ({ checkType: CheckType.AfterTest, reportNumber });

const deliveries: Delivery[] = [
  { daysAgo: 1, material: '普通硅酸盐水泥', brands: { 青峰: [line('P.O 42.5', 80, TestPending)] } },
  { daysAgo: 1, material: 'PPR给水管', brands: { 清源: [line('DN20', 1200), line('DN25', 600, Fail)] } },
  { daysAgo: 3, material: 'SBS改性沥青防水卷材', brands: { 雨盾: [line('4mm', 2400, Testing), line('3mm', 800)] } },
  {
    daysAgo: 4,
    material: '抛光砖',
    brands: {
      雅陶: [
        line('800×800', 960),
        line('600×600', 420, Exchanged, { receiveNumber: '60', remark: '色差明显，已换货' }),
      ],
    },
  },
  { daysAgo: 6, material: '蒸压加气混凝土砌块', brands: { 恒筑: [line('600×200×200', 120)] }, reviews: 1 },
  {
    daysAgo: 12,
    material: '热轧带肋钢筋',
    brands: {
      临钢: [line('HRB400E/Φ12', 26, Pass, tested('JC-0412')), line('HRB400E/Φ20', 34, Pass, tested('JC-0413'))],
      江南特钢: [
        line('HRB400E/Φ25', 15, SentBack, {
          ...tested('JC-0414'),
          receiveNumber: '15',
          remark: '重量偏差超标，全部退场',
        }),
      ],
    },
    reviews: 2,
  },
  {
    daysAgo: 20,
    material: '铜芯聚氯乙烯绝缘电线',
    brands: { 江缆: [line('BV-2.5', 5000), line('BV-4', 3000)] },
    reviews: 2,
    stage: 2,
  },
];

function batchOf(site: Site, enterpriseId: string, index: number): MaterialBatch {
  const { daysAgo, material, brands, reviews = 0, stage = 0 } = deliveries[index];
  // The minute sets deliveries of one day apart, and with them their batchNumber: index 0 is at
  // 09:10, index 6 at 09:40. An eleventh row would give 09:60.
  const [id, time] = [idOn(enterpriseId, `delivery-${index + 1}`), daysFromNow(-daysAgo, `09:${10 + index * 5}`)];
  // The site must have a stage at that index: a delivery with stage 2 takes the third, and
  // destructuring throws without it.
  const { id: regionId, fullName: regionName } = regionsOn(site, enterpriseId, RegionType.Stage)[stage];
  const { id: materialId, unit } = materialNamed(material);

  // Brands keep the order in which they are written, unless a name looks like a whole number,
  // which JavaScript puts first.
  const materialAcceptance = Object.entries(brands).map(([brandName, lines], row) => {
    const acceptanceId = `${id}-r${row + 1}`;
    // The reviewers repeat the line's own result: 1 review copies it for supervision, 2 also for
    // the owner, and 0 adds no fields.
    const approachDetails = lines.map((one, place) => ({
      ...one,
      id: `${acceptanceId}-l${place + 1}`,
      enterpriseId,
      acceptanceId,
      materialId,
      ...(reviews > 0 && { superStatus: one.status, superRemark: one.remark }),
      ...(reviews > 1 && { partyStatus: one.status, partyRemark: one.remark }),
    }));
    return {
      id: acceptanceId,
      batchId: id,
      enterpriseId,
      materialId,
      materialName: material,
      brandName,
      unit: unit.split(',')[0],
      userBuilding: '1#楼,2#楼',
      contractClaim: Object.keys(brands).join(','),
      status: getStatus(approachDetails, 'status'),
      state: getSate(approachDetails),
      approachDetails,
    };
  });

  // Supervision reviews one day after the delivery and the owner two, so 12 days ago gives 11 and
  // 10. reviews must not exceed daysAgo, or a date lies ahead.
  return {
    id,
    enterpriseId,
    regionId,
    regionName,
    supplyType: SupplyType.Contractor,
    unitId: `${enterpriseId}50001`,
    unitName: '宏筑建筑',
    approachDate: time.slice(0, 10),
    batchNumber: dayjs(time).format('YYYYMMDDHHmm'),
    creationTime: time,
    creatorUserId: '1001',
    creatorUserName: '陈志强',
    mainId: '1001',
    mainName: '陈志强',
    mainDate: time,
    superId: '1002',
    superName: '李明远',
    superDate: reviews > 0 ? daysFromNow(1 - daysAgo) : undefined,
    partyId: '1003',
    partyName: '周晓梅',
    partyDate: reviews > 1 ? daysFromNow(2 - daysAgo) : undefined,
    materialAcceptance,
  };
}

export const firstDeliveries = onEachSite((site, code) => deliveries.map((_, index) => batchOf(site, code, index)));

export const materialBatches = (site: Site) => new Table(site.get(firstDeliveries));

/** The photos of the deliveries with which the site begins. */
export function materialPhotoGroups(site: Site): string[] {
  return site
    .get(firstDeliveries)
    .flatMap(({ id, materialAcceptance }) => [
      optionGroup(id, 1),
      optionGroup(id, 2),
      ...materialAcceptance
        .flatMap(({ approachDetails }) => approachDetails)
        .flatMap((one) =>
          photosOf(one).map((kind) => lineGroup(kind, id, one.acceptanceId, one.id, EnterpriseType.Construction)),
        ),
    ]);
}

function photosOf({ status, reportNumber }: ApproachDetail): LinePhotos[] {
  // A test with a report has both photos, a running one just the sample, and one still pending
  // none.
  const ofTest: LinePhotos[] = reportNumber ? ['sample', 'inspection'] : status === Testing ? ['sample'] : [];
  // A line gets the handling photo when handlings has an entry for its status, in addition to
  // those of its test.
  return handlings[status!] ? [...ofTest, 'handle'] : ofTest;
}
