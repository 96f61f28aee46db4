import {
  Component,
  ElementRef,
  EventEmitter,
  Input,
  Output,
  ViewChild,
  inject,
  type AfterViewInit,
} from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LocalPackages } from '@app/core/local/packages/local-packages';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PullRefresh, type Refresher } from '../loading/pull-refresh.component';
import { onPageEntered } from '../page-entered';
import { PageHeader } from '../page-header.component';
import { OfflinePackageComponent } from './offline-package.component';
import type { OpenedRegion } from './opened-region.model';
import { UploadPackageComponent } from './upload-package.component';

/** The new tab's list needs this long to be there, in milliseconds. */
const TAB_CHANGE = 300;

/**
 * The whole page on which a business manages its offline packages. The business's own page holds only this, its package
 * list and what it opens; its content becomes buttons of the header:
 * `<package-screen [local]="local" [isPop]="isPop" (selected)="open($event)" />`
 */
@Component({
  selector: 'package-screen',
  imports: [IonContent, OfflinePackageComponent, PageHeader, PullRefresh, UploadPackageComponent],
  template: `
    <page-header [title]="title" (back)="back()">
      <ng-content />
      @if (uploads) {
        <div class="nav-tabs" belowTitle>
          <button [class.active]="list === 'list'" (click)="list = 'list'">离线包</button>
          <button [class.active]="list === 'upload'" (click)="list = 'upload'">待上传</button>
        </div>
      }
    </page-header>
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      @if (list === 'list') {
        <offline-package #shown [local]="local" [current]="current" (selected)="goto($event)" />
      } @else {
        <upload-package #shown [local]="local" [deletesPackage]="uploads === 'package'" (selected)="goto($event)" />
      }
    </ion-content>
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class PackageScreen implements AfterViewInit {
  @Input() title = '项目列表';
  @Input({ required: true }) local!: LocalPackages<any>;
  /** The page was opened to pick a region: it closes with it. One in which something waits comes marked `isPending`. */
  @Input() isPop?: boolean;
  /** The id of the region on which the page works that has opened this one. */
  @Input() current?: string;
  /** A second tab shows where something waits. It tells what a deletion there takes: the "package" or only its "records". */
  @Input() uploads?: 'package' | 'records';
  /** The event with which the page is left. */
  @Input() leaving: '' | 'offline:refresh' | 'three-level-inspection-offline:refresh' = 'offline:refresh';

  @Output() readonly selected = new EventEmitter<OpenedRegion>();
  /** A region of the second tab. */
  @Output() readonly pending = new EventEmitter<OpenedRegion>();

  @ViewChild('shown') private readonly shown?: OfflinePackageComponent;
  private readonly nav = inject(Navigator);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private tab: 'list' | 'upload' = 'list';

  ngAfterViewInit(): void {
    onPageEntered(this.host, () => this.doRefresh());
  }

  get list(): 'list' | 'upload' {
    return this.tab;
  }
  set list(tab) {
    this.tab = tab;
    setTimeout(() => this.doRefresh(), TAB_CHANGE);
  }

  doRefresh(refresher?: Refresher): void {
    this.shown?.doRefresh(refresher);
  }

  goto(region: OpenedRegion): void {
    const isPending = this.list === 'upload';
    if (this.isPop) this.nav.close(isPending ? { region, isPending } : region);
    else (isPending ? this.pending : this.selected).emit(region);
  }

  back(): void {
    if (this.leaving) Velmor.events.emit(this.leaving, {});
    this.nav.close();
  }
}
