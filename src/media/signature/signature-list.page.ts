import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';

/** The signatures of one role, data addresses of pictures. Hands them back by the event "getsignature" when it closes. */
@Component({
  selector: 'signature-list',
  imports: [EmptyState, IonButton, IonContent, PageHeader],
  template: `
    <page-header title="签名管理" (back)="close()"><ion-button (click)="goSignature()">新增</ion-button></page-header>
    <ion-content>
      <div class="list">
        @for (signature of signatureItem; track $index) {
          <div class="row">
            <img alt="签名" [src]="signature" />
            <ion-button fill="clear" color="danger" (click)="delete($index)">删除</ion-button>
          </div>
        }
      </div>
      @if (!signatureItem.length) {
        <empty-state text="暂无签名" icon="qv-record-c" />
      }
    </ion-content>
  `,
  styles: `
    .row {
      justify-content: space-between;
    }
    img {
      width: 200px;
      height: 200px;
      object-fit: contain;
    }
  `,
})
export default class SignatureListPage implements OnInit, OnDestroy {
  /** The opener's own list, which is changed in place. */
  sendSignature?: string[];
  /** Accepted from the pages that give it: the role's attachment group. */
  group?: string;

  signatureItem: string[] = [];

  private readonly nav = inject(Navigator);
  private isHandedBack = false;

  ngOnInit(): void {
    this.signatureItem = this.sendSignature ?? [];
    Velmor.events.on('signature', this.getsignature, this);
  }

  /** The phone's own back button closes the page as well. */
  ngOnDestroy(): void {
    Velmor.events.un('signature', this.getsignature, this);
    this.handBack();
  }

  goSignature(): void {
    this.nav.push(() => import('./signature-pad.page'));
  }

  getsignature(signature: string): void {
    this.signatureItem.push(signature);
  }

  delete(index: number): void {
    this.signatureItem.splice(index, 1);
  }

  close(): void {
    this.nav.close();
    this.handBack();
  }

  private handBack(): void {
    if (this.isHandedBack) return;
    this.isHandedBack = true;
    Velmor.events.emit('getsignature', this.signatureItem);
  }
}
