/*
 * Lets the user pick a hazard source for a chip or code and keeps the result among the phone's own
 * bindings. The loader groups the region's devices under their types, and the picker sets its
 * marks on those same row objects. The page therefore remembers just the chosen type and finds the
 * source by its mark when the user confirms. What follows a save depends on who opened the page.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map } from 'rxjs';
import type { SafetyDevice } from '@app/api/v2/safety/safety-patrol.model';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { sender } from '@app/widgets/sender';
import { RECORDED } from '../store/hazard.model';
import type { LocalDanger } from '../store/local-danger';
import { DangerTargetSelectComponent, type LevelRow } from './danger-target-select.component';

interface HazardType {
  id: string;
  name: string;
  children: (SafetyDevice & { $$selected?: boolean })[];
}

/** Binds a chip or code that was read to one of the region's hazard sources. */
@Component({
  selector: 'danger-type-select',
  imports: [DangerTargetSelectComponent, IonButton, IonContent, LoadState, PageHeader],
  template: `
    <page-header title="危险源信息" (back)="back()">
      <ion-button (click)="confirm()">确定</ion-button>
    </page-header>
    <ion-content>
      @if (types.value.length) {
        <danger-target-select
          childFild="children"
          nameFild="name"
          IdFild="id"
          [items]="types.value"
          (selects)="selectItems($event)"
        />
      }
      <load-state [of]="types" empty="此区域暂无危险源" />
    </ion-content>
  `,
})
export default class DangerTypeSelectPage implements OnInit {
  local!: LocalDanger;
  chipId!: string;
  /** The binding whose place the new one takes. */
  item?: SafetyDevice;
  /**
   * Not used here, but handed on to the list page, whose way back depends on it.
   */
  fromDesk?: boolean;
  /** The list of bindings has opened it. */
  to?: 'list';

  private readonly nav = inject(Navigator);
  private readonly sending = sender();
  private chosenType?: HazardType;

  /**
   * Both look-ups must finish before a value appears. Types without a device are dropped: with
   * types A and B and two devices whose libraryId is A, the picker gets A alone, with two
   * children.
   */
  readonly types = loader<HazardType[]>(
    () =>
      forkJoin([this.local.hazardTypes(), this.local.LocalSafeDevices.findAll()]).pipe(
        map(([types, devices]) =>
          types
            .map(({ id, name }) => ({ id, name, children: devices.filter(({ libraryId }) => libraryId === id) }))
            .filter(({ children }) => children.length),
        ),
      ),
    [],
  );

  ngOnInit(): void {
    this.types.load();
  }

  /**
   * The picker has two levels, so its path holds one row, the type. Going back a level there wipes
   * the marks, so a type left over here yields no source in confirm.
   */
  selectItems([type]: LevelRow[]): void {
    this.chosenType = type as HazardType;
  }

  back(): void {
    Velmor.events.emit('offline:refresh', {});
    this.nav.close();
  }

  /** The old binding goes and the new one comes in one step. */
  confirm(): void {
    const source = this.chosenType?.children.find(({ $$selected }) => $$selected);
    if (!source) return toast('未选择信息');
    const { local, item, chipId, fromDesk } = this;
    // Removing the source's earlier row as well keeps ids unique. If item is a, source is b and
    // the rows are a, b and c, the result is c and the new b.
    const replace = (rows: SafetyDevice[]) => [
      ...rows.filter(({ id }) => id !== item?.id && id !== source.id),
      binding(source, chipId),
    ];
    this.sending
      .run(() => local.localSafeDevice.local.edit(replace), { failed: '保存失败' })
      .subscribe(() => {
        // The list lies right below when it opened this page, so closing is enough; otherwise it
        // is pushed on top.
        if (this.to === 'list') this.nav.close();
        else this.nav.push(() => import('./safe-device-list.page'), { local, fromDesk });
      });
  }
}

/**
 * Copies named fields instead of spreading the source, so the picker's mark and the source's
 * former chipId don't reach the store.
 */
function binding(source: SafetyDevice, chipId: string): SafetyDevice {
  const { id, qrCode, name, regionId, regionName, libraryId, libraryName } = source;
  const { categoryId, categoryName, partnerID, partnerName } = source;
  return {
    ...{ id, qrCode, name, regionId, regionName, libraryId, libraryName },
    ...{ categoryId, categoryName, partnerID, partnerName },
    state: RECORDED,
    chipId,
  };
}
