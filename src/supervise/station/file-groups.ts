import { parentOf } from '@app/api/region-ids';
import type { DocumentProblem, EnforcementDocument } from '@app/api/v2/safety/enforcement.model';

type Issued = Pick<EnforcementDocument, 'engineeringId' | 'planId'>;

/** A group of daily supervision: 日常监督, the place, 检查内容, and the ids from the plan's downwards. */
export const dailyGroup = (placeId: string, ...ids: (string | undefined)[]) =>
  ['rcjd', placeId, 'jcnr', ...ids].join('-');

/** What the groups of a document's problems begin with. Only the first server files them under the engineering. */
export const problemGroupStem = ({ engineeringId, planId }: Issued, webIndex: number) =>
  dailyGroup(webIndex === 0 ? engineeringId : parentOf(engineeringId), planId, '');

/** The photos that the inspectors took of a problem. */
export const problemGroup = (document: Issued, webIndex: number, { rangeId = '', sourceId }: DocumentProblem) =>
  `${problemGroupStem(document, webIndex)}${rangeId}-${sourceId}`;

export const signatureGroup = (id: string) => `signature-${id}`;
