/*
 * Edits a copy of an instruction, or a fresh one, and sends it when the required fields are
 * filled. The state is held apart from the form as text, to suit the choices offered, and is
 * joined to it again on saving. Publishing remembers what was sent, so that a second attempt after
 * a lost answer can find the record and change it instead of adding a duplicate.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import dayjs from 'dayjs';
import { lastValueFrom } from 'rxjs';
import { Api } from '@app/api/api';
import { InstructionState, type ImportantInstruction } from '@app/api/v2/messages/instruction.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { DateField } from '@app/widgets/dates/date-field.component';
import { DAY } from '@app/widgets/dates/date-range';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { PageHeader } from '@app/widgets/page-header.component';
import type { Member } from '@app/widgets/people/member.model';
import type { MemberGroup } from '@app/widgets/people/project-unit-type.model';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { UNIT_TYPES } from './push-targets';
import { queryInstructions } from './query-instructions';

const WRITTEN_IN_APP = 1;

/**
 * The order matters: saving reports the first field that is missing, so with both title and end
 * time empty only the title is asked for.
 */
const REQUIRED = [
  ['title', '请输入标题'],
  ['responsePerson', '请输入责任人'],
  ['startTime', '请输开始时间'],
  ['endTime', '请输入结束时间'],
] as const;

/** Writes a new instruction, or changes `item`. */
@Component({
  selector: 'important-instruct-detail',
  imports: [DateField, FormsModule, IonButton, IonContent, IonFooter, PageHeader],
  templateUrl: './important-instruct-edit.page.html',
})
export default class ImportantInstructEditPage implements OnInit {
  item?: ImportantInstruction;
  memberData: Record<number, MemberGroup> = {};
  enterpriseId!: string;

  form: Partial<ImportantInstruction> = {};
  itemState = '';
  readonly changes = new UnsavedChanges();
  readonly maxDate = dayjs().add(5, 'year').format(DAY);
  readonly states = [
    { name: '未开始', value: String(InstructionState.Waiting) },
    { name: '进行中', value: String(InstructionState.Running) },
  ];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly sending = sender();
  /** Went off, and the answer may have got lost. */
  private sent?: Partial<ImportantInstruction>;

  ngOnInit(): void {
    // The shallow copy keeps typing away from the object passed in, which the caller may still be
    // showing. A new instruction starts as waiting.
    this.form = { ...(this.item ?? { state: InstructionState.Waiting, type: WRITTEN_IN_APP }) };
    this.itemState = String(this.form.state);
    // Cuts the times down to the day format. An absent date stays absent, since &&= assigns only
    // to a value that is already there; otherwise dayjs(undefined) would fill in today.
    this.form.startTime &&= dayjs(this.form.startTime).format(DAY);
    this.form.endTime &&= dayjs(this.form.endTime).format(DAY);
    this.changes.watch(() => [this.form, this.itemState]);
  }

  /**
   * Counts the entries of a comma-separated list: "7,9" gives 2. An empty text gives 1 as well,
   * because split then returns one empty part.
   */
  getLen(text: string): number {
    return text.split(',').length;
  }

  choosePushPeople(): void {
    openPicker(this.nav, 'MemberSelectPage', {
      title: '推送人',
      selectIds: this.form.pushUsers,
      project_unit_types: UNIT_TYPES,
      memberData: this.memberData,
      isPop: true,
    }).subscribe((members: Member[] | null) => {
      // Null or an empty choice leaves the former recipients as they were. Otherwise the account
      // numbers replace them, joined by commas.
      if (members?.length) this.form.pushUsers = members.map(({ accountNumber }) => accountNumber).join(',');
    });
  }

  goDes(): void {
    openPicker(this.nav, 'RemarkInputPage', { remak: this.form.content ?? '' }).subscribe(
      (text) => (this.form.content = text),
    );
  }

  save(): void {
    // Text made of blanks alone counts as missing.
    const missing = REQUIRED.find(([field]) => !this.form[field]?.trim());
    if (missing) return toast(missing[1]);
    this.sending
      .run(() => this.publish({ ...this.form, state: this.itemState }), { failed: '保存失败' })
      .subscribe(() => this.nav.close());
  }

  /**
   * Chooses between changing and adding. A record with its own id is changed. One without is first
   * looked up if an earlier attempt was made, and is added only when that finds nothing.
   */
  private async publish(record: Partial<ImportantInstruction>): Promise<unknown> {
    const { api, enterpriseId, sent } = this;
    // What has arrived without an answer is changed, not published a second time.
    const id = record.id ?? (sent && (await this.find(sent))?.id);
    if (id) return lastValueFrom(api.safe.putImportantInstruction(enterpriseId, id, { ...record, id }));
    // Noted before the request goes out, so it is still there if the request fails. The next
    // attempt searches for this text and not for the current form, which the user may have altered
    // in between.
    this.sent = record;
    return lastValueFrom(api.safe.postImportantInstruction(enterpriseId, record, { appends: true }));
  }

  private async find(sent: Partial<ImportantInstruction>): Promise<ImportantInstruction | undefined> {
    // Reduces an instruction to comparable text. Missing content equals empty content, and only
    // the first ten characters of the times count, so "2030-01-05T00:00:00" matches "2030-01-05".
    const textOf = ({ title, content, responsePerson, startTime, endTime }: Partial<ImportantInstruction>) =>
      [title, content ?? '', responsePerson, startTime?.slice(0, 10), endTime?.slice(0, 10)].join('\n');
    const published = await lastValueFrom(queryInstructions(this.api, this.enterpriseId));
    return published.find((one) => textOf(one) === textOf(sent));
  }
}
