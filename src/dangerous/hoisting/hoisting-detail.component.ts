import { Component, inject, ViewChild, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom } from 'rxjs';
import { DemolitionState, type HoistingMachine } from '@app/api/v2/safety/hoisting.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DateField } from '@app/widgets/dates/date-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { leavePage } from '../leave-page';
import { dismantlingGroup, machineGroup } from '../store/photo-groups';
import type { LocalHoisting } from './local-hoisting';

const { Standing, Dismantled } = DemolitionState;

/** Confirms, on the phone, whether a machine is taken down. */
@Component({
  selector: 'hoisting-detail',
  imports: [DateField, ImagesCameraComponent, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  templateUrl: './hoisting-detail.component.html',
  styles: `
    .chips {
      margin: -6px 0;
      padding: 0;
    }
    .chip {
      flex: 1;
    }
  `,
})
export default class HoistingDetailComponent implements OnInit {
  /** The machine. */
  regions!: HoistingMachine;
  local!: LocalHoisting;

  isDismantled = false;
  demolitionTime?: string;
  readonly opened = loader(() => this.open());

  @ViewChild('camera') private readonly camera?: ImagesCameraComponent;
  private readonly nav = inject(Navigator);
  private readonly sending = sender();
  private readonly changes = new UnsavedChanges(() => this.local.files);

  ngOnInit(): void {
    this.opened.load();
  }

  get group(): string {
    return dismantlingGroup(this.regions.id);
  }

  get registerGroup(): string {
    return machineGroup(this.regions.id);
  }

  /** 0 是, 1 否. */
  suredismantle(index: number): void {
    this.isDismantled = index === 0;
  }

  sure(): void {
    // The widget tells its count only a moment after it has changed.
    if (!this.camera?.imgsContainer.length) return toast('请选择照片');
    this.sending.run(() => this.save(), { done: '保存成功', failed: '保存失败' }).subscribe(() => this.nav.close());
  }

  close(): void {
    leavePage(this.changes);
  }

  private async open(): Promise<void> {
    const waiting = await firstValueFrom(this.local.localHoistingRecordUp.get(this.regions.id));
    await this.changes.open(this.group, !waiting);
    const { demolitionTime, demolitionState } = waiting ?? this.regions;
    this.demolitionTime = demolitionTime;
    this.isDismantled = Number(demolitionState ?? Standing) !== Standing;
    this.changes.watch(() => [this.isDismantled, this.demolitionTime]);
  }

  private async save(): Promise<void> {
    const { demolitionTime } = this;
    const demolitionState = this.isDismantled ? Dismantled : Standing;
    const confirmed = { demolitionTime, demolitionState };
    await this.changes.keptBy(() => firstValueFrom(this.local.confirm(this.regions, confirmed)));
  }
}
