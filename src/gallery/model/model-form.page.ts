/*
 * Fills in the reply to one message and stores it on the phone. Everything works on a single reply
 * object: ngOnInit builds it, the picker and the scanner write into it, and save stores it through
 * the package that the opener handed over. The watcher for unsaved changes follows the same object
 * and also supplies the number of photos, which is why saving begins by asking it.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom } from 'rxjs';
import type { PushMessage } from '@app/api/v2/messages/push.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { CodeScanner } from '@app/widgets/code-scanner.service';
import { DateField } from '@app/widgets/dates/date-field.component';
import { TimelineEntry } from '@app/widgets/display/timeline-entry.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { replyGroup, type LocalReplies, type Reply } from './local-replies';

/**
 * Keys count from 1 in the order of the names, so the third name gets 3.
 */
const PEOPLE = ['吴小军', '马建华', '陈志强'].map((value, index) => ({ key: index + 1, value }));

/** A form to copy from: each kind of field, photos, what is missing, a history, and saving on the phone. */
@Component({
  selector: 'model-form',
  imports: [DateField, FormsModule, ImagesCameraComponent, IonButton, IonContent, IonFooter, PageHeader, TimelineEntry],
  templateUrl: './model-form.page.html',
})
export default class ModelFormPage implements OnInit {
  /**
   * The opener must set the message and the package before ngOnInit runs; only the stored reply
   * may be left out.
   */
  message!: PushMessage;
  local!: LocalReplies;
  /** The reply that waits for its upload. */
  stored?: Reply;

  reply!: Reply;
  /** What is missing is marked only after a try. */
  isTried = false;
  readonly userName = Velmor.user?.displayName;
  readonly now = new Date();
  /**
   * Passed as a function because the package is not set yet when the fields are initialised.
   */
  readonly changes = new UnsavedChanges(() => this.local.files);

  private readonly nav = inject(Navigator);
  private readonly scanner = inject(CodeScanner);
  private readonly sending = sender();

  ngOnInit(): void {
    const id = String(this.message.id);
    // The stored reply is spread last, so its values win over the blank ones; when there is none,
    // the spread adds nothing. The result is a new object, so typing into the form leaves the
    // stored one as it was.
    this.reply = { id, taskId: this.message.extrasContent.taskId ?? '', device: '', remark: '', ...this.stored };
    this.changes.watch(() => this.reply);
    this.changes.keep(this, 'reply', { of: id, isNew: !this.stored, group: replyGroup });
  }

  /**
   * Names one gap at a time, the person before the day, and undefined when both are there. Photos
   * are not covered, because their number arrives asynchronously; save adds that check.
   */
  get missing(): string | undefined {
    if (!this.reply.person) return '请选择整改责任人';
    return this.reply.day ? undefined : '请选择计划完成时间';
  }

  choosePerson(): void {
    const params = { title: '整改责任人', data: PEOPLE, sel: this.reply.person?.key };
    openPicker(this.nav, 'OptionSelectPage', params).subscribe((person) => (this.reply.person = person));
  }

  scan(): void {
    this.scanner.scan().subscribe((code) => (this.reply.device = code));
  }

  save(): void {
    this.isTried = true;
    // firstValueFrom subscribes at once, so it is wrapped in a function: a form that fails the
    // checks below writes nothing.
    const write = () => firstValueFrom(this.local.replies.addOrUpdate(this.reply));
    this.changes.count().subscribe({
      next: (photos) => {
        // A missing person or day is reported before missing photos. With both chosen and a count
        // of 0, the user is asked for a photo.
        const missing = this.missing ?? (photos ? undefined : '请拍摄现场照片');
        if (missing) return toast(missing);
        this.sending
          .run(() => this.changes.keptBy(write), { done: '保存成功', failed: '保存失败' })
          .subscribe(() => this.nav.close(true));
      },
      error: notLoaded(),
    });
  }
}
