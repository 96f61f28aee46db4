import { Directive, inject, type OnInit } from '@angular/core';
import { lastValueFrom, map, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { approvalItems } from '@app/api/station/approval-items';
import type { DocumentServer } from '@app/api/station/document-server';
import { DocumentServerIndex, DocumentServers } from '@app/api/station/document-servers';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ApprovalTab, type ApprovalItem } from '@app/api/v2/messages/approval.model';
import type { EngineeringPost } from '@app/api/v2/organisation/engineering.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { AuthService } from '@app/core/user/auth-service';
import { Velmor } from '@app/core/velmor';
import { AttachmentSources } from '@app/media/files/attachment-sources';
import { listen } from '@app/widgets/listen';
import { loader } from '@app/widgets/loading/loader';
import { sender } from '@app/widgets/sender';
import { currentActor } from '../station/actor';
import { SignOff, type SignOffVariant } from './sign-off';

/** The page of a paper that is signed for. Its screen is `<sign-block>` around the paper's fields. */
@Directive()
export abstract class SignedPage<Paper> implements OnInit {
  item!: ApprovalItem;
  /** `ApprovalTab` */
  filter?: number;
  engSource: EngineeringPost[] = [];

  server!: DocumentServer;
  signOff!: SignOff<Paper>;
  /** Of the signature. Nothing can be signed until the paper has loaded. */
  group?: string;
  /** The unit may not sign, for want of an approved delivery confirmation. */
  autograph = false;
  signatureShow = false;
  /** How many signatures wait on the phone. */
  isSignatured = 0;
  /** Until it has been signed for during this visit. */
  ifnopdf = true;
  /** 签 收 can be tapped before there is a signature. */
  readonly offersUnsigned: boolean = false;

  protected abstract readonly variant: SignOffVariant<Paper>;
  protected readonly api = inject(Api);
  protected readonly nav = inject(Navigator);
  private readonly actor = currentActor();
  private readonly auth = inject(AuthService);
  private readonly servers = inject(DocumentServers);
  private readonly attachments = inject(AttachmentSources);
  private readonly sending = sender();
  private readonly generating = sender();
  private owesSignature = false;

  readonly paper = loader(() => this.fetch().pipe(tap((paper) => (this.group = this.variant.group(paper, this.item)))));

  constructor() {
    listen('signature', () => this.refresh());
  }

  /** Yields all that the sign-off will send back, or fails. */
  protected abstract fetch(): Observable<Paper>;

  ngOnInit(): void {
    const station = this.variant.station(this.servers, this.item);
    this.server = station.server;
    this.signOff = new SignOff(this.api, this.sending, this.variant, this.item, station, () => this.isHandled());
    this.signOff.owesSignature().then((owes) => (this.owesSignature = owes), Velmor.error());
    if (this.server.index >= 0) this.paper.load();
  }

  get awaitsSignature(): boolean {
    return (this.filter === ApprovalTab.Pending || this.owesSignature) && this.ifnopdf;
  }

  /** The button that signs for the paper is off. */
  ifdisabled(): boolean {
    return !this.group || this.autograph || !(this.isSignatured || this.offersUnsigned);
  }

  async signature(): Promise<void> {
    if (!this.group || !this.awaitsSignature || this.autograph) return;
    if (await this.signOff.hasArrived(this.group)) toast('签名已上传，请点击“签 收”完成签收');
    else this.signatureShow = true;
  }

  cancelOutPut(): void {
    this.signatureShow = false;
  }

  signatured(drawing: string | null): void {
    if (!drawing) return;
    this.signOff
      .keep(this.group!, drawing)
      .subscribe({ next: () => this.refresh(), error: Velmor.error(() => toast('签名保存失败，请重试')) });
  }

  refresh(): void {
    if (this.group) this.attachments.changes.next({ group: this.group, by: this });
  }

  sure(): void {
    if (!this.isSignatured) return toast('请签名');
    this.signOff.send(this.paper.value!, this.actor()).subscribe(() => {
      this.ifnopdf = false;
      if (this.variant.closes) this.nav.close(true);
    });
  }

  private isHandled(): Observable<boolean> {
    const approvals = this.servers.at(DocumentServerIndex.Approvals);
    return approvalItems(approvals, this.auth.current()!, this.engSource, ApprovalTab.Handled).pipe(
      map((items) => items.some(({ bid }) => bid === this.item.bid)),
    );
  }

  /** Has the station make a PDF, and shows it. */
  protected showPdf(path: string, query?: Record<string, string>): void {
    const { server } = this;
    this.generating
      .run(async () => found(await lastValueFrom(server.get<FileRecord>(path, query))), { failed: '文件生成失败' })
      .subscribe((item) =>
        this.nav.push(() => import('@app/media/pdf/document-detail-pdf.component'), {
          item,
          index: server.index,
          uri: server.address,
        }),
      );
  }
}

/** A server answers "no such record" with nothing, or with something that is no record. */
export function found<Row extends { id: string }>(answer: Row | null | undefined): Row {
  if (!answer?.id) throw new Error('the document server has no such record');
  return answer;
}
