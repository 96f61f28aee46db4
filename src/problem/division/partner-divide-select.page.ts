/*
 * Shows the construction units of the problem's stage as a tree and sends the chosen unit, with a
 * team if one is marked, as the new responsible one. Units load when the page opens, and teams
 * when their unit is first expanded. The marks select and disable live on the nodes themselves:
 * duty and teams set them, and sure reads them back to build the record. The page closes with true
 * after the sending has succeeded.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { stageOf } from '@app/api/region-ids';
import type { ProblemResult } from '@app/api/v2/checks/problem.model';
import { PartnerType, type PartnerUnit, type Team } from '@app/api/v2/organisation/partner.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { sender } from '@app/widgets/sender';
import { changeUnit, sendDivision } from './division-record';

interface Choice {
  select?: boolean;
  disable?: boolean;
}

type TeamNode = Team & Choice;

/**
 * The fields of the unit that the page needs, plus its state on the screen. An empty children
 * means that no teams have been received so far.
 */
interface UnitNode extends Choice, Pick<PartnerUnit, 'id' | 'parentId' | 'aliasName'> {
  expand?: boolean;
  /** Its teams, once it has been opened. */
  children: TeamNode[];
}

/**
 * Copies the unit, so that marks are not written into the API's objects. The name fills a missing
 * or empty alias, because the search looks at aliasName alone.
 */
const nodeOf = ({ id, parentId, name, aliasName }: PartnerUnit): UnitNode => ({
  id,
  parentId,
  aliasName: aliasName || name,
  children: [],
});

/** Gives a problem another responsible unit, and perhaps one of its teams. */
@Component({
  selector: 'partner-divide-select',
  imports: [
    ChoiceMark,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    MoreRows,
    PageHeader,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  templateUrl: './partner-divide-select.page.html',
  styles: `
    .unit {
      display: flex;
    }
    .unit + *,
    .team + .unit {
      border-top: 1px solid var(--line);
    }
    .mark {
      flex: none;
      padding: 0 var(--gap);
    }
    .mark:disabled,
    :disabled choice-mark {
      opacity: 0.5;
    }
    .team {
      padding-left: 32px;
    }
  `,
})
export default class PartnerDivideSelectPage implements OnInit {
  /**
   * Set from the navigation parameters after construction, so it may be read in ngOnInit but not
   * in a field initialiser. The loader reads it inside its function for that reason.
   */
  item!: ProblemResult & { enterpriseId?: string };

  search = '';

  protected readonly searched = ['aliasName'];
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly sending = sender();

  readonly nodeList = loader(
    () =>
      this.api.regions
        .partners(
          this.item.enterpriseId || Velmor.enterpriseId,
          stageOf(this.item.regionId),
          '',
          PartnerType.Construction,
        )
        .pipe(map((units) => units.map(nodeOf))),
    [],
  );

  ngOnInit(): void {
    this.nodeList.load();
  }

  expand(unit: UnitNode): void {
    // Teams that are already there are only folded or unfolded, without another request.
    if (unit.children.length) return void (unit.expand = !unit.expand);
    this.api.enterprises.teams(unit.id).subscribe({
      next: (teams) => {
        // The list stays empty here, so the next tap asks the server again.
        if (!teams.length) return toast('所选择单位暂无施工班组');
        // Two quick taps can start two requests. The later answer must not replace nodes that may
        // already carry a mark.
        if (!unit.children.length) unit.children = teams.map(({ id, name }) => ({ id, name }));
        unit.expand = true;
      },
      error: notLoaded(),
    });
  }

  /** Chooses a unit, or no longer. */
  duty(unit: UnitNode): void {
    unit.select = !unit.select;
    // Bars the units under another parent: with a unit of parent P chosen, those of P stay open
    // and those of Q are disabled.
    for (const other of this.nodeList.value) other.disable = unit.select && other.parentId !== unit.parentId;
  }

  /** Chooses a team with its unit, or neither. */
  teams(team: TeamNode, unit: UnitNode): void {
    // Unit and team always take the same new value here, so a marked team brings its unit along.
    unit.select = team.select = !team.select;
    for (const other of unit.children) other.disable = team.select && other !== team;
    // With nothing chosen, nothing bars another unit.
    if (!this.nodeList.value.some(({ select }) => select))
      for (const other of this.nodeList.value) other.disable = false;
  }

  sure(): void {
    const unit = this.nodeList.value.find(({ select }) => select);
    if (!unit) return void this.dialogs.alert('请选择责任单位');
    // Without a marked team the id is undefined, and changeUnit puts in its empty default.
    const record = changeUnit(this.item, unit.id, unit.children.find(({ select }) => select)?.id);
    this.sending
      .run((step) => sendDivision(this.api, Velmor.user!.enterprise.id, record, step))
      .subscribe(() => this.nav.close(true));
  }

  appCenter(): void {
    this.nav.popTo(0);
  }
}
