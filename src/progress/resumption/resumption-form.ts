import type { EngineeringSite } from '@app/api/v2/organisation/engineering.model';
import type { DictionaryEntry } from '@app/api/v2/organisation/enterprise.model';
import type { Project, RegionExtension } from '@app/api/v2/organisation/region.model';
import { Velmor } from '@app/core/velmor';
import { firstMissing } from '@app/widgets/form/first-missing';

/** Sections and sites name their line in `remark`. */
export interface Dictionaries {
  lines: DictionaryEntry[];
  sections: DictionaryEntry[];
  sites: DictionaryEntry[];
}

type Extended = Project & { extend: RegionExtension };
type Count = number | '' | null | undefined;

const extended = (record: Project): Extended => ({ ...record, extend: { ...record.extend } });
const isGiven = (count: Count) => count != null && count !== '';
const isCount = (count: Count) => Number.isInteger(Number(count)) && Number(count) >= 0;

/**
 * Who is back at work on a project, or on one of its engineerings. It holds a record only together with all that is
 * saved with it, so nothing is overwritten that has not been loaded.
 */
export class ResumptionForm {
  /** The project is reported as a whole. */
  isFj = true;
  project?: Extended;
  engineering?: Extended;
  planWorkNumber: Count;
  actualWorkNumber: Count;
  routeList = { id: '', name: '' };
  workarea: { id: string; value: string }[] = [];
  sites: EngineeringSite[] = [];

  private dictionaries: Dictionaries = { lines: [], sections: [], sites: [] };
  /** What the records said when they came. */
  private readonly taken = { project: JSON.stringify(this.project), rest: this.rest };

  /** Whether something has been entered that would go with the engineering, or also with its project. */
  isLost(choice: 'project' | 'engineering'): boolean {
    const { taken } = this;
    return this.rest !== taken.rest || (choice === 'project' && JSON.stringify(this.project) !== taken.project);
  }

  takeProject(record: Project, isFj: boolean): void {
    this.clearEngineering();
    this.project = extended(record);
    this.isFj = isFj;
    if (isFj) this.takeNumbers(this.project.extend);
    Object.assign(this.taken, { project: JSON.stringify(this.project), rest: this.rest });
  }

  clearEngineering(): void {
    this.engineering = undefined;
    this.takeNumbers({});
    this.routeList = { id: '', name: '' };
    this.workarea = [];
    this.sites = [];
    this.taken.rest = this.rest;
  }

  takeEngineering(record: Project, sites: EngineeringSite[], dictionaries: Dictionaries): void {
    const { extend } = (this.engineering = extended(record));
    this.dictionaries = dictionaries;
    this.sites = sites;
    this.takeNumbers(extend);
    this.takeLine(dictionaries.lines.find(({ extend1 }) => extend1 && extend1 == extend.routeList));
    this.workarea = (extend.sectionList?.split(',') ?? []).flatMap((id) =>
      dictionaries.sections.filter(({ extend1 }) => id && extend1 === id).map(({ value }) => ({ id, value })),
    );
    this.taken.rest = this.rest;
  }

  takeLine(line?: DictionaryEntry): void {
    this.routeList = { id: line?.extend1 ?? '', name: line?.value ?? '' };
  }

  /** All lines, but only the sections and sites of the chosen one. */
  offered(kind: keyof Dictionaries): DictionaryEntry[] {
    return this.dictionaries[kind].filter(({ remark }) => kind === 'lines' || remark === this.routeList.name);
  }

  addworkarea(): void {
    this.workarea.push({ id: '', value: '' });
  }

  addSite(): void {
    const { id: engineeringId, sourceId } = this.engineering!;
    const empty = { siteId: '', siteName: '', siteAddress: '', latitudeAndLongitude: '' };
    this.sites.push({ id: Velmor.uuid(), engineeringId, sourceId, ...empty });
  }

  missing(): string | undefined {
    const { isFj, project, sites, actualWorkNumber, planWorkNumber } = this;
    return firstMissing([
      [project, '请选择项目！'],
      [isFj || this.engineering, '请选择工程！'],
      [project?.extend.latitudeAndLongitude, '请定位经纬度！'],
      [project?.extend.address, '请项目部地址！'],
      [sites.every(({ siteName }) => siteName), '请输入站点名称！'],
      [sites.every(({ latitudeAndLongitude }) => latitudeAndLongitude), '请定位站点经纬度！'],
      [isFj || this.routeList.name, '请选择所属路线！'],
      [isGiven(actualWorkNumber), '请输入今日实际复工人数！'],
      [isGiven(planWorkNumber), '请输入计划复工人数！'],
      [isCount(actualWorkNumber) && isCount(planWorkNumber), '复工人数须为不小于0的整数！'],
    ]);
  }

  /** The project and, unless it is reported as a whole, the engineering, as they are to be saved. */
  records(): Project[] {
    const numbers = { actualWorkNumber: Number(this.actualWorkNumber), planWorkNumber: Number(this.planWorkNumber) };
    const changed = (record: Extended, fields: RegionExtension) => ({
      ...record,
      extend: { ...record.extend, ...fields },
    });
    if (this.isFj) return [changed(this.project!, numbers)];
    const sectionList = this.workarea.map(({ id }) => id).join(',');
    return [this.project!, changed(this.engineering!, { ...numbers, sectionList, routeList: this.routeList.id })];
  }

  /** All but the project's own fields, which stay when another engineering is chosen. */
  private get rest(): string {
    const { actualWorkNumber, planWorkNumber, routeList, workarea, sites } = this;
    return JSON.stringify([actualWorkNumber, planWorkNumber, routeList, workarea, sites]);
  }

  private takeNumbers({ actualWorkNumber, planWorkNumber }: RegionExtension): void {
    Object.assign(this, { actualWorkNumber, planWorkNumber });
  }
}
