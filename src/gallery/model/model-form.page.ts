import { Component, inject } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { Api } from '@app/api/api';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { CodeScanner } from '@app/widgets/code-scanner.service';
import { DateField } from '@app/widgets/dates/date-field.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';

const PEOPLE = ['吴小军', '马建华', '陈志强'].map((value, index) => ({ key: index + 1, value }));

/** A form to copy from: each kind of field, what is missing, a history, and sending in steps. Answers true when sent. */
@Component({
  selector: 'model-form',
  imports: [DateField, FormsModule, IonButton, IonContent, IonFooter, PageHeader, TimelineEntry],
  templateUrl: './model-form.page.html',
})
export default class ModelFormPage {
  message!: PushMessage;

  person?: (typeof PEOPLE)[number];
  day?: string;
  device = '';
  remark = '';
  /** What is missing is marked only after a try. */
  isTried = false;
  readonly userName = Velmor.user?.displayName;
  readonly now = new Date();

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly scanner = inject(CodeScanner);
  private readonly sending = sender();

  get missing(): string | undefined {
    if (!this.person) return '请选择整改责任人';
    return this.day ? undefined : '请选择计划完成时间';
  }

  choosePerson(): void {
    openPicker(this.nav, 'OptionSelectPage', { title: '整改责任人', data: PEOPLE, sel: this.person?.key }).subscribe(
      (person) => (this.person = person),
    );
  }

  scan(): void {
    this.scanner.scan().subscribe((code) => (this.device = code));
  }

  submit(): void {
    this.isTried = true;
    if (this.missing) return toast(this.missing);
    const { id, extrasContent } = this.message;
    const processContent = [this.person!.value, this.day, this.device, this.remark].filter(Boolean).join('，');
    this.sending
      .run(
        async (step) => {
          // Named by what it sends: a text that was changed after a failure is sent again.
          await step(`reply ${processContent}`, () =>
            this.api.push.patchMessageExtendsById(extrasContent.taskId, { processContent }),
          );
          await step('close', () => this.api.push.checkMessage(id));
        },
        { done: '提交成功', failed: '提交失败，请重试' },
      )
      .subscribe(() => this.nav.close(true));
  }
}
