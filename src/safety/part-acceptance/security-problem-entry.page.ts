import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, filter, forkJoin, map, of, tap, type Observable } from 'rxjs';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { responsibleOf } from '@app/widgets/form/responsibles';
import { UnsavedChanges } from '@app/widgets/form/unsaved-changes';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { sender } from '@app/widgets/sender';
import { TabComponent } from '@app/widgets/tabs/tab.component';
import { TabsetComponent } from '@app/widgets/tabs/tabset.component';
import type { LocalSecurityAcceptance } from './local-security-acceptance';
import { FIT_ITEM, type ProblemItem, type SecurityProblemEntryResult, type SubItem } from './point-entry.model';
import { PointPeople } from './point-people';

const TIME_LIMITS = ['3', '7', '15', '30'];

/** Describes one point of a drawing: it passes, or has problems of one library. Answers a `SecurityProblemEntryResult`. */
@Component({
  selector: 'security-problem-entry',
  imports: [
    ChoiceField,
    ChoiceMark,
    ImagesCameraComponent,
    IonButton,
    IonContent,
    IonFooter,
    LoadState,
    PageHeader,
    TabComponent,
    TabsetComponent,
  ],
  templateUrl: './security-problem-entry.page.html',
  styles: `
    .part {
      margin-block: 12px;
    }
    .chip {
      flex: 1;
    }
    .add {
      color: var(--primary);
      font-size: 22px;
    }
  `,
})
export default class SecurityProblemEntryPage implements OnInit {
  local!: LocalSecurityAcceptance;
  /** Of the point's photos. */
  group!: string;
  region!: { id: string; name: string };
  secItem!: SubItem;
  /** Of a point that exists: its records, its days and its unit, which is empty where it was saved without one. */
  ponits: TargetValuePoint[] = [];
  timeLimit = TIME_LIMITS[0];
  partnerId?: string;
  /** Stores the answer before the form closes, so that a failure loses nothing. */
  write?: (result: SecurityProblemEntryResult) => Promise<void>;

  isFit = true;
  isExpandPart = true;
  people!: PointPeople;
  /** The library whose tab is open, and the ids of its ticked items. */
  current?: LibraryRecord;
  readonly ticked = new Set<string>();
  /** Those of a new point go with the form. */
  private newPhotos = 0;

  /** The sub-item's libraries that have items. */
  readonly source = loader(
    () =>
      forkJoin([
        this.local.libraries.findAll(({ categoryId, targets }) => categoryId === this.secItem.id && targets?.length),
        this.local.constructionUser.findAll(),
      ]).pipe(
        map(([libraries, units]) => this.begin(libraries, units)),
        tap(() => this.watch()),
      ),
    [],
  );

  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  protected readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly saving = sender();
  private readonly changes = new UnsavedChanges();

  ngOnInit(): void {
    const none = { teamId: '', teamName: '', liabilityId: '', liabilityName: '', relevantId: '', relevantName: '' };
    this.people = new PointPeople(this.nav, this.local, { ...none, ...responsibleOf(this.ponits[0]) }, { isPop: true });
    this.isFit = !this.ponits.length || this.ponits.some(({ result }) => result === PointResult.Pass);
    this.source.load();
  }

  /** A point begins with its photo. */
  imageLen(count: number): void {
    if (!this.ponits.length) this.newPhotos = count;
    if (!count) this.camera.addPhoto();
  }

  tabSelected(index: number): void {
    const library = this.source.value[index];
    if (library !== this.current) this.ticked.clear();
    this.current = library;
  }

  tick({ id }: LibraryTarget): void {
    if (!this.ticked.delete(id)) this.ticked.add(id);
  }

  toggle(): void {
    this.isExpandPart = !this.isExpandPart;
  }

  chooseTimeLimit(): void {
    const choices = TIME_LIMITS.map((value) => ({ text: `${value}天`, value }));
    this.dialogs.choose(choices, '整改时限').subscribe((days) => (this.timeLimit = days));
  }

  parter(): void {
    this.local.constructionUser
      .findAll()
      .pipe(concatMap((supply_part) => openPicker(this.nav, 'CooperativePartnerComponent', { supply_part })))
      .subscribe({ next: (unit) => this.people.setUnit(unit), error: notLoaded() });
  }

  /** A problem in the user's own words; it is offered for later points too. */
  addProblem(library: LibraryRecord): void {
    openPicker(this.nav, 'TextEntryModalPage', { title: '其他问题' })
      .pipe(
        map((text: string) => text.trim()),
        filter(Boolean),
      )
      .subscribe((text) => {
        const known = library.targets.find(({ name }) => name === text);
        this.ticked.add((known ?? createProblem(library, text)).id);
        if (!known) this.local.libraries.addOrUpdateInvoke(library);
      });
  }

  leave(): void {
    this.changes.leave('验收点尚未保存，是否放弃？', of(this.newPhotos > 0));
  }

  ok(): void {
    this.getParams().subscribe({
      next: ({ files, problems }) => {
        if (!files.length) this.dialogs.alert('!请拍照片!');
        else if (!problems.length) this.dialogs.alert('请选择问题!');
        else this.answer(problems);
      },
      error: notLoaded(),
    });
  }

  private watch(): void {
    this.changes.watch(() => [this.isFit, this.timeLimit, [...this.ticked].sort(), this.people.info]);
  }

  private getParams(): Observable<{ files: unknown[]; problems: ProblemItem[] }> {
    const { current } = this;
    const items = current?.targets.filter(({ id }) => this.ticked.has(id)) ?? [];
    const problems = this.isFit ? [FIT_ITEM] : items.map((item) => ({ ...item, libraryId: current!.id }));
    return this.local.files.findAll(({ group }) => group === this.group).pipe(map((files) => ({ files, problems })));
  }

  private answer(problems: ProblemItem[]): void {
    const { accountabilityUnitId, accountabilityUnitName, ...persons } = this.people.info;
    const result = { problems, partner: this.people.partner, timeLimit: this.timeLimit, ...persons };
    this.saving
      .run(async () => this.write?.(result), { failed: '未能保存到手机，请检查存储空间' })
      .subscribe(() => this.nav.close(result));
  }

  private begin(libraries: LibraryRecord[], units: PartnerUnit[]): LibraryRecord[] {
    const unitId = this.partnerId ?? units[0]?.id;
    this.people.setUnit(units.find(({ id }) => id === unitId));
    const own = libraries.find(({ id }) => id === this.ponits[0]?.libraryId);
    this.current = own ?? libraries[0];
    if (!own) return libraries;
    for (const { targetId } of this.ponits) {
      this.ticked.add(targetId);
      // A refresh of the package takes the problems away that were added by hand.
      if (!own.targets.some(({ id }) => id === targetId)) createProblem(own, targetId);
    }
    return libraries;
  }
}

/** Appends an item that is named by its text, and otherwise like the library's first. */
function createProblem(library: LibraryRecord, text: string): LibraryTarget {
  const texts = { id: text, name: text, remark: text, _id: `${library.id}${Date.now()}` };
  const item = { ...Velmor.copy(library.targets[0], true), ...texts };
  library.targets.push(item);
  return item;
}
