/*
 * Once the region query has answered, builds one row per sample: a name and a function that opens
 * the widget when tapped. Most rows go through `openPicker` with the navigator; the last three go
 * through `Dialogs.popover`, which also gets the tap event. Both ways give an Observable, so
 * `open` treats the rows alike and puts what they emit into `answer`, which the template prints as
 * JSON.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { PartnerMember } from '@app/api/v2/organisation/partner.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '../page-header.component';
import { openPicker, type PickerName, type PickerParams } from '../picker/open-picker';
import { ChoicePopoverPage } from '../popover/choice-popover.page';
import { ContrastFilterComponent } from '../popover/contrast-filter.component';
import { ItemMultiSelectPage } from '../popover/item-multi-select.page';

/**
 * The keys run from 1 to 4, so `sel: 2` in the samples below equals the key of '基本符合' and
 * `selectIds: 1` that of '符合要求'.
 */
const conclusions = ['符合要求', '基本符合', '不符合要求', '其他施工阶段'].map((value, index) => ({
  key: index + 1,
  value,
}));

/** Opens each picker by its name, with the people and places of the sample site, and shows what it answers. */
@Component({
  selector: 'picker-samples',
  imports: [JsonPipe, IonContent, PageHeader],
  template: `
    <page-header title="选择页"></page-header>
    <ion-content>
      <div class="list">
        @for (sample of samples; track sample.name) {
          <button class="row arrow" (click)="open(sample, $event)">
            <span class="text">{{ sample.name }}</span>
          </button>
        }
      </div>
      <pre>{{ answer | json }}</pre>
    </ion-content>
  `,
  styles: `
    pre {
      padding: 0 var(--gap);
      white-space: pre-wrap;
    }
  `,
})
export default class PickerSamplesPage implements OnInit {
  /**
   * Empty until the query in `ngOnInit` answers, so the page shows no rows before that.
   */
  samples: { name: string; open: (event: Event) => Observable<unknown> }[] = [];
  answer: unknown = null;

  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly api = inject(Api);

  ngOnInit(): void {
    // The samples are built from the answer because their parameters hold real regions and people.
    // The people are the members of the first region alone, while the trees and buildings use all
    // regions returned.
    this.api.regions
      .query(Velmor.enterpriseId, undefined, undefined, undefined, undefined, 'members')
      .subscribe((projects) => (this.samples = this.list(projects, projects[0].members ?? [])));
  }

  open(sample: (typeof this.samples)[number], event: Event): void {
    // Cleared before opening, so the result of the sample opened before is not taken for this
    // one's. A picker that completes without a value leaves `null` on the page.
    this.answer = null;
    sample.open(event).subscribe((answer) => (this.answer = answer));
  }

  private list(projects: Region[], people: PartnerMember[]) {
    // `Name` ties the parameters to the picker's name, so parameters meant for another picker do
    // not compile. The `open` it returns takes no event, yet fits the type of `samples`, since a
    // function may ignore an argument.
    const picker = <Name extends PickerName>(name: Name, params: PickerParams<Name>) => ({
      name,
      open: () => openPicker(this.nav, name, params),
    });
    // Goes two levels below the regions: one region with 2 children that have 3 children each
    // gives 6 buildings. A region without children adds nothing.
    const buildings = projects.flatMap(({ children }) => children ?? []).flatMap(({ children }) => children ?? []);
    const searched = buildings.map(({ id, name }) => ({
      id,
      name: `主体--${name}`,
      orginal: name,
      libName: '主体',
      libId: 1,
    }));
    // Both list popovers below get this same object, including its `items` array.
    const popover = { items: buildings.map(({ id, name }) => ({ id, name })) };
    // `conclusions` is shared by several samples. 'SuperviseTypeComponent' gets a copy of each
    // entry instead, so a property set on its rows does not turn up in the other pickers.
    return [
      picker('SimpleSelectPage', { title: '责任人', data: people, isPop: true, selectIds: people[0].accountNumber }),
      picker('ListSelectPage', { title: '抄送人', data: people, muti: true }),
      picker('MaterialSupplierSelectPage', { data: people }),
      picker('OptionSelectPage', { title: '检查结论', data: conclusions, sel: 2, search: true }),
      picker('ScoreOptionSelectPage', { title: '季度', data: [] }),
      picker('StageOptionSelectPage', { title: '施工阶段', data: conclusions, search: true }),
      picker('SearchOptionSelectPage', { title: '选择', data: conclusions, selectIds: 1, search: true }),
      picker('SuperviseTypeComponent', { title: '监督类型', data: conclusions.map((one) => ({ ...one })), sel: '1,2' }),
      picker('SuperviseTypeSingleComponent', { title: '监督类型', data: conclusions, sel: 2 }),
      picker('PlanOptionSelectPage', { title: '请选择线路', data: [{ key1: 1, value: '二号线' }] }),
      picker('SearchPickPage', { items: searched }),
      picker('SelectTreeModalPage', { nodes: projects, header: '项目' }),
      picker('HeaderSelectListComponent', { list: projects, title: ['项目', '工程', '楼栋'] }),
      { name: 'ChoicePopoverPage', open: (event: Event) => this.dialogs.popover(event, ChoicePopoverPage, popover) },
      {
        name: 'ItemMultiSelectPage',
        open: (event: Event) => this.dialogs.popover(event, ItemMultiSelectPage, popover),
      },
      {
        name: 'ContrastFilterComponent',
        // `selected` holds values of `roleType`, not positions: 2 stands for '施工单位', which happens
        // to come first.
        open: (event: Event) =>
          this.dialogs.popover(event, ContrastFilterComponent, {
            roleType: [
              { name: '施工单位', roleType: 2 },
              { name: '监理单位', roleType: 1 },
              { name: '项目', roleType: 16 },
            ],
            selected: [2],
          }),
      },
    ];
  }
}
