import { SupplyType } from '@app/api/v2/materials/material.model';
import { Velmor } from '@app/core/velmor';

/** The ways in which a delivery note is found: bits of `isQrCode`. */
export const NoteEntry = { Typed: 1, Scanned: 2 } as const;

export const supplyTypes: Record<number, string> = {
  [SupplyType.Developer]: '甲供',
  [SupplyType.Contractor]: '乙供',
  [SupplyType.ContractorByDeveloper]: '甲指乙供',
};

/** A kind of photos that a record has. */
export interface PhotoOption {
  type: string | number;
  name: string;
  require?: unknown;
  /** The supply type for which it is required. */
  requireOption1?: number | string;
  sourceType?: number;
}

/** The server's parameter "materialConfig". */
export interface MaterialConfig {
  /** For each enterprise type the names of its fields: see `RoleFields`. */
  [enterpriseType: number]: string[] | undefined;
  /** The enterprise type that accepts deliveries, or "any". */
  acceptanceRole?: number | string;
  /** `NoteEntry` */
  isQrCode?: number;
  /** The kinds of photos that a delivery asks for. */
  phopts?: PhotoOption[];
  /** What can be done with a failed line: a label and its `MaterialResult`. */
  handleds?: { key: string; value: number }[];
  sourceType?: number;
  showHandledNum?: unknown;
  showSuperSelect?: unknown;
  showPartySelect?: unknown;
  hiddenSupply?: unknown;
  contractBrand?: unknown;
  showMaterialTemplet?: unknown;
  /** Where materials that were typed in are listed: in the first column, or with "list2" in their subcategory. */
  materialSelectCustom?: { position?: 'list' | 'list2' | 'header' };
}

/** Where a role writes. The types name the usual fields; the configuration may name any. */
export interface RoleFields {
  /** Its enterprises' type, without the levels that a developer's role type has. */
  type: number;
  /** Of the record: who accepted it, and when. */
  id: 'mainId' | 'superId' | 'partyId';
  name: 'mainName' | 'superName' | 'partyName';
  date: 'mainDate' | 'superDate' | 'partyDate';
  /** Of a line. */
  status: 'status' | 'superStatus' | 'partyStatus';
  remark: 'remark' | 'superRemark' | 'partyRemark';
}

/** The user's part in the acceptance of materials. */
export interface MaterialRole {
  /** He accepts deliveries; any other role reviews them. */
  accepts: boolean;
  own: RoleFields;
  /** The fields of the role that accepts. */
  acceptor: RoleFields;
}

/** Camera and album, where the configuration names no others. */
export const PHOTO_SOURCES = 3;

export const NO_ROLE = '未配置当前单位类型的材料验收，请联系管理员';

export function materialConfig(): MaterialConfig {
  const config = Velmor.config.get('materialConfig');
  return config && typeof config === 'object' ? (config as MaterialConfig) : {};
}

function roleFields(config: MaterialConfig, enterpriseType: number): RoleFields | undefined {
  const names = config[enterpriseType];
  if (!names || names.length < 5) return undefined;
  const [id, name, date, status, remark] = names;
  return { type: enterpriseType, id, name, date, status, remark } as RoleFields;
}

/** Nothing where the configuration does not say which fields he and the acceptor write. */
export function materialRole(
  config: MaterialConfig,
  type = Number(Velmor.user?.enterprise.type),
): MaterialRole | undefined {
  const acceptorType = config.acceptanceRole === 'any' ? type : Number(config.acceptanceRole);
  const [own, acceptor] = [roleFields(config, type), roleFields(config, acceptorType)];
  return own && acceptor && { accepts: type === acceptorType, own, acceptor };
}

/** The roles that agree to what the acceptor decides; none where every role accepts. */
export function reviewerFields(config: MaterialConfig): RoleFields[] {
  const acceptor = roleFields(config, Number(config.acceptanceRole));
  const roles = Object.keys(config).flatMap((type) => roleFields(config, Number(type)) ?? []);
  return acceptor ? roles.filter(({ status }) => status !== acceptor.status) : [];
}

export function isRequired({ require, requireOption1 }: PhotoOption, supplyType: number): boolean {
  return !!require || Number(requireOption1) === Number(supplyType);
}
