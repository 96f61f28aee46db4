/*
 * Pure functions that sort and label push messages without keeping state or changing a message.
 * Fields that may arrive as text or be absent go through Number first, so a missing one becomes
 * NaN, matches no constant and falls through to the default kind or icon.
 */
import dayjs, { type ConfigType } from 'dayjs';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { MessageType, type PushMessage } from '@app/api/v2/messages/push.model';

const HIDDEN_BUSINESS = 268435456;
const DISABLED = 32;

export const isUnread = ({ checked }: PushMessage): boolean => !Number(checked);
export const isHidden = ({ businessType }: PushMessage): boolean => Number(businessType) === HIDDEN_BUSINESS;
/**
 * Tests one bit, so other bits may be set beside it: 33 & 32 is 32 and counts as disabled, 31 & 32
 * is 0 and does not.
 */
export const isDisabled = ({ status = 0 }: PushMessage): boolean => !!(status & DISABLED);
export const idsOf = (messages: PushMessage[]): number[] => messages.map(({ id }) => Number(id));

/** Whatever is neither a warning nor a notice is a general message. */
export function kindOf({ extrasContent }: PushMessage): number {
  const kind = Number(extrasContent?.MessageType);
  return kind === MessageType.Warning || kind === MessageType.Notice ? kind : MessageType.General;
}

/** The heading under which a message of that time is listed. */
export function getDateName(time: ConfigType, now: ConfigType = new Date()): string {
  // Both times are cut to midnight first, so calendar days count and not spans of 24 hours: 23:50
  // against 00:10 the next morning gives 1.
  const days = dayjs(now).startOf('day').diff(dayjs(time).startOf('day'), 'day');
  // Three to six days, and negative values for future times, find no entry in the array and show
  // the plain date.
  return days >= 7 ? '一周前' : (['今天', '昨天', '前天'][days] ?? dayjs(time).format('YYYY-MM-DD'));
}

/** Those of the businesses' tiles. */
const ICONS: Record<number, string> = {
  [BatchType.Measurement]: 'qv-ruler-c',
  [BatchType.SafetyMeasurement]: 'qv-gauge',
  [BatchType.PicketCheck]: 'qv-picket',
  [BatchType.SixPercentCheck]: 'qv-jhfk',
  [BatchType.Patrol]: 'qv-patrol',
  [BatchType.ProcedureCheck]: 'qv-buildprint-c',
  [BatchType.ProcedureAcceptance]: 'qv-buildprint-c',
  [BatchType.DailyInspection]: 'qv-qc-c',
  [BatchType.SafetyInspection]: 'qv-fxyh',
  [BatchType.HazardInspection]: 'qv-danger',
  [BatchType.HazardSource]: 'qv-danger',
  [BatchType.SpecialCheck]: 'qv-handlens-c',
  [BatchType.SpecialInspectionPlan]: 'qv-handlens-c',
  [BatchType.SafetyAcceptance]: 'qv-helmet-c',
  [BatchType.DailySafetyCheck]: 'qv-check-c',
  [BatchType.WeeklySafetyCheck]: 'qv-check-c',
  [BatchType.ContractorMonthlyCheck]: 'qv-check-c',
  [BatchType.DeveloperMonthlyCheck]: 'qv-check-c',
  [BatchType.SafetyEvaluation]: 'qv-aqpj',
  [BatchType.SafetyScoring]: 'qv-evaluation-c',
};

export const iconOf = ({ extrasContent }: PushMessage): string => ICONS[Number(extrasContent?.BatchType)] ?? 'qv-xxi';
