import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { MachineItem, MachineItemDetail } from '@app/api/v2/safety/hoisting.model';
import { Velmor } from '@app/core/velmor';
import { formItem, isMissing, REQUIRED, type FormItem } from './form-items';
import { Standing, type MaterialRow } from './standing';

/** The `flags` of a matter's targets. */
const TargetUse = { FormItem: 1, Material: 2 } as const;

export interface Material {
  target: LibraryTarget;
  /** The id of its detail. */
  bid: string;
  /** It is required. */
  check: boolean;
  groupId: string;
  row: MaterialRow;
}

export const enclosureGroup = (name?: string) => `matter-${name}-enclosure`;

const hasList = ({ row }: Material) => row === 'read' || row === 'edit';

/** The fields and materials of an application. Its ids are the same each time that it is sent. */
export class ApplicationForm {
  readonly standing: Standing;
  readonly formdata: FormItem[];
  readonly materialdata: Material[];

  constructor(
    readonly libraryId: string,
    targets: LibraryTarget[],
    readonly stored?: MachineItem,
    /** `ApprovalTab` */
    filter?: number | string,
  ) {
    this.standing = new Standing(stored, filter);
    const ofUse = (use: number) =>
      targets
        .filter(({ flags }) => Number(flags) === use)
        .map((target) => ({ target, detail: this.detailOf(target) }))
        .filter(({ detail }) => detail || !stored);

    this.formdata = ofUse(TargetUse.FormItem).map(({ target, detail }) =>
      formItem(target, detail?.id ?? Velmor.uuid(), detail),
    );
    this.materialdata = ofUse(TargetUse.Material).map(({ target, detail }) => ({
      target,
      bid: detail?.id ?? Velmor.uuid(),
      check: Number((detail ?? target).options) === REQUIRED,
      groupId: detail?.groupId || enclosureGroup(`${target.id}-${Velmor.uuid()}`),
      row: this.standing.rowOf(target.judgingUnit, detail),
    }));
  }

  /** What the user is told of the first thing that is missing, given the groups that have a file on the server. */
  missing(filled: string[]): string | undefined {
    const item = this.formdata.find(isMissing);
    if (item) return `请填写${item.target.name}`;
    const isOwed = ({ target: { judgingUnit }, check }: Material) =>
      judgingUnit ? this.standing.isDue(judgingUnit) : check;
    const material = this.materialdata.find((one) => hasList(one) && !filled.includes(one.groupId) && isOwed(one));
    return material && `请上传${material.target.name}pdf`;
  }

  /** Stored details that no longer show, since their targets have changed, go back as they came. */
  details(): MachineItemDetail[] {
    const details = new Map(this.stored?.machineItemApproveDetails.map((detail) => [detail.id, detail]));
    const put = ({ bid: id, target }: FormItem | Material, fields: Partial<MachineItemDetail>) => {
      const { libraryId } = this;
      const blank = { id, libraryId, targetId: target.id, targetName: target.name, options: target.options };
      details.set(id, { ...(details.get(id) ?? blank), ...fields });
    };
    for (const item of this.formdata) put(item, { value: item.value });
    for (const material of this.materialdata)
      put(material, { groupId: material.groupId, ...(hasList(material) && { isProcess: 1 }) });
    return [...details.values()];
  }

  private detailOf({ id, name }: LibraryTarget): MachineItemDetail | undefined {
    return this.stored?.machineItemApproveDetails.find(
      ({ targetId, targetName }) => targetId === id && targetName === name,
    );
  }
}
