import { ApprovalTab } from '@app/api/v2/messages/approval.model';
import {
  MatterAction,
  MatterStatus,
  type MachineItem,
  type MachineItemDetail,
} from '@app/api/v2/safety/hoisting.model';

const { Draft, Submitted, Revoked, Returned, Accepted, InReview } = MatterStatus;

type Code = string | number | null | undefined;

/** What a control sends: the application's `status` and `lastState`, and the action on its flow. */
export type Codes = readonly [status: number, lastState: number, action: number];

export interface Control {
  label: string;
  codes: Codes;
}

/** How a material is shown; it has no row at all when it is "hidden". */
export type MaterialRow = 'hidden' | 'name only' | 'read' | 'edit';

const REVOKE: Control = { label: '撤销', codes: [Revoked, Revoked, MatterAction.Revoke] };
const KEEP: Control = { label: '暂存', codes: [Draft, Draft, MatterAction.Start] };
const submit = (...codes: Codes): Control => ({ label: '提交', codes });

/** Numbers of steps, of which either may be missing. */
const isSame = (one: Code, other: Code) => String(one ?? '') === String(other ?? '');

/** Where an application stands for this user, and what he may do with it there. */
export class Standing {
  readonly isNew: boolean;
  /** The buttons of the footer. */
  readonly controls: Control[];
  private readonly tab: number;
  private readonly status: number;
  private readonly lastState: number;

  constructor(
    /** None for a new application. */
    private readonly stored?: Pick<MachineItem, 'status' | 'lastState' | 'nodeNum' | 'processNum'>,
    /** `ApprovalTab` */
    filter?: Code,
  ) {
    this.isNew = !stored;
    this.tab = Number(filter);
    this.status = Number(stored?.status);
    this.lastState = Number(stored?.lastState ?? 0);
    this.controls = this.findControls();
  }

  get choosesProject(): boolean {
    return this.isNew || this.tab === ApprovalTab.Draft;
  }

  /** Required fields are marked, and options can be chosen. */
  get isBeingFilled(): boolean {
    return this.tab !== ApprovalTab.Handled && (this.choosesProject || this.status === Returned);
  }

  get locksTexts(): boolean {
    return this.tab === ApprovalTab.Handled || this.isWithReviewers;
  }

  get picksDates(): boolean {
    return this.choosesProject || (this.status === Returned && this.isPending);
  }

  get showsReferences(): boolean {
    return this.isNew || this.status === Draft;
  }

  /** `unit` is the step that supplies the material, none for the applicant's own. */
  rowOf(unit: Code, detail?: Pick<MachineItemDetail, 'isProcess'>): MaterialRow {
    if (!detail) return !unit ? this.usualRow : this.isAt(unit) ? 'read' : 'hidden';
    const isProcess = Number(detail.isProcess ?? 0);
    if (isProcess === 1)
      return this.lastState === InReview && !isSame(unit, this.stored?.processNum) ? 'read' : this.usualRow;
    return !isProcess && this.isDue(unit) && this.status !== Returned ? 'edit' : 'hidden';
  }

  /** The step that supplies a material is this user's now. */
  isDue(unit: Code): boolean {
    return this.isPending && this.isAt(unit);
  }

  isAt(step: Code): boolean {
    return isSame(step, this.stored?.nodeNum);
  }

  private findControls(): Control[] {
    const { status, lastState } = this;
    const { Start, Pass } = MatterAction;
    if (this.tab === ApprovalTab.Handled && status === Submitted) return [REVOKE];
    if (this.isNew || status === Draft || status === Revoked) return [KEEP, submit(Submitted, Submitted, Start)];
    // Handed in once more, it would go on twice.
    if (this.tab === ApprovalTab.Handled && (this.isWithReviewers || lastState > Submitted)) return [];
    if (this.isWithReviewers) return [submit(InReview, InReview, Pass)];
    if (status !== Returned || lastState > InReview) return [];
    if (lastState <= Submitted) return [submit(Submitted, Submitted, Start)];
    return [submit(InReview, lastState === InReview ? InReview : Submitted, Pass)];
  }

  private get usualRow(): MaterialRow {
    if (this.tab === ApprovalTab.Handled || (this.isPending && this.isWithReviewers)) return 'read';
    const isBack = this.isPending && (this.status === Returned || this.status === Revoked);
    return isBack || this.choosesProject ? 'edit' : 'name only';
  }

  private get isPending(): boolean {
    return this.tab === ApprovalTab.Pending;
  }

  private get isWithReviewers(): boolean {
    return this.status === Accepted || this.status === InReview;
  }
}
