/*
 * Carries the state and actions shared by the pages that record a check. ngOnInit() copies the
 * hazard source into a draft and loads the stored check through the subclass's open(); begin()
 * then hands the draft to UnsavedChanges, which may put back an earlier one. The choosers for
 * days, unit and people write straight into draft.data. save() counts the photos, lets the
 * subclass's missing() refuse, and only then calls its write() and closes the page.
 */
import { Directive, ElementRef, ViewChild, inject, type OnInit } from '@angular/core';
import { concatMap, defer, filter, map, of, type Observable } from 'rxjs';
import { PartnerType } from '@app/api/v2/organisation/partner.model';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DaysSelectComponent } from '@app/widgets/filter/days-select.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { ClientUnitSelectService } from '@app/widgets/people/client-unit-select.service';
import type { Member } from '@app/widgets/people/member.model';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import type { LocalDanger } from '../store/local-danger';
import type { CheckIds, HazardCheck } from './hazard-check';
import type { TargetRow } from './target-groups';

/**
 * A missing() that lacks photos must return this very text: save() compares with it to decide
 * whether to scroll to the camera.
 */
export const NO_PHOTO = '未拍摄照片';

/**
 * The id is the number of days itself and goes into timeLimit as it is: choosing 3 makes the time
 * read 3天.
 */
const TIME_LIMITS = [1, 3, 7].map((id) => ({ id, name: `${id}天` }));

/** All that a form says. */
export interface HazardDraft {
  /** The hazard source, with who answers for its problems. */
  data: SafetyDevice;
  /** The targets of its type, ticked where they show a problem. */
  target: TargetRow[];
  /** What is wrong in the user's words, where he has no targets to tick. */
  description: string;
  /** Of the check. */
  ids?: CheckIds;
}

/** What both pages that record hidden dangers do: photos, the responsible people, the time limit and the saving. */
@Directive()
export abstract class HazardForm implements OnInit {
  local!: LocalDanger;
  /** The hazard source. */
  item!: SafetyDevice;

  draft!: HazardDraft;
  /**
   * Takes a function because local is set only after the field initializers have run.
   */
  readonly photos = new UnsavedChanges(() => this.local.files);
  readonly opened = loader(() => defer(() => this.open()).pipe(map((check) => this.begin(check))));

  @ViewChild(DaysSelectComponent) private readonly days!: DaysSelectComponent;
  @ViewChild(ImagesCameraComponent, { read: ElementRef }) private readonly camera?: ElementRef<HTMLElement>;

  protected readonly nav = inject(Navigator);
  protected readonly roleType = inject(AuthService).getRoleType();
  protected people!: ClientUnitSelectService;
  private readonly sending = sender();

  /** Reads the stored check into the form. */
  protected abstract open(): Promise<HazardCheck>;
  /** What the form was opened for. */
  protected abstract subject(check: HazardCheck): string | undefined;
  /** What the user is told instead of saving. */
  protected abstract missing(photos: number): string | undefined;
  protected abstract write(check: HazardCheck): Promise<void>;

  ngOnInit(): void {
    // A shallow copy, so choices in the form leave the caller's item as it was. It must exist
    // before load(), since open() works on the draft.
    this.draft = { data: { ...this.item }, target: [], description: '' };
    this.people = new ClientUnitSelectService(this.nav, this.local);
    this.opened.load();
  }

  get data(): SafetyDevice {
    return this.draft.data;
  }

  get time(): string {
    return this.data.timeLimit ? `${this.data.timeLimit}天` : '';
  }

  openDaySelect(): void {
    this.days
      .open(this.data.timeLimit ?? '', '整改时限', TIME_LIMITS)
      .subscribe(({ selected }) => (this.data.timeLimit = selected || undefined));
  }

  /** The person belongs to his unit, and goes with it. */
  chooseCompany(): void {
    // Choosing the same unit again, or none, keeps the person already named. Another unit clears
    // him, or he would be saved under a unit that is not his.
    const { data } = this;
    this.people
      .openAccountabilitys(data.partnerID, (units) => of(units.filter(({ type }) => type === PartnerType.Construction)))
      .pipe(filter(([unit]) => unit && unit.id !== data.partnerID))
      .subscribe({
        next: ([{ id, aliasName, name }]) =>
          Object.assign(data, { partnerID: id, partnerName: aliasName || name, liabilityId: '', liabilityName: '' }),
        error: notLoaded(),
      });
  }

  choosePerson(): void {
    const { partnerID, liabilityId } = this.data;
    if (!partnerID) return toast('请先选择责任单位');
    // A unit without members gives an empty list to choose from. An empty choice keeps the person
    // who was named before.
    this.local.constructionUser
      .get(partnerID)
      .pipe(concatMap((unit) => this.people._simpleSelect('责任人', unit?.members ?? [], liabilityId)))
      .subscribe({
        next: ([person]) => {
          if (person) Object.assign(this.data, { liabilityId: person.accountNumber, liabilityName: person.name });
        },
        error: notLoaded(),
      });
  }

  openRelevant(): void {
    this.people.openRelevants(this.data.relevantId).subscribe((people) => this.copyTo(people));
  }

  save(): void {
    const check = this.opened.value;
    // There is no value until the stored check has loaded, and without it no ids to save under.
    if (!check) return;
    const texts = { done: '离线数据保存成功，稍后请上传离线数据。', failed: '保存失败' };
    this.photos.count().subscribe({
      next: (count) => {
        const refusal = this.missing(count);
        if (refusal === NO_PHOTO) this.camera?.nativeElement.scrollIntoView({ block: 'center', behavior: 'smooth' });
        if (refusal) return toast(refusal);
        this.sending.run(() => this.photos.keptBy(() => this.write(check)), texts).subscribe(() => this.nav.close());
      },
      error: notLoaded(),
    });
  }

  protected askText(title: string, text = ''): Observable<string> {
    return openPicker(this.nav, 'RemarkInputPage', { title, remak: text });
  }

  private begin(check: HazardCheck): HazardCheck {
    // Set before keep(), whose group function reads them.
    this.draft.ids = check.ids;
    this.photos.watch(() => this.draft);
    const [of, isNew] = [this.subject(check), !check.stored];
    this.photos.keep(this, 'draft', { of, isNew, group: ({ ids }) => ids!.group });
    // keep() may have replaced the whole draft, so the ids are read from it again. With the first
    // ones, a restored form could write a second matter and lose the link to its photos.
    return check.as(this.draft.ids);
  }

  private copyTo(people: Member[]): void {
    // Two picks become one text such as 1012,1015. The names are joined in the same order, so the
    // two lists match by position.
    this.data.relevantId = people.map(({ accountNumber }) => accountNumber).join();
    this.data.relevantName = people.map(({ name }) => name).join();
  }
}
