/*
 * Shows the offline records of one package and starts their upload. `local` is looked up once from
 * the inputs, and the list component reads through it. `upload` cleans up, reloads the list and
 * asks, then `send` hands the package to the shared PackageTransfers. The `ended` stream of those
 * transfers reloads the list, and `send` waits for that reload before it decides whether the page
 * may close.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type AfterViewInit,
  type OnInit,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { concatMap, defer, filter } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import type { PackageRegion } from '@app/core/local/packages/package.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { onPageEntered } from '../../page-entered';
import { PageHeader } from '../../page-header.component';
import { PackageProgress } from '../package-progress.component';
import { PackageTransfers } from '../package-transfers';
import { OfflineListComponent } from './offline-list.component';
import { OfflineRecords } from './offline-records';
import type { RecordedItem } from './recorded-items';

/** The new list is shown for a moment before the page closes, in milliseconds. */
const CLOSING_TIME = 100;

/**
 * The whole page on which a business lists what was recorded in one package. The business's own page holds only this, its
 * package list and what it opens. After an upload it answers "up", unless something is left or put aside.
 */
@Component({
  selector: 'region-records',
  imports: [IonButton, IonContent, OfflineListComponent, PackageProgress, PageHeader],
  template: `
    <page-header [title]="title || region.name">
      @if (progress; as text) {
        <package-progress [text]="text" />
      } @else if (canUpload && (list.data.length || list.hasOffline)) {
        <ion-button (click)="upload()">上传</ion-button>
      }
    </page-header>
    <ion-content>
      <offline-list #list [local]="local" [isSending]="!!progress" (selected)="selected.emit($event)" />
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class RegionRecords implements OnInit, AfterViewInit {
  @Input({ required: true }) region!: PackageRegion;
  @Input() title?: string;
  @Input({ required: true }) locals!: LocalPackages<LocalMeasure>;
  @Input() canUpload = true;

  @Output() readonly selected = new EventEmitter<RecordedItem>();

  local!: LocalMeasure;

  @ViewChild(OfflineListComponent) private readonly list!: OfflineListComponent;
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly transfers = inject(PackageTransfers);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly destroyed = inject(DestroyRef);
  /**
   * The latest reload begun by the end of a transfer, which `send` awaits; undefined until then.
   */
  private reloaded?: Promise<void>;

  ngOnInit(): void {
    this.local = this.locals.getItem(this.region.id);
  }

  /**
   * Needs the view: `list` is resolved only now, and both callbacks use it. The filter compares
   * the business model, not the package, so the end of a transfer for another package of the same
   * business reloads this list too.
   */
  ngAfterViewInit(): void {
    onPageEntered(this.host, () => void this.list.init());
    // Also of an upload that began on another page.
    this.transfers.ended
      .pipe(
        filter((model) => model === this.locals.model),
        takeUntilDestroyed(this.destroyed),
      )
      .subscribe(() => (this.reloaded = this.list.init()));
  }

  /**
   * An empty or missing text means that nothing is being sent. Any other text takes the place of
   * the upload button, so that no second upload starts from here.
   */
  get progress(): string | undefined {
    return this.transfers.progress(this.locals, this.region.id);
  }

  /**
   * The steps run strictly in turn: the list and `hasOffline` have to be read after `dropEmpty`,
   * or they could still count records that it removes.
   */
  upload(): void {
    defer(() => new OfflineRecords(this.local).dropEmpty())
      .pipe(
        concatMap(() => this.list.init()),
        concatMap(() => this.local.hasOffline()),
      )
      .subscribe({
        next: (isWaiting) => {
          if (isWaiting) this.dialogs.confirm('是否上传数据？', { ok: '上传' }).subscribe(() => void this.send());
          else void this.local.whyHeld().then((why) => toast(why ?? '未找到要上传的数据'));
        },
        error: Velmor.error(() => toast('上传失败')),
      });
  }

  private async send(): Promise<void> {
    const isSent = await this.transfers.upload(this.locals, this.region, this.region);
    // Without this wait the rows checked below could still be those from before the upload.
    await this.reloaded;
    const { data, dataStash } = this.list;
    // With no rows in `data` but one in `dataStash`, the page stays open even after a successful
    // upload.
    if (isSent && !data.length && !dataStash.length) setTimeout(() => this.nav.close('up'), CLOSING_TIME);
  }
}
