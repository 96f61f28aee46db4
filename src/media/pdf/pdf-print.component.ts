/*
 * Finds the address of one document and uses it for three things: the viewer in the frame,
 * printing and sharing. Each change of the inputs leads to `show`, directly or, for an outside
 * address in the native shell, after a copy has been fetched. All of them ask `findAddress` anew
 * at the moment of use, so once a copy exists they work on that copy.
 */
import { Component, DestroyRef, Input, inject, type OnChanges } from '@angular/core';
import { DomSanitizer, type SafeResourceUrl } from '@angular/platform-browser';
import { Capacitor } from '@capacitor/core';
import { concatMap, defer, tap, type Observable } from 'rxjs';
import { DocumentServers } from '@app/api/station/document-servers';
import { fileAddress, renewed } from '@app/api/stored-file';
import { UrlEncryption } from '@app/core/connection/url-encryption';
import { Dialogs } from '@app/core/dialogs';
import { Velmor } from '@app/core/velmor';
import { fetchFile, fetchFromShell } from '@app/platform/files/fetch-file';
import { printHtml } from '@app/platform/files/print-html';
import { shareFile } from '@app/platform/files/share-file';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { displayAddress } from '../files/display-address';
import { documentFile } from './document-file';
import { drawPrintPages } from './draw-print-pages';

const VIEWER = 'assets/viewer/web/viewer.html?file=';

/** A PDF document: at an address, or a stored file on the file server or on the document server at `index`. */
@Component({
  selector: 'pdf-print',
  imports: [LoadState],
  template: `
    @if (trustedPic) {
      <iframe title="文档" [src]="trustedPic"></iframe>
    } @else if (copy.state !== 'idle') {
      <load-state [of]="copy" />
    }
  `,
  styles: `
    :host {
      display: block;
      height: 100%;
    }
    iframe {
      display: block;
      width: 100%;
      height: 100%;
      border: 0;
    }
  `,
})
export class PdfPrintComponent implements OnChanges {
  /** An address outside the app's servers. */
  @Input() externalUrl?: string | null;
  /** Any address, also one that was encoded to be part of another. */
  @Input() pic?: string | null;
  /**
   * Used only when there is no address; `index` then picks the server.
   */
  @Input() uniqueId?: string | null;
  @Input() index?: number | null;

  trustedPic?: SafeResourceUrl;

  private readonly servers = inject(DocumentServers);
  private readonly dialogs = inject(Dialogs);
  private readonly sanitizer = inject(DomSanitizer);

  /** An outside server may keep its document from the web view: in the shell a copy of it is shown. */
  protected readonly copy = loader(() =>
    defer(() => fetchFromShell(this.findAddress())).pipe(
      tap((content) => {
        // Must be set before `show`, which would otherwise find the outside address again.
        this.copyAddress = URL.createObjectURL(content);
        this.show();
      }),
    ),
  );
  /**
   * Object URL of the fetched copy. While it is set, it goes before every input.
   */
  private copyAddress = '';

  constructor() {
    // The browser keeps the copy in memory until its object URL is revoked.
    inject(DestroyRef).onDestroy(() => URL.revokeObjectURL(this.copyAddress));
  }

  ngOnChanges(): void {
    if (this.externalUrl && Capacitor.isNativePlatform()) this.copy.load();
    else this.show();
  }

  print(): void {
    // `defer` turns an exception from `findAddress` into an error of the stream, so that it ends
    // in the toast like a failed download.
    this.act(
      defer(() => drawPrintPages(this.findAddress())),
      (pages) => printHtml(pages, 'PDF'),
      '打印失败，请重试',
    );
  }

  share(name: string): void {
    this.act(
      defer(() => fetchFile(this.findAddress())),
      async (content) => {
        // The name shared is that of the file made here, not the `name` passed in.
        const file = await documentFile(content, name);
        await shareFile(file, file.name, file.name);
      },
      '分享失败，请重试',
    );
  }

  /** Asks what to do with the document. */
  offer(name: string): void {
    const choices = [
      { text: '分享', value: () => this.share(name) },
      { text: '打印', value: () => this.print() },
    ];
    // The value of a choice is itself the action, so it only has to be called.
    this.dialogs.choose(choices).subscribe((act) => act());
  }

  private show(): void {
    // Emptied first, so that a failure does not leave the previous document in the frame.
    this.trustedPic = undefined;
    try {
      const address = this.findAddress();
      // Without an address there is no frame. Otherwise the address is encoded to stay one
      // parameter: `?id=1&no=2` becomes `%3Fid%3D1%26no%3D2`. Angular refuses a plain string as a
      // frame's source, hence the bypass.
      if (address)
        this.trustedPic = this.sanitizer.bypassSecurityTrustResourceUrl(VIEWER + encodeURIComponent(address));
    } catch (error) {
      this.fail(error, (error as Error).message);
    }
  }

  /**
   * `concatMap` waits for the promise of `act`, so a failure in preparing and one in printing or
   * sharing both arrive at the same handler.
   */
  private act<T>(preparation: Observable<T>, act: (prepared: T) => Promise<void>, failure: string): void {
    preparation
      .pipe(this.dialogs.loading('加载中...'), concatMap(act))
      .subscribe({ error: (error) => this.fail(error, failure) });
  }

  private fail(error: unknown, message: string): void {
    Velmor.error()(error);
    this.dialogs.toast(message);
  }

  private findAddress(): string {
    const address = this.copyAddress || this.externalUrl || this.pic;
    // An address encoded whole has no slash left, as each became `%2F`; only such a one is
    // decoded. Decoding a plain address would damage the escapes that belong to it.
    if (address) return renewed(displayAddress(address.includes('/') ? address : decodeURIComponent(address)));
    if (!this.uniqueId) return '';
    // Compared with null and undefined, since 0 is a valid index: it means the first document
    // server, not the file server.
    return this.index === null || this.index === undefined
      ? UrlEncryption.encryption(fileAddress(Velmor.file, this.uniqueId))
      : this.servers.at(this.index).contentAddress(this.uniqueId);
  }
}
