/*
 * Lists the projects of an enterprise as score cards, filtered by project state. A load asks for
 * the projects and for the scores below the enterprise together and joins them by project id; a
 * new choice of states replaces `layers` and loads again. Photos and videos stay out of that load:
 * a tap fetches the site files of one project, and a shared method hands them on in sorted order.
 */
import { SlicePipe } from '@angular/common';
import { Component, DestroyRef, inject, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, of, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import { fileAddress, isVideo } from '@app/api/stored-file';
import type { FileRecord } from '@app/api/v2/files/file.model';
import { ProjectStatus, RegionType, type Region } from '@app/api/v2/organisation/region.model';
import { Dialogs } from '@app/core/dialogs';
import { listOf } from '@app/core/local/transfer/download-table';
import { Navigator } from '@app/core/navigator';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { largeAddress } from '@app/media/files/large-address';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { openProject, type DashboardEnterprise } from '../drill-down';
import { QualityFigures } from '../quality-figures.service';
import { scoreSet, scoresOf, type QualityScoreSet } from '../quality-scores';
import { LayerChooserPopover, type Layer } from './layer-chooser.popover';
import { ProgressDataCardComponent } from './progress-data-card.component';

/** A score card for each project of an enterprise, with the way to its site's photos and newest video. */
@Component({
  selector: 'project-cards',
  imports: [IonButton, IonContent, LoadState, MoreRows, PageHeader, ProgressDataCardComponent, SlicePipe],
  template: `
    <page-header title="项目评分">
      <ion-button (click)="chooseLayers($event)">项目状态</ion-button>
    </page-header>
    <ion-content>
      @for (project of projects.value | slice: 0 : more.shown; track project.id) {
        <progress-data-card [data]="project" (entered)="open(project)">
          <div class="media">
            <ion-button fill="clear" (click)="showPhotos(project)">现场照片</ion-button>
            <ion-button fill="clear" (click)="playVideo(project)">现场视频</ion-button>
          </div>
        </progress-data-card>
      }
      <more-rows #more [of]="projects.value.length" />
      <load-state [of]="projects" [empty]="layers.length ? '暂无项目' : '请选择项目状态'" />
    </ion-content>
  `,
  styles: `
    .media {
      display: grid;
      grid-template-columns: 1fr 1fr;
      border-top: 1px solid var(--line);
    }
  `,
})
export default class ProjectCardsPage implements OnInit {
  /**
   * Must be set before `ngOnInit`, as the first load reads its id.
   */
  item!: DashboardEnterprise;
  /** The states of the projects that are shown. */
  layers: number[] = [ProjectStatus.UnderConstruction];

  private readonly nav = inject(Navigator);
  private readonly api = inject(Api);
  private readonly dialogs = inject(Dialogs);
  private readonly figures = inject(QualityFigures);
  /**
   * Cuts off a file query that is still running when the page is destroyed, so that its answer
   * can't open photos or a video afterwards.
   */
  private readonly page = inject(DestroyRef);

  /**
   * Takes a function, so that a load reads `layers` as they are at that moment.
   */
  readonly projects = loader(() => this.request(), []);

  ngOnInit(): void {
    this.projects.load();
  }

  /**
   * The current states go in to be ticked at first. Confirming with nothing ticked answers an
   * empty array, which empties the list as well.
   */
  chooseLayers(event: Event): void {
    this.dialogs
      .popover<LayerChooserPopover, Layer[]>(event, LayerChooserPopover, { layers: this.layers })
      .subscribe((chosen) => {
        this.layers = chosen.map(({ value }) => value);
        this.projects.load();
      });
  }

  open(project: Region): void {
    openProject(this.nav, project);
  }

  showPhotos(project: Region): void {
    this.withSiteFiles(project, (files) => {
      // Filtering keeps the order, so the newest photo comes first. Without any photo the page
      // still opens and shows its empty state, whereas a missing video only brings a toast.
      const imagesList = files
        .filter((file) => !isVideo(file))
        .map(({ uniqueId, name }) => ({ url: fileAddress('', uniqueId), alt: name }));
      this.nav.push(() => import('./image-list.page'), { imagesList });
    });
  }

  playVideo(project: Region): void {
    this.withSiteFiles(project, (files) => {
      // The files arrive newest first, so the first video found is the newest.
      const video = files.find(isVideo);
      if (video)
        this.nav.modal(() => import('@app/media/video/video-play.page'), { uri: largeAddress(Velmor.file, video) });
      else toast('暂无现场视频');
    });
  }

  private request(): Observable<(Region & Partial<QualityScoreSet>)[]> {
    // Joins the states into one number, bit by bit: 1 and 4 give 5, and an empty choice gives 0.
    // This works as long as the states share no bits.
    const states = this.layers.reduce((all, state) => all | state, 0);
    // The server takes no state for all states.
    if (!states) return of([]);
    // Both queries run side by side, and if either fails the whole load fails. The scores come as
    // one list for all projects, from which `scoresOf` takes those of one id. Where `scoreSet`
    // gives null, the spread adds nothing, and the card says that there is no score.
    return forkJoin([
      listOf(this.api.regions.query(Velmor.enterpriseId, this.item.id, RegionType.Project, null, states)),
      this.figures.scoresBelow(this.item.id),
    ]).pipe(map(([projects, list]) => projects.map((one) => ({ ...one, ...scoreSet(scoresOf(one.id, list)) }))));
  }

  /** What was taken at the camera points of a project, whose groups begin with its id; the newest first. */
  private withSiteFiles({ id }: Region, show: (files: FileRecord[]) => void): void {
    // A file without a creation time counts as 1970 and so sorts behind the dated ones.
    const timeOf = ({ creationTime }: FileRecord) => new Date(creationTime ?? 0).getTime();
    // The hyphen closes the id: 'A1-' doesn't fit a group that begins with 'A10'.
    this.api.files
      .query(`${id}-`, true)
      .pipe(this.dialogs.loading(), takeUntilDestroyed(this.page))
      .subscribe({
        // Sorts by the later time first: for times 200 and 300 the difference is 100, above 0, so
        // 300 goes ahead.
        next: (files) => show(files.sort((one, other) => timeOf(other) - timeOf(one))),
        error: notLoaded(),
      });
  }
}
