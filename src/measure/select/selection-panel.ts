import {
  Directive,
  EventEmitter,
  Input,
  Output,
  inject,
  type OnChanges,
  type OnDestroy,
  type SimpleChanges,
} from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonIcon } from '@ionic/angular/ion-icon';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { AsyncSubject, forkJoin, map, of, tap, timer, type Observable, type Subscription } from 'rxjs';
import { isLibrary, packageLibraryTree, type LibraryNode, type LibraryTree } from '@app/api/library-tree';
import type { LibraryTarget } from '@app/api/v2/checks/library.model';
import type { RegionDrawing } from '@app/api/v2/files/region-drawing.model';
import { RegionType, type Region, type Section } from '@app/api/v2/organisation/region.model';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import type { LibraryTreeNode } from '@app/core/local/select/library-category-ctrl';
import { selectedOf, type SelectionPath } from '@app/core/local/select/selection-path';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { Timers } from '@app/map/timers';
import { CloseOnBack } from '@app/widgets/dialog/close-on-back.directive';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { isVisible, type SelectCtrl, type TreeItem } from '@app/widgets/tree/select-ctrl';
import { SelectTreeComponent } from '@app/widgets/tree/select-tree.component';
import { MeasureFormulaService } from '../formula/measure-formula.service';
import type { BatchSelectEvent, SelectionInit } from './batch-selection.model';
import { regionDrawings } from './panel-drawings';
import { measuringRegions, pathToRegion, underSections, type RegionNode } from './region-tree';

/** A target, or a group of targets that is chosen before them. */
export type TargetNode = LibraryTarget & { children?: LibraryTarget[] };

/** A button of the bar with the tree that it opens. */
export interface PanelTab {
  /** Its `selectedIndex`. */
  index: number;
  label(): string;
  nodes(): TreeItem[];
  path(): SelectionPath<TreeItem>;
  ctrl(): SelectCtrl;
  choose(path: SelectionPath<any>): void;
  /** Whether what is chosen in it is enough to go on. */
  isComplete(): boolean;
  isHidden?(): boolean;
  isHalf?(): boolean;
  /** Why its tree is empty. */
  empty: string;
}

/** What the screen of a panel, selection-panel.html, needs. */
export const PANEL_PARTS = [CloseOnBack, EmptyState, IonButton, IonIcon, IonSpinner, LoadState, SelectTreeComponent];

export const CLOSED = -1;

/** In milliseconds: the page enters before the trees come, and a tap is seen before they go. */
const LOAD_DELAY = 500;
const CLOSING_TIME = 350;

/**
 * The bar in which the user chooses a region, a library and targets, out of the package on the phone. A panel names
 * its tabs and says which step follows which. Its trees lie over the nearest positioned element around it.
 */
@Directive()
export abstract class SelectionPanel implements OnChanges, OnDestroy {
  @Input({ required: true }) local!: LocalMeasure;
  /** An entry is under way. */
  @Input() working = false;
  /** The task that the choice is for: with it each region leads back to the libraries. */
  @Input() bid?: string;
  /** The choice to begin with. */
  @Input() init?: SelectionInit;
  /** The drawing to use, whatever the region. */
  @Input() drawingId?: string;

  @Output() readonly selected = new EventEmitter<BatchSelectEvent>();
  /** What is chosen so far, whenever the targets change. */
  @Output() readonly preSelected = new EventEmitter<Partial<BatchSelectEvent>>();

  /** Those of the region that was confirmed last, and of the regions above it. */
  drawings: RegionDrawing[] = [];
  regions: RegionNode[] = [];
  categories: LibraryTree = [];
  targets: TargetNode[] = [];
  regionsSelected: SelectionPath<RegionNode> = [];
  categoriesSelected: SelectionPath<LibraryTreeNode> = [];
  targetsSelected: SelectionPath<TargetNode> = [];
  selectedIndex?: number;
  isPopup = true;
  /** The region path of the last confirmed choice. */
  lastRegions?: SelectionPath<RegionNode>;
  /** The choice can't be changed. */
  isLocked = false;

  readonly trees = loader(() => {
    const read = this.ahead ?? this.read();
    this.ahead = undefined;
    return read.pipe(tap(() => this.start()));
  });

  /** In the order of the bar. */
  abstract readonly tabs: PanelTab[];
  abstract readonly regionsCtrl: SelectCtrl<RegionNode>;
  abstract readonly categoriesCtrl: SelectCtrl<LibraryTreeNode>;
  abstract readonly targetsCtrl: SelectCtrl<TargetNode>;

  protected readonly formulas = inject(MeasureFormulaService);
  protected readonly loadDelay: number = LOAD_DELAY;
  protected readonly timers = new Timers();
  protected readonly busyText: string = '当前录入未完成，请返回或完成后切换！';

  private readonly closing = new Timers();
  private confirming?: Subscription;
  /** The trees, which are read while the page enters. */
  private ahead?: AsyncSubject<unknown>;
  private reading?: Subscription;
  /** The bar's labels for the choice that is being worked on. */
  private confirmed?: Map<PanelTab, string>;
  private confirmedBefore?: Map<PanelTab, string>;

  ngOnChanges({ local }: SimpleChanges): void {
    if (!local) return;
    this.ngOnDestroy();
    this.trees.clear();
    [this.regionsSelected, this.categoriesSelected, this.targetsSelected] = [[], [], []];
    this.selectedIndex = this.lastRegions = this.confirmed = undefined;
    this.isPopup = true;
    this.timers.later(this.loadDelay, () => this.loadPanel());
    this.reading = this.read().subscribe((this.ahead = new AsyncSubject()));
  }

  ngOnDestroy(): void {
    this.timers.clear();
    this.closing.clear();
    this.reading?.unsubscribe();
    this.confirming?.unsubscribe();
  }

  get loading(): boolean {
    return !this.trees.hasAnswer;
  }

  get region(): RegionNode | undefined {
    return selectedOf(this.regionsSelected);
  }

  get library(): LibraryNode | undefined {
    const node = selectedOf(this.categoriesSelected);
    return node && isLibrary(node) ? node : undefined;
  }

  /** None while only a group of them is chosen. */
  get chosenTargets(): LibraryTarget[] {
    const last = this.targetsSelected.at(-1) ?? [];
    return last[0]?.children?.length ? [] : last;
  }

  /** The tab whose tree is in sight. */
  get openTab(): PanelTab | undefined {
    return this.isPopup && !this.loading ? this.tab : undefined;
  }

  /** A choice that was given up stays in the trees, but the closed bar names the one that the values go to. */
  labelOf(tab: PanelTab): string {
    return (!this.openTab && this.confirmed?.get(tab)) || tab.label();
  }

  hasNodes(tab: PanelTab): boolean {
    return tab.nodes().some((node) => isVisible(tab.ctrl(), node));
  }

  /** Reads the trees, and begins with the given choice or with the first step. */
  loadPanel(): void {
    this.timers.clear();
    this.confirming?.unsubscribe();
    this.trees.load();
  }

  /** Opens a tab, or closes the one that is open. */
  select(index: number): void {
    if (this.working && this.local.checkfull) return toast(this.busyText);
    if (this.isLocked) return;
    const reachable = this.reachable(index);
    this.closing.clear();
    this.selectedIndex = this.isPopup && this.selectedIndex === reachable ? CLOSED : reachable;
    this.isPopup = true;
  }

  canOk(): boolean {
    return this.tab ? this.tab.isComplete() : this.isComplete();
  }

  /** Opens the next step that is missing; true when none is. */
  selectOk_pre(): boolean {
    if (!this.canOk()) return false;
    const next = this.nextStep();
    this.selectedIndex = next ?? this.selectedIndex;
    return next === undefined;
  }

  selectOK(): void {
    if (!this.selectOk_pre()) return;
    const { region, library } = this;
    const missing = this.tabs.find((tab) => !tab.isHidden?.() && !tab.path().at(-1)?.length);
    if (missing) this.selectedIndex = missing.index;
    if (!region || !library || !this.chosenTargets.length) return;
    const refusal = this.refusal(region, library);
    if (refusal) return toast(refusal);

    // A foundation is recorded on its building: the copy's own id means nothing to the server.
    const place = region.oid ? { ...region, id: region.oid } : region;
    const event = { ...this.choice(), region: place } as BatchSelectEvent;
    this.confirmedBefore = this.confirmed;
    this.confirmed = new Map(this.tabs.map((tab) => [tab, tab.label()]));
    this.lastRegions = [...this.regionsSelected];
    this.confirm(this.completed(event));
  }

  /** The confirmed choice could not be taken: the bar names the one before again. */
  withdraw(): void {
    this.confirmed = this.confirmedBefore;
  }

  selectCancel(): void {
    this.closing.later(CLOSING_TIME, () => (this.isPopup = false));
  }

  selectRegion(regionId: string): void {
    this.regionsSelected = this.pathTo(regionId);
    this.selectOk_pre();
  }

  selectCategories(libraryId: string): void {
    this.chooseCategories(pathToLibrary(this.categories, libraryId));
  }

  chooseTargets(path: SelectionPath<TargetNode>): void {
    this.targetsSelected = path;
    this.preSelected.emit(this.choice());
  }

  getFullName(path: SelectionPath<TreeItem>): string {
    return (path.at(-1)?.length ?? 0) > 1 ? this.getLastName(path) : path.map(([first]) => first?.name ?? '').join('');
  }

  getLastName(path: SelectionPath<TreeItem>): string {
    return (path.at(-1) ?? []).map(({ name }) => name).join(',');
  }

  abstract chooseRegions(path: SelectionPath<RegionNode>): void;

  abstract chooseCategories(path: SelectionPath<LibraryTreeNode>): void;

  /** The trees are there. */
  protected abstract start(): void;

  /** The tab that opens in the place of one whose earlier steps are missing. */
  protected abstract reachable(index: number): number;

  /** The tab that follows the open one, which is complete. */
  protected abstract nextStep(): number | undefined;

  /** Whether the choice can be confirmed while no tab is open. */
  protected abstract isComplete(): boolean;

  /** The one to show for the region, out of its own and those above it. */
  protected abstract chooseDrawing(
    drawings: RegionDrawing[],
    region: Region,
    library: LibraryNode,
  ): RegionDrawing | undefined;

  protected regionTab(index: number): PanelTab {
    return {
      index,
      label: () => this.getFullName(this.regionsSelected) || this.local.regions.name,
      nodes: () => this.regions,
      path: () => this.regionsSelected,
      ctrl: () => this.regionsCtrl,
      choose: (path) => this.chooseRegions(path),
      isComplete: () => this.isAllowed(this.region),
      empty: '离线包中没有可选的部位',
    };
  }

  protected libraryTab(index: number): PanelTab {
    return {
      index,
      label: () => this.getLastName(this.categoriesSelected) || this.local.libraries.categories.name,
      nodes: () => this.categories,
      path: () => this.categoriesSelected,
      ctrl: () => this.categoriesCtrl,
      choose: (path) => this.chooseCategories(path),
      isComplete: () => !!this.library,
      isHalf: () => !!this.local.config.halfmore,
      empty: '没有适用的分项',
    };
  }

  protected targetsTab(index: number): PanelTab {
    return {
      index,
      label: () => this.getLastName(this.targetsSelected) || this.local.libraries.name,
      nodes: () => this.targets,
      path: () => this.targetsSelected,
      ctrl: () => this.targetsCtrl,
      choose: (path) => this.chooseTargets(path),
      isComplete: () => this.chosenTargets.length > 0,
      isHidden: () => !this.local.libraries.name,
      empty: '没有适用的指标',
    };
  }

  protected read(): Observable<unknown> {
    const { local } = this;
    return forkJoin([
      local.regions.findAll(),
      this.hasSections() ? local.sections.findAll() : of<Section[]>([]),
      local.libraries.categories.findAll(),
      local.libraries.findAll(),
    ]).pipe(
      tap(([regions, sections, categories, libraries]) => {
        this.regions = underSections(this.topRegions(regions), sections);
        this.categories = packageLibraryTree(categories, libraries);
      }),
    );
  }

  protected hasSections(): boolean {
    return true;
  }

  protected topRegions(regions: Region[]): RegionNode[] {
    return measuringRegions(regions, this.local.identity);
  }

  protected pathTo(regionId: string): SelectionPath<RegionNode> {
    return pathToRegion(this.regions, regionId);
  }

  /** Why the choice can't be confirmed. */
  protected refusal(region: Region, _library: LibraryNode): string | undefined {
    return this.isAllowed(region) ? undefined : '所选择部位不能被使用';
  }

  /** A panel may add to the confirmed choice. */
  protected completed(event: BatchSelectEvent): BatchSelectEvent {
    return event;
  }

  protected isAllowed(region?: Region): boolean {
    const allowed = this.local.canRegionType;
    return !!region && (allowed | region.regionType) === allowed;
  }

  /** Nothing below it can be chosen. */
  protected isFinal({ regionType, children }: Region): boolean {
    return regionType === RegionType.Pile || !this.isAllowed(children?.[0]);
  }

  /** Whether the libraries are offered again for the region that is chosen now. */
  protected needsLibrary(): boolean {
    const isOtherDepth = !!this.lastRegions && this.lastRegions.length !== this.regionsSelected.length;
    return !!this.bid || !this.library || isOtherDepth;
  }

  /** Tells a business that asks for it which categories fit the region. */
  protected reportRegion(): void {
    const { local, regionsSelected } = this;
    if (!local.config.regionChanged) return;
    const fits = (node: LibraryTreeNode) => local.libraryCategoryCtrl.isVisible(node, regionsSelected, this.bid);
    local.regionChanged(regionsSelected, [this.categories.filter(fits)]);
  }

  /** A business without a step for the targets measures all of them. */
  protected takeAllUnlessAsked(): void {
    if (!this.local.libraries.name) this.chooseTargets([[...(this.library?.children ?? [])]]);
  }

  /** What the trees of targets have in common. */
  protected targetRules(): SelectCtrl<TargetNode> {
    return {
      isMultiple: (column) => this.local.libraryTargetCtrl.isMultiple(column),
      canSelect: (target) => this.local.libraryTargetCtrl.canSelect(target),
      isDisabled: (target, isChosen) => !isChosen && !!this.targetsSelected[0]?.length && !this.goesWithChosen(target),
    };
  }

  /** One choice holds targets of one formula, and only as many as that formula allows. */
  protected goesWithChosen(target: LibraryTarget): boolean {
    const [chosen] = this.targetsSelected;
    return target.formula === chosen[0].formula && this.formulas.canAddSelectedTarget(chosen, target.formula, target);
  }

  /** A second tap meanwhile confirms nothing more. */
  protected confirm(event: BatchSelectEvent): void {
    this.timers.clear();
    this.confirming?.unsubscribe();
    const closed = timer(CLOSING_TIME).pipe(tap(() => (this.isPopup = false)));
    this.confirming = forkJoin([this.findDrawing(event.region, event.library), closed]).subscribe({
      next: ([drawing]) => this.selected.emit({ ...event, drawing }),
      error: Velmor.error(() => {
        this.withdraw();
        toast('加载失败');
      }),
    });
  }

  protected findDrawing(region: Region, library: LibraryNode): Observable<RegionDrawing | undefined> {
    const { drawingId } = this;
    if (drawingId) return of({ drawingId, name: '', regionId: '', drawingTypeId: '', polygon: null });
    return regionDrawings(this.local, region).pipe(
      tap((drawings) => (this.drawings = drawings)),
      map((drawings) => this.chooseDrawing(drawings, region, library)),
    );
  }

  private get tab(): PanelTab | undefined {
    return this.tabs.find(({ index }) => index === this.selectedIndex);
  }

  private choice(): Partial<BatchSelectEvent> {
    const { region, library, chosenTargets } = this;
    const regionPath = this.regionsSelected.map(([node]) => node);
    return { region, regionPath, library, targets: chosenTargets.length ? [...chosenTargets] : undefined };
  }
}

/** The way down to a library; none when the tree lacks it. */
export function pathToLibrary(nodes: LibraryTree, libraryId: string): SelectionPath<LibraryTreeNode> {
  for (const node of nodes) {
    const below = isLibrary(node) ? [] : pathToLibrary(node.children, libraryId);
    if (below.length || node.id === libraryId) return [[node], ...below];
  }
  return [];
}
