import type { Api } from '@app/api/api';
import type { Team } from '@app/api/v2/organisation/partner.model';
import { Velmor } from '@app/core/velmor';
import { modal, pushed, type OptionalModal } from '../picker/named-picker';
import type { SelectableItem } from '../picker/selectable-item.model';
import { partnerPeople, partyPeople, type PartnerTables } from './partner-people';
import { projectPeople, type ProjectTables } from './project-people';
import type { MemberGroup, ProjectUnitType } from './project-unit-type.model';

interface CheckMenParams extends OptionalModal {
  title?: string;
  data: SelectableItem[];
  muti?: boolean;
  selectIds?: string | number;
}

interface MemberParams extends OptionalModal {
  title?: string;
  /** Ids or account numbers of the people picked before, joined by ",". */
  selectIds?: string;
}

/** People come from a module's tables, or as the page groups them. */
interface GroupedMemberParams extends MemberParams {
  local?: PartnerTables;
  memberData?: Record<number, MemberGroup>;
  project_unit_types?: ProjectUnitType[];
}

interface PartyMemberParams extends MemberParams {
  local: PartnerTables;
  /** Bits of the kinds of units on offer; all without it. */
  feature?: number;
}

interface ProjectMemberParams extends MemberParams {
  local: ProjectTables;
  /** What tells one person from another. */
  idField?: 'id' | 'accountNumber';
}

type UnitItem = SelectableItem & { unitName?: string };

const MEMBERS = 6;

const listPage = () => import('../picker/list-picker.page');
const memberPage = () => import('./member-picker.page');
const teamPage = () => import('./team-select.page');

const byName = { wordsOf: ({ name }: SelectableItem) => [name] };

const partnerUnits = ({ supply_part }: { supply_part: SelectableItem[] }) => ({
  ...byName,
  title: '合作单位',
  data: supply_part,
  answersAtOnce: true,
  event: 'selectSupply' as const,
});

/** The pickers of people and of the units that they work for. */
export const peoplePickers = {
  CheckMenSelectPage: pushed(listPage, (params: CheckMenParams) => ({ ...params, event: 'selectCheckMen' as const })),
  /** Offers everybody in the enterprise, unless the page has people of its own. */
  NameSearchComponent: pushed(listPage, ({ data }: { data?: SelectableItem[] }) => ({
    ...byName,
    title: '选择人员',
    data,
    load: data ? undefined : (api: Api) => api.enterprises.members(Velmor.enterpriseId, MEMBERS, null, 1, true),
    muti: true,
    event: 'names' as const,
  })),

  MemberSelectPage: pushed(memberPage, ({ local, memberData, project_unit_types, ...params }: GroupedMemberParams) => ({
    ...params,
    people: partnerPeople(local, memberData, project_unit_types),
    event: 'selectSupply' as const,
  })),
  PartyMemberSelectPage: pushed(memberPage, ({ local, feature, ...params }: PartyMemberParams) => ({
    ...params,
    people: partyPeople(local, feature),
    event: 'selectSupply' as const,
  })),
  ProjectMemberSelectPage: pushed(memberPage, ({ local, ...params }: ProjectMemberParams) => ({
    ...params,
    people: projectPeople(local),
    canCall: true,
    event: 'memberSupply' as const,
  })),
  TeamPage: modal(teamPage, ({ selected = '', team }: { selected?: string; team: Team[] }) => ({ selected, team })),

  PartnerUnitSelectPage: pushed(listPage, partnerUnits),
  /** Answers by its event even though it is a modal. */
  CooperativePartnerComponent: modal(listPage, partnerUnits),
  ResponsibleUnitSelectPage: modal(listPage, ({ list }: { list: UnitItem[] }) => ({
    ...byName,
    title: '责任单位',
    data: list,
    notesOf: ({ unitName }: UnitItem) => (unitName ? [`(${unitName})`] : []),
    answersAtOnce: true,
  })),
  SupplierSelectPage: pushed(listPage, ({ data, tittle }: { data: SelectableItem[]; tittle?: string }) => ({
    title: tittle || '供货方',
    data,
    wordsOf: ({ aliasName, name }: SelectableItem) => [aliasName || name],
    answersAtOnce: true,
    event: 'selectSupply' as const,
  })),
};
