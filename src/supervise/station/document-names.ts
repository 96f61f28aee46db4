/*
 * Turns the codes of enforcement documents into the words and colours that pages show.
 */
import { CorrectiveWay, DocumentType, type EnforcementDocument } from '@app/api/v2/safety/enforcement.model';

const KINDS: Record<number, string> = { [DocumentType.Rectification]: '整改', [DocumentType.StopWork]: '停工' };

/**
 * A rectification notice with code 12 becomes 【整改】12; a type without a name leaves the brackets
 * empty.
 */
export const documentTitle = ({ type, code }: EnforcementDocument) => `【${KINDS[type] ?? ''}】${code}`;

/**
 * Any value but `Online` counts as offline.
 */
export const wayName = (way: number) => (way === CorrectiveWay.Online ? '线上提交' : '线下提交');

/** The kinds of electronic enforcement. */
export const checkContent: Record<number, string> = { 1: '点名', 2: '视频抓拍', 4: '查证', 8: '推送' };

export const StateDot = {
  orange: '#ff7f12',
  blue: '#1b82d2',
  red: '#e0352b',
  green: '#1ebe6e',
  white: '#fff',
} as const;
