/*
 * Collects photos, a pass or problems, a time limit and the responsible people for one point.
 * `ngOnInit` fills `draft` from the existing records or from defaults, hands it to
 * `UnsavedChanges`, which may bring back an earlier one, and loads `source`; `begin` completes the
 * set-up when libraries and units are there. User actions then change the draft. `ok` checks
 * photos and problems, and `answer` stores the result through `write` before the form closes.
 */
import { Component, ViewChild, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, filter, forkJoin, map, type Observable } from 'rxjs';
import { PointResult, type TargetValuePoint } from '@app/api/v2/checks/batch.model';
import type { LibraryRecord, LibraryTarget } from '@app/api/v2/checks/library.model';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { ImagesCameraComponent } from '@app/media/camera/images-camera.component';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { ChoiceMark } from '@app/widgets/form/choice-mark.component';
import { responsibleOf, withoutResponsible } from '@app/widgets/form/responsible-choice';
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
import { PointPeople, type PointInfo } from './point-people';

/**
 * In days; the first is the default for a new point.
 */
const TIME_LIMITS = ['3', '7', '15', '30'];
/**
 * Spread first into the draft, so that a field which `responsibleOf` leaves out is still empty
 * text.
 */
const NOBODY = { teamId: '', teamName: '', liabilityId: '', liabilityName: '', relevantId: '', relevantName: '' };

/** All that the form says of a point. */
interface PointDraft extends PointInfo {
  /**
   * The id under which `answer` stores the point. It is part of the draft, so a restored draft
   * keeps it together with its photo group.
   */
  id: string;
  /** Of its photos. */
  group: string;
  isFit: boolean;
  /** The library whose tab is open, and the ids of its ticked items. */
  libraryId?: string;
  /**
   * Meaningful only together with `libraryId`; `tabSelected` empties it when the library changes.
   */
  ticked: string[];
  timeLimit: string;
}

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
  /** Of a new point. */
  id = '';
  /** Of the point's photos. */
  group!: string;
  region!: { id: string; name: string };
  secItem!: SubItem;
  /** The records of a point that exists. */
  ponits: TargetValuePoint[] = [];
  /** Stores the answer before the form closes, so that a failure loses nothing. A restored form has a point of its own. */
  write?: (result: SecurityProblemEntryResult, pointId: string) => Promise<void>;

  draft!: PointDraft;
  isExpandPart = true;
  people!: PointPeople;

  /** The sub-item's libraries that have items. */
  readonly source = loader(
    () =>
      forkJoin([
        this.local.libraries.findAll(({ categoryId, targets }) => categoryId === this.secItem.id && targets?.length),
        this.local.constructionUser.findAll(),
      ]).pipe(map(([libraries, units]) => this.begin(libraries, units))),
    [],
  );

  @ViewChild(ImagesCameraComponent) private readonly camera!: ImagesCameraComponent;
  protected readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly saving = sender();
  /**
   * Takes a function because `local` is not set yet when this field is initialised.
   */
  private readonly changes = new UnsavedChanges(() => this.local.files);

  ngOnInit(): void {
    const { changes, ponits, region, secItem } = this;
    // Undefined for a new point, and the defaults below follow from that: it starts as passing,
    // without a unit, and with a limit of 3 days.
    const [first] = ponits;
    const { accountabilityUnitId: id, accountabilityUnitName: name = '' } = first ?? {};
    this.draft = {
      ...NOBODY,
      ...responsibleOf(first),
      partner: id ? { id, name } : undefined,
      id: first?.geomeryPointId ?? this.id,
      group: this.group,
      isFit: !first || ponits.some(({ result }) => result === PointResult.Pass),
      libraryId: first?.libraryId,
      ticked: ponits.map(({ targetId }) => targetId),
      timeLimit: String(first?.timeLimit ?? TIME_LIMITS[0]),
    };
    // New points of a part and sub-item share one key, because `join` turns the missing point id
    // into empty text: "R,S,". An existing point has a key of its own.
    changes.keep(this, 'draft', {
      of: [region.id, secItem.id, first?.geomeryPointId].join(),
      isNew: !first,
      group: ({ group }) => group,
      // The unit of a new one is proposed.
      told: first ? undefined : ({ partner, ...draft }) => withoutResponsible(draft),
    });
    // Must follow `keep`, so that `people` writes into the draft that is in place afterwards.
    // `load` comes last because `begin` uses `people`.
    this.people = new PointPeople(this.nav, this.local, this.draft, { isPop: true });
    this.source.load();
  }

  /**
   * Falls back to the first library when the draft names none that is loaded, as for a passing
   * point, whose library id is "0". Undefined while there are no libraries.
   */
  get current(): LibraryRecord | undefined {
    const libraries = this.source.value;
    return libraries.find(({ id }) => id === this.draft.libraryId) ?? libraries[0];
  }

  /** A point begins with its photo. */
  imageLen(count: number): void {
    // A restored form does not open the camera again, even if it has no photo.
    if (!count && !this.changes.isRestored) this.camera.addPhoto();
  }

  /**
   * Choosing another library drops the ticks, since a point may hold problems of one library only.
   * A report of the tab that is already open must not do so, or an edited point would lose its
   * ticks.
   */
  tabSelected(index: number): void {
    const { id } = this.source.value[index];
    if (id !== this.current?.id) Object.assign(this.draft, { libraryId: id, ticked: [] });
  }

  tick({ id }: LibraryTarget): void {
    const { ticked } = this.draft;
    this.draft.ticked = ticked.includes(id) ? ticked.filter((one) => one !== id) : [...ticked, id];
  }

  toggle(): void {
    this.isExpandPart = !this.isExpandPart;
  }

  chooseTimeLimit(): void {
    const choices = TIME_LIMITS.map((value) => ({ text: `${value}天`, value }));
    this.dialogs.choose(choices, '整改时限').subscribe((days) => (this.draft.timeLimit = days));
  }

  /**
   * The unit goes in through `people`, whose `setUnit` records it as `partner` besides what the
   * base class does with it.
   */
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
        // A text that matches an item's name reuses that item: entering "loose rail" twice gives
        // one item and one tick. Only a new item makes it necessary to store the library.
        const known = library.targets.find(({ name }) => name === text);
        const { id } = known ?? createProblem(library, text);
        if (!this.draft.ticked.includes(id)) this.draft.ticked.push(id);
        if (!known) this.local.libraries.addOrUpdateInvoke(library);
      });
  }

  leave(): void {
    this.changes.leave('验收点尚未保存，是否放弃？');
  }

  /**
   * Photos are demanded of a passing point too. The second check concerns problems only, because a
   * pass always yields `FIT_ITEM`.
   */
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

  private getParams(): Observable<{ files: unknown[]; problems: ProblemItem[] }> {
    const { current } = this;
    const { group, isFit, ticked } = this.draft;
    // Ticks are looked up among the items of the open library, so an id without an item there
    // drops out, and the order is the library's, not that of ticking.
    const items = current?.targets.filter(({ id }) => ticked.includes(id)) ?? [];
    // Each item gets its library's id, as `PartPoints.reSet` files the whole point under the
    // library of the first problem. Ticks left from before do not count for a pass.
    const problems = isFit ? [FIT_ITEM] : items.map((item) => ({ ...item, libraryId: current!.id }));
    return this.local.files.query(group).pipe(map((files) => ({ files, problems })));
  }

  private answer(problems: ProblemItem[]): void {
    const { id, partner, timeLimit } = this.draft;
    // The unit is split off because the answer carries it as `partner`, from which `reSet` writes
    // both unit fields.
    const { accountabilityUnitId, accountabilityUnitName, ...persons } = responsibleOf(this.draft);
    const result = { problems, partner, timeLimit, ...persons };
    // The form closes after `write` has finished. If it rejects, the message appears and the form
    // stays open with its draft.
    this.saving
      .run(() => this.changes.keptBy(async () => this.write?.(result, id)), {
        failed: '未能保存到手机，请检查存储空间',
      })
      .subscribe(() => this.nav.close(result));
  }

  /**
   * A new point is offered the first unit; with no units, `units[0]` is undefined and `partner`
   * stays unset. An existing or restored point keeps what it has.
   */
  private begin(libraries: LibraryRecord[], units: PartnerUnit[]): LibraryRecord[] {
    const { changes, draft, people, ponits } = this;
    if (!ponits.length && !changes.isRestored) people.setUnit(units[0]);
    // Undefined for a passing point, which then has no ticks to look after. Otherwise items
    // missing from the library are made again from their ids; without them `getParams` would
    // silently drop those ticks.
    const own = libraries.find(({ id }) => id === draft.libraryId);
    // A refresh of the package takes the problems away that were added by hand.
    for (const ticked of own ? draft.ticked : [])
      if (!own!.targets.some(({ id }) => id === ticked)) createProblem(own!, ticked);
    // Sorted, so that ticking b then a equals ticking a then b. `draft` is changed in place by the
    // form's methods, so this reference stays current.
    changes.watch(() => ({ ...draft, ticked: [...draft.ticked].sort() }));
    return libraries;
  }
}

/** Appends an item that is named by its text, and otherwise like the library's first. */
function createProblem(library: LibraryRecord, text: string): LibraryTarget {
  // The text serves as the id too, which is why `begin` can rebuild an item from a stored id
  // alone. The texts are laid over the copy last, to replace those of the first item. The library
  // needs at least one item to copy, which the filter in `source` ensures.
  const texts = { id: text, name: text, remark: text, _id: `${library.id}${Date.now()}` };
  const item = { ...Velmor.copy(library.targets[0], true), ...texts };
  library.targets.push(item);
  return item;
}
