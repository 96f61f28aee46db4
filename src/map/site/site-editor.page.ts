/*
 * Lets the user choose a project and, unless it is reported as a whole, one of its engineerings,
 * and then correct positions and edit the list of sites. A choice is fetched first, and its answer
 * fills the fields and is kept as JSON text. Comparing the fields with that text tells whether
 * another choice would lose something. Saving checks for gaps and then writes the project and,
 * where it has them, the sites.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { concatMap, forkJoin, of, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { EngineeringSite } from '@app/api/v2/organisation/engineering.model';
import { ProjectStatus, RegionType, type Project, type Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { AskingForm } from '@app/widgets/form/asking-form';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { locateProject, locateSite } from './locate';

/**
 * A null id means that no engineering has been chosen yet.
 */
type Engineering = Pick<Region, 'sourceId'> & { id: string | null; name: string | null };

/** Corrects where a project lies, and keeps the list of an engineering's construction sites. */
@Component({
  selector: 'site-editor',
  imports: [FormsModule, IonButton, IonContent, IonFooter, LoadState, PageHeader],
  templateUrl: './site-editor.page.html',
})
export default class SiteEditorPage implements OnInit {
  projects: Region[] = [];
  selectProjectItem?: Region;
  project: Partial<Project> & { extend: NonNullable<Project['extend']> } = { extend: {} };
  selectEngineeringItem: Engineering = { id: null, name: null };
  sites: EngineeringSite[] = [];
  /** The project is reported as a whole and has no sites of its own. */
  isWhole = true;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  /** What is being fetched for the last choice. */
  private request!: Observable<unknown>;
  /**
   * The function is evaluated when a load starts, so it finds the request set last.
   */
  readonly fetched = loader(() => this.request);
  private readonly ending = new AskingForm();
  /** The project's facts and the sites as they came, to tell what the user has changed. */
  private readonly unchanged = { extend: '{}', sites: '[]' };

  ngOnInit(): void {
    // The types are flags, joined into one number to ask for both kinds.
    const types = RegionType.Project | RegionType.Stage;
    this.load(
      this.api.regions.query(
        Velmor.enterpriseId,
        null,
        types,
        null,
        ProjectStatus.UnderConstruction,
        'members,extends',
      ),
      (projects) => {
        this.projects = projects;
        // With a single project there is nothing to choose, so it is opened directly.
        if (projects.length === 1) this.selectProject(projects[0]);
      },
    );
  }

  selProject(): void {
    // Another project replaces both the facts and the sites, whereas another engineering replaces
    // just the sites, so `selEngineering` checks only those.
    const isChanged = this.isChanged('extend') || this.isChanged('sites');
    this.choose({ data: this.projects }, isChanged).subscribe((entry) => this.selectProject(entry));
  }

  selEngineering(): void {
    const data = this.selectProjectItem?.children ?? [];
    this.choose({ data, title: '工程选择' }, this.isChanged('sites')).subscribe((entry) =>
      this.selectEngineering(entry),
    );
  }

  selectProject(entry: Region): void {
    this.load(this.api.regions.projectsGet(Velmor.enterpriseId, entry.id), (project) => {
      // The fields change when the answer has arrived, so until then the former project stays in
      // place.
      this.selectProjectItem = entry;
      this.project = { ...project, extend: project.extend ?? {} };
      this.isWhole = entry.extend?.extends === 1;
      // Taken after a missing `extend` has become an empty object. Otherwise an untouched project
      // could look changed.
      this.unchanged.extend = JSON.stringify(this.project.extend);
      this.selectEngineeringItem = { id: null, name: null };
      // Drops the sites of the former project together with their comparison text, before a single
      // engineering may bring its own.
      this.showSites([]);
      if (!this.isWhole && entry.children.length === 1) this.selectEngineering(entry.children[0]);
    });
  }

  /** Where the project lies. */
  mark(): void {
    // The picker writes into this very object, which is how `isChanged` and `submit` come to see
    // the new position.
    locateProject(this.nav, this.project.extend);
  }

  /** Where a site lies. */
  mark2(site: EngineeringSite): void {
    locateSite(this.nav, site);
  }

  addSite(): void {
    const { id, sourceId = '' } = this.selectEngineeringItem;
    // The id is made here, before the server knows the site. The empty name and position keep
    // `submit` from going through until both are filled in.
    this.sites.push({
      id: Velmor.uuid(),
      engineeringId: id ?? '',
      sourceId,
      siteName: '',
      siteAddress: '',
      latitudeAndLongitude: '',
    });
  }

  delSite(index: number): void {
    this.sites.splice(index, 1);
  }

  submit(): void {
    const missing = this.findMissing();
    if (missing) return toast(missing);
    // The requests are built inside the function, so they carry the values at the time it is
    // called.
    this.ending.save(() => forkJoin(this.writes()));
  }

  close(): void {
    this.ending.leave();
  }

  private selectEngineering(entry: Region): void {
    this.load(this.api.sourceExtension.getProjectAndSiteShipListById(entry.id), (sites) => {
      // The engineering counts as chosen only now, so its id and the sites shown belong together.
      // A null answer counts as an empty list.
      this.selectEngineeringItem = entry;
      this.showSites(sites ?? []);
    });
  }

  private showSites(sites: EngineeringSite[]): void {
    this.sites = sites;
    // Text is kept and not the array, because adding, deleting and editing change the array in
    // place and would change a shared reference too.
    this.unchanged.sites = JSON.stringify(sites);
  }

  private isChanged(part: 'extend' | 'sites'): boolean {
    const { extend } = this.project;
    // Compares the text, so an edit that is undone counts as no change: a site added to an empty
    // list and deleted again gives '[]' as before.
    return this.unchanged[part] !== JSON.stringify({ extend, sites: this.sites }[part]);
  }

  /** Another choice replaces what was entered for the one before. */
  private choose(entries: { data: Region[]; title?: string }, isChanged: boolean): Observable<Region> {
    const question = isChanged ? this.dialogs.confirm('更换后，未保存的修改将丢失，是否继续？') : of(true);
    return question.pipe(concatMap(() => openPicker(this.nav, 'ProjectSelectPage', entries)));
  }

  /**
   * Reports the first gap only. A project reported as a whole needs just its own position.
   * Otherwise an engineering must be chosen and its sites need names and positions, though an
   * empty list of sites passes.
   */
  private findMissing(): string | undefined {
    if (!this.selectProjectItem) return '请选择项目！';
    if (!this.isWhole && !this.selectEngineeringItem.id) return '请选择工程！';
    if (!this.project.extend.latitudeAndLongitude) return '请定位经纬度！';
    if (this.isWhole) return undefined;
    if (this.sites.some(({ siteName }) => !siteName)) return '请输入站点名称！';
    if (this.sites.some(({ latitudeAndLongitude }) => !latitudeAndLongitude)) return '请定位站点经纬度！';
    return undefined;
  }

  private writes(): Observable<unknown>[] {
    const { project, isWhole, selectEngineeringItem, sites } = this;
    // The id is present because `findMissing` has made sure that a project was selected, and that
    // happens together with loading it.
    const write = this.api.regions.projectsPatch(Velmor.enterpriseId, project.id!, project);
    return isWhole ? [write] : [write, this.api.sourceExtension.updateProSubSiteById(selectEngineeringItem.id!, sites)];
  }

  /** Fetches for the newest choice only. */
  private load<T>(answer: Observable<T>, use: (answer: T) => void): void {
    // `use` runs as part of the request, before the loader sees the answer. The request must be
    // set before `load`, which reads it.
    this.request = answer.pipe(tap(use));
    this.fetched.load();
  }
}
