/*
 * Loads one acceptance with its details and measured values and prepares it as a form with photos
 * and signature slots. `sheet` turns the first record of the answer into rows and facts, and the
 * handlers open measured values in a popover or a slot in the list of signatures. The matter id
 * ties these together: it selects the record, the photo group and the signature groups, so it must
 * be set before the page initializes.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { darkened } from '@app/theme/contrast';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { equipmentPhotoGroup } from '../equipment/equipment-acceptance';
import { acceptanceSheet } from './acceptance-sheet';
import { MeasuredValuesPopover } from './measured-values-popover.component';

/** A slot's id is its position. The contractor's roles sign in pairs. */
const ROLES = [
  ...['专项方案编制人', '项目技术负责人', '项目负责人']
    .flatMap((name) => [name, name])
    .map((name) => ({ name, isWhole: false })),
  ...['专业监理工程师', '总监理工程师'].map((name) => ({ name, isWhole: true })),
];

/** One acceptance of equipment as its printed form. The signatures are held only while it is open. */
@Component({
  selector: 'equipment-acceptance-detail',
  imports: [ImagesCameraComponent, IonContent, LoadState, PageHeader],
  templateUrl: './equipment-acceptance-detail.page.html',
  styleUrl: '../record-table/ruled-sheet.css',
  styles: `
    .signers {
      display: flex;
      flex-wrap: wrap;
      gap: 1px;
      padding-block: 1px;
      background: var(--line-strong);
    }
    .signers button {
      flex: 1 0 40%;
      min-width: 0;
      padding-inline: 12px;
      background: var(--surface);
      font-size: 14px;
    }
    .signers span {
      display: flex;
      align-items: center;
      height: 50px;
      overflow-x: auto;
    }
    .signers .whole {
      flex-basis: 100%;
    }
    .whole .signed {
      height: 100px;
    }
    img {
      height: 100%;
    }
  `,
})
export default class EquipmentAcceptanceDetailPage implements OnInit {
  /**
   * A caller may hand over a whole acceptance row, since only `matterId` is read here.
   */
  navData!: { matterId: string };
  /** The name of the project. */
  region?: string;

  /**
   * Keyed by slot id as `img0`, `img1` and so on. A slot has no entry until it is opened for the
   * first time.
   */
  readonly signatures: Record<string, string[] | undefined> = {};
  /**
   * The arrow reads `navData` and `region` at load time, when they have been set. Details and
   * values are both requested because the rows are built from the two. An empty answer gives
   * undefined instead of a sheet.
   */
  readonly sheet = loader(() =>
    this.api.reports
      .queryEquipmentAcceptanceDetails(Velmor.enterpriseId, this.navData.matterId, 'details,values')
      .pipe(map((records) => (records?.[0] ? acceptanceSheet(records[0], this.region) : undefined))),
  );

  /**
   * Ids 0 to 5 are the contractor's slots, two for each role; 6 and 7 are the whole ones.
   * Reordering the roles would therefore move signatures to other groups.
   */
  protected readonly roles = ROLES;
  protected readonly blue = darkened('#5894d8');
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);

  ngOnInit(): void {
    this.sheet.load();
  }

  get groupId(): string {
    return equipmentPhotoGroup(this.navData.matterId);
  }

  /**
   * Takes the `measured` list of one row of the sheet; the popover reads the same `value` key.
   */
  showData(event: Event, data: { value: string }[]): void {
    this.dialogs.popover(event, MeasuredValuesPopover, { data });
  }

  /** The list of signatures works on the slot's own images. */
  goSignature(id: number): void {
    // For slot 6 the array is created under `img6` on the first visit and handed over again on
    // later ones, with a group that ends in `-signature-6`. It has to be stored by `??=`: with a
    // fresh array each time, the page would not hold what was signed.
    this.nav.push(() => import('@app/media/signature/signature-list.page'), {
      sendSignature: (this.signatures[`img${id}`] ??= []),
      group: `${this.navData.matterId}-signature-${id}`,
    });
  }
}
