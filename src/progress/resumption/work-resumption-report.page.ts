/*
 * Collects a report of returned workers for a project or one of its engineerings and saves it.
 * Choices run downward: the projects load on init, choosing one loads its record into a new
 * `ResumptionForm`, and choosing an engineering adds its record, sites and dictionaries. The form
 * holds the entered values and decides what is missing or would be lost; this page does the
 * loading, picking and saving around it. A sole project, or a sole engineering where one is
 * needed, is chosen without asking.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { concatMap, EMPTY, forkJoin, map, of, shareReplay, tap, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { EngineeringSite } from '@app/api/v2/organisation/engineering.model';
import type { DictionaryEntry } from '@app/api/v2/organisation/enterprise.model';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { locateProject, locateSite } from '@app/map/site/locate';
import { settings } from '@app/settings';
import { AskingForm } from '@app/widgets/form/asking-form';
import { ChoiceField } from '@app/widgets/form/choice-field.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { openPicker } from '@app/widgets/picker/open-picker';
import { ResumptionForm, type Dictionaries } from './resumption-form';

/** Reports how many workers are back, and where the project department and the sites lie. */
@Component({
  selector: 'work-resumption-report',
  imports: [ChoiceField, FormsModule, IonButton, IonContent, IonFooter, IonIcon, LoadState, PageHeader],
  templateUrl: './work-resumption-report.page.html',
  styles: '.danger ion-icon { color: var(--status); font-size: 18px }',
})
export default class WorkResumptionReportPage implements OnInit {
  form = new ResumptionForm();
  projectEntry?: Region;
  engineeringEntry?: Region;

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);
  private readonly dialogs = inject(Dialogs);
  private readonly ending = new AskingForm();
  /**
   * Nothing is fetched until the first engineering is loaded; `shareReplay` then serves the same
   * three lists to every later one. The initializer already calls `dictionary`, which reads `api`,
   * so `api` must be declared above it.
   */
  private readonly dictionaries = forkJoin({
    lines: this.dictionary(128),
    sections: this.dictionary(256),
    sites: this.dictionary(512),
  }).pipe(shareReplay(1));

  readonly projects = loader(() => {
    const types = RegionType.Project | RegionType.Stage;
    return this.api.regions
      .query(Velmor.enterpriseId, null, types, null, ProjectStatus.UnderConstruction, 'members,extends')
      .pipe(tap((projects) => projects.length === 1 && this.selectProject(projects[0])));
  }, []);

  /**
   * Reads `projectEntry`, so that must be set before `load`. The project is reported as a whole if
   * its `extends` is 1 or the user's enterprise does not belong to `settings.city`; otherwise an
   * engineering is needed too.
   */
  readonly chosenProject = loader(() => {
    const { id, extend, children } = this.projectEntry!;
    const isFj = extend?.extends === 1 || Velmor.user?.enterprise.partyId !== settings.city;
    return this.api.regions.projectsGet(Velmor.enterpriseId, id).pipe(
      tap((record) => {
        // Has to run before `selectEngineering`, since it clears the engineering part of the form.
        this.form.takeProject(record, isFj);
        if (!isFj && children?.length === 1) this.selectEngineering(children[0]);
      }),
    );
  });

  /**
   * The order of the three requests is the order of the parameters of `takeEngineering`.
   * `forkJoin` emits only once all have completed, so if one fails the form takes nothing and
   * can't hold a record without its sites.
   */
  readonly chosenEngineering = loader(() => {
    const { id } = this.engineeringEntry!;
    return forkJoin([
      this.api.regions.projectsGet(Velmor.enterpriseId, id),
      listOf(this.api.sourceExtension.getProjectAndSiteShipListById(id)),
      this.dictionaries,
    ]).pipe(tap((answers) => this.form.takeEngineering(...answers)));
  });

  ngOnInit(): void {
    this.projects.load();
  }

  selProject(): void {
    this.pickRegion('project', this.projects.value).subscribe((entry) => this.selectProject(entry));
  }

  selEngineering(): void {
    const engineerings = this.projectEntry?.children ?? [];
    this.pickRegion('engineering', engineerings).subscribe((entry) => this.selectEngineering(entry));
  }

  mark(): void {
    locateProject(this.nav, this.form.project!.extend);
  }

  /** Marks a place of work on the map, as `mark` does the project. */
  mark2(site: EngineeringSite): void {
    locateSite(this.nav, site);
  }

  chooseLine(): void {
    this.pickOption('lines', '请选择线路', this.form.routeList.id).subscribe((line) => this.form.takeLine(line));
  }

  /**
   * Writes into the very object that sits in the form's `workarea`, so the choice is part of the
   * next save. The id is the entry's `extend1`, the code that `records` joins into `sectionList`.
   */
  chooseSection(section: ResumptionForm['workarea'][number]): void {
    this.pickOption('sections', '请选择区间', section.id).subscribe(({ extend1, value }) =>
      Object.assign(section, { id: extend1, value }),
    );
  }

  chooseSite(site: EngineeringSite): void {
    this.pickOption('sites', '请选择站点', site.siteId).subscribe(({ extend1, value }) =>
      Object.assign(site, { siteId: extend1, siteName: value }),
    );
  }

  /**
   * Shows only the first thing missing and sends nothing. The writes are built inside the
   * callback, from the form as it then stands, and run side by side: if one fails the whole save
   * fails, though others may already have reached the server.
   */
  submit(): void {
    const missing = this.form.missing();
    if (missing) return toast(missing);
    this.ending.save(() => forkJoin(this.writes()));
  }

  close(): void {
    this.ending.leave();
  }

  /**
   * The old engineering and form go before the new record is requested, so a slow or failed load
   * leaves an empty form and not the values of the former project under the new name.
   */
  private selectProject(entry: Region): void {
    this.projectEntry = entry;
    this.engineeringEntry = undefined;
    this.form = new ResumptionForm();
    this.chosenEngineering.clear();
    this.chosenProject.load();
  }

  /**
   * Clears first, for the same reason: the former engineering's sites must not remain while the
   * new ones load.
   */
  private selectEngineering(entry: Region): void {
    this.engineeringEntry = entry;
    this.form.clearEngineering();
    this.chosenEngineering.load();
  }

  /**
   * Reporting on an engineering makes three writes: the project, the engineering and its list of
   * sites. A project reported as a whole, with no engineering taken, makes one.
   */
  private writes(): Observable<unknown>[] {
    const { engineering, sites } = this.form;
    return [
      ...this.form.records().map((record) => this.api.regions.projectsPatch(Velmor.enterpriseId, record.id, record)),
      ...(engineering ? [this.api.sourceExtension.updateProSubSiteById(engineering.id, sites)] : []),
    ];
  }

  /** Its record takes the place of what has been entered; that is asked about first. */
  private pickRegion(kind: 'project' | 'engineering', data: Region[]): Observable<Region> {
    const question = { ok: '放弃', isDestructive: true };
    const ask = () => this.dialogs.confirm('已填写的内容尚未保存，是否放弃？', question);
    // Asks only after the pick, and only if `isLost` finds changes that this kind of choice would
    // discard. The region is passed on as soon as the dialog emits, whatever the value; without an
    // emission the choice has no effect.
    return openPicker(this.nav, 'WorkResumptionProjectSelectPage', { data }).pipe(
      concatMap((region: Region) => (this.form.isLost(kind) ? ask() : of(true)).pipe(map(() => region))),
    );
  }

  /**
   * Callers pass a stored `extend1` as `sel`, and `key1` repeats that field on each entry.
   */
  private pickOption(kind: keyof Dictionaries, title: string, sel?: string): Observable<DictionaryEntry> {
    const data = this.form.offered(kind).map((entry) => ({ ...entry, key1: entry.extend1 }));
    // Sections and sites are filtered by the chosen line, so an empty list without a line means
    // that the line is still to be picked. `EMPTY` completes without a value, and the caller's
    // assignment never runs. With a line chosen, the picker opens even on an empty list.
    if (kind !== 'lines' && !data.length && !this.form.routeList.name) {
      toast('请选择所属路线！');
      return EMPTY;
    }
    return openPicker(this.nav, 'PlanOptionSelectPage', { title, data, sel });
  }

  private dictionary(type: number): Observable<DictionaryEntry[]> {
    return listOf(this.api.enterprises.dataDictionary(Velmor.enterpriseId, type));
  }
}
