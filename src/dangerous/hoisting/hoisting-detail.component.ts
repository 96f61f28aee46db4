/*
 * Lets the user state whether a machine is taken down and since when, and keeps the answer in the
 * local table that the list page passed in as `local`. Loading fills `draft` from a waiting
 * confirmation or else from the machine; the choice and the date then change the draft. Saving
 * first counts the photos, then writes the draft through `local.confirm` and closes the page.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { firstValueFrom } from 'rxjs';
import { DemolitionState, type DismantleConfirmation, type HoistingMachine } from '@app/api/v2/safety/hoisting.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { DateField } from '@app/widgets/dates/date-field.component';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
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

  /**
   * Unset until `open` has read the local table, so nothing may touch it before `opened` has
   * loaded.
   */
  draft!: Pick<DismantleConfirmation, 'demolitionState' | 'demolitionTime'>;
  readonly opened = loader(() => this.open());
  /**
   * The files are asked for through a function because `local` is not yet set when this field is
   * initialised.
   */
  readonly changes = new UnsavedChanges(() => this.local.files);

  /**
   * `suredismantle` gets an index into this list, so the order here decides what is stored: 0
   * means `Dismantled`, 1 means `Standing`.
   */
  protected readonly states = [
    { name: '是', state: Dismantled },
    { name: '否', state: Standing },
  ];
  private readonly nav = inject(Navigator);
  private readonly sending = sender();

  ngOnInit(): void {
    this.opened.load();
  }

  get registerGroup(): string {
    return machineGroup(this.regions.id);
  }

  suredismantle(index: number): void {
    this.draft.demolitionState = this.states[index].state;
  }

  /**
   * Without a photo the user only gets a message and nothing is written. `write` is passed on as a
   * function, so the confirmation isn't stored before `keptBy` calls it. The page closes only
   * after the run has answered.
   */
  sure(): void {
    const write = () => firstValueFrom(this.local.confirm(this.regions, this.draft));
    this.changes.count().subscribe({
      next: (photos) => {
        if (!photos) return toast('请选择照片');
        this.sending
          .run(() => this.changes.keptBy(write), { done: '保存成功', failed: '保存失败' })
          .subscribe(() => this.nav.close());
      },
      error: notLoaded(),
    });
  }

  close(): void {
    leavePage(this.changes);
  }

  private async open(): Promise<void> {
    // A confirmation that still waits for upload is newer than what the package says of the
    // machine, so it wins.
    const waiting = await firstValueFrom(this.local.localHoistingRecordUp.get(this.regions.id));
    const { demolitionTime, demolitionState } = waiting ?? this.regions;
    // A missing state counts as `Standing`, and a state given as text is compared as a number.
    // Anything else becomes `Dismantled`, so the draft holds one of the two states offered.
    const isStanding = Number(demolitionState ?? Standing) === Standing;
    this.draft = { demolitionTime, demolitionState: isStanding ? Standing : Dismantled };
    // The draft must be assigned before this, since the callback reads `this.draft`.
    this.changes.watch(() => this.draft);
    const { id } = this.regions;
    this.changes.keep(this, 'draft', { of: id, isNew: !waiting, group: () => dismantlingGroup(id) });
  }
}
