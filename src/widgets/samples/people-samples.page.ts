/*
 * Opens the pickers of units, people and projects, partly with data from the API and partly with a
 * made-up crowd. The start is a chain: the projects give a stage, the stage gives the partner
 * tables, and the tables give the service behind the fields at the top. The list of picker pages
 * comes last, because it needs the units and people which that service returns. Fields remember
 * what was picked in them, while the other pickers share one `answer` that is printed as JSON.
 */
import { JsonPipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { PartnerType, type PartnerMember, type PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { Region } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '../page-header.component';
import { GroupUnitSelectService } from '../people/group-unit-select.service';
import type { Member } from '../people/member.model';
import type { PartnerTables } from '../people/partner-people';
import type { ProjectTables } from '../people/project-people';
import { openPicker, type PickerName, type PickerParams } from '../picker/open-picker';
import type { SelectableItem } from '../picker/selectable-item.model';

/** As many people as a large site has. */
function crowd(): Member[] {
  // Spreading a string gives its characters. Each of the three strings has ten, which makes 10 ×
  // 10 × 10 = 1000 people.
  const surnames = [...'赵钱孙李周吴郑王冯陈'];
  const first = [...'志建国晓文海春立明秀'];
  const last = [...'强华平梅军涛燕峰兰波'];
  // The three indexes are the digits of a number, so ids run from 1 to 1000 without a repeat. With
  // i = 1, j = 2 and k = 3 the id is 124, the phone number ends in 00000123 (no 1 is added there)
  // and the job is the fourth. Each job comes up 200 times.
  return surnames.flatMap((surname, i) =>
    first.flatMap((one, j) =>
      last.map((other, k) => ({
        id: 100 * i + 10 * j + k + 1,
        name: surname + one + other,
        phoneNumber: `139${String(100 * i + 10 * j + k).padStart(8, '0')}`,
        job: ['钢筋工', '木工', '混凝土工', '架子工', '专业监理工程师'][k % 5],
      })),
    ),
  );
}

/** The pickers of units, people and projects, with the partners of the sample site in place of an offline package. */
@Component({
  selector: 'people-samples',
  imports: [IonContent, JsonPipe, PageHeader],
  template: `
    <page-header title="单位与人员"></page-header>
    <ion-content>
      <div class="list">
        @for (field of fields; track field.name) {
          <button class="field arrow" (click)="choose(field)">
            <span>{{ field.name }}</span>
            @if (field.picked.length) {
              <span>{{ namesOf(field.picked) }}</span>
            } @else {
              <span class="placeholder">请选择</span>
            }
          </button>
        }
      </div>
      <div class="sub-title">选择页</div>
      <div class="list">
        @for (sample of samples; track sample.label) {
          <button class="row arrow" (click)="open(sample)">
            <span class="text">{{ sample.label }}</span>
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
export default class PeopleSamplesPage implements OnInit {
  /**
   * Empty until the projects have arrived. `open` takes the ids picked so far as one string joined
   * by commas.
   */
  fields: { name: string; open: (ids: string) => Observable<SelectableItem[]>; picked: SelectableItem[] }[] = [];
  /**
   * Filled later than `fields`, once both the units and the people are there.
   */
  samples: { label: string; open: () => Observable<unknown> }[] = [];
  answer: unknown = null;

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);

  ngOnInit(): void {
    this.api.regions.query(Velmor.enterpriseId).subscribe((projects) => {
      // Takes the first stage of the first project, so the answer must hold at least one project
      // with a child.
      const local = this.tables(projects[0].children[0].id);
      const service = new GroupUnitSelectService(this.nav, local);
      // The fields can be used at once, while the list below still waits for its data. Their
      // functions share one service.
      this.fields = [
        { name: '责任单位', open: (ids) => service.openAccountabilitys(ids), picked: [] },
        { name: '施工班组', open: (ids) => service.openTeams(ids), picked: [] },
        { name: '责任人', open: (ids) => service.openLiabilitys(ids), picked: [] },
        { name: '抄送人', open: (ids) => service.openRelevants(ids), picked: [] },
      ];
      // `forkJoin` emits once, when both streams have completed. If either fails or completes
      // without a value, `samples` stays empty.
      forkJoin([service.getAccountabilitys(), service.getLiabilitys()]).subscribe(
        ([units, people]) => (this.samples = this.list(local, projects, units, people)),
      );
    });
  }

  namesOf(items: SelectableItem[]): string {
    return items.map(({ name }) => name).join('、');
  }

  /**
   * Picked items with ids 3 and 5 are sent as '3,5', and an empty pick as ''. The answer replaces
   * the whole pick and isn't merged into it.
   */
  choose(field: (typeof this.fields)[number]): void {
    field.open(field.picked.map(({ id }) => id).join(',')).subscribe((picked) => (field.picked = picked));
  }

  /**
   * Cleared first, so a picker that closes without an answer doesn't leave the previous one on the
   * page.
   */
  open(sample: (typeof this.samples)[number]): void {
    this.answer = null;
    sample.open().subscribe((answer) => this.show(answer));
  }

  /** A chosen stage holds its project, which holds the stage. */
  private show(answer: any): void {
    // The JSON pipe would throw on that circle, so the parent is replaced by its name. This is
    // done on a shallow copy, which leaves the picker's own object intact. Answers without a
    // parent, such as arrays, pass as they are.
    this.answer = answer?.parent ? { ...answer, parent: answer.parent.name } : answer;
  }

  /** What a business module keeps on the phone. */
  private tables(stageId: string): PartnerTables {
    // Nothing is requested here: a query is made when `findAll` is called, for the stage given to
    // `tables`. The two tables built with it differ in the type of partner.
    const partners = (type: number) => ({
      findAll: () => this.api.regions.partners(Velmor.enterpriseId, stageId, '', type, 'members;teams'),
    });
    return {
      constructionUser: partners(PartnerType.Construction),
      superUser: partners(PartnerType.Supervision),
      memberUer: { findAll: () => this.api.enterprises.members(Velmor.enterpriseId, 6, null, 1, true) },
    };
  }

  private list(local: PartnerTables, projects: Region[], units: PartnerUnit[], people: PartnerMember[]) {
    // The type parameter ties `params` to the picker's name, so parameters that belong to another
    // picker don't compile. They are built once with the list, and every opening gets the same
    // objects; the picker itself is opened on a tap.
    const picker = <Name extends PickerName>(label: string, name: Name, params: PickerParams<Name>) => ({
      label,
      open: () => openPicker(this.nav, name, params),
    });
    const workers = crowd();
    // Puts the members of all units into one list and notes on each copy which unit it came from.
    // A unit without members adds nothing.
    const employees = units.flatMap(({ id, members = [] }) => members.map((one) => ({ ...one, enterpriseId: id })));
    // Goes down two levels, from project to stage to building. Two projects with three stages of
    // four buildings each would give 24 entries.
    const buildings = projects.flatMap(({ children }) => children.flatMap((stage) => stage.children));
    // Lists that are already loaded are wrapped in `of`, so they offer the same `findAll` as a
    // table that asks the API. The last entry is such a table, shared with the service.
    const projectTables: ProjectTables = {
      localSupplier: { findAll: () => of(units) },
      localMainMembers: { findAll: () => of(employees) },
      localSuperMembers: { findAll: () => of([]) },
      localProjectPartner: local.memberUer,
    };
    // Handed over as a function, so building the list doesn't load that page.
    const chosenStage = () => import('./chosen-stage.page');
    // `units` must not be empty, since the team picker reads its first entry; missing teams become
    // an empty list. In the grouped picker the key 2 of `memberData` matches the `value` of the
    // unit type, and '3,5' names two people of the crowd.
    return [
      picker('一千人（单选）', 'SimpleSelectPage', { title: '责任人', data: workers, isPop: true }),
      picker('一千人（分组）', 'MemberSelectPage', {
        title: '推送人',
        memberData: { 2: { members: workers } },
        project_unit_types: [{ label: '施工单位', value: 2, show: true }],
        selectIds: '3,5',
        isPop: true,
      }),
      picker('项目成员', 'ProjectMemberSelectPage', { local: projectTables }),
      picker('检查人员', 'CheckMenSelectPage', { title: '检查人员', data: people, muti: true }),
      picker('选择人员', 'NameSearchComponent', {}),
      picker('班组', 'TeamPage', { team: units[0].teams ?? [] }),
      picker('合作单位', 'CooperativePartnerComponent', { supply_part: units }),
      picker('责任单位及人员', 'ResponsibleUnitSelectPage', {
        list: units.flatMap(({ name, members = [] }) => members.map((one) => ({ ...one, unitName: name }))),
      }),
      picker('供货方', 'SupplierSelectPage', { data: units }),
      picker('楼栋', 'SimpleSelectPage', { title: '楼栋', data: buildings }),
      picker('工程', 'ProjectTreeSelectPage', {}),
      picker('工程，打开下一页', 'RegionSelectPage', { next: chosenStage }),
      picker('项目', 'ProjectSelectPage', { data: projects }),
      picker('施工阶段', 'StageSelectPage', {}),
      picker('公司和项目', 'SearchCompanyComponent', {}),
    ];
  }
}
