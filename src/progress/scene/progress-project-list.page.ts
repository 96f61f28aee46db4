/*
 * Shows the project list and leads from a chosen project to its own pages. The page owns the
 * package store and hands it to the list component, which loads and shows the rows. Each time the
 * page comes into view, and on each pull, it asks that component to refresh. A choice comes back
 * through goto, which reads the project's tables on the phone and opens either the drawings page
 * or the report list.
 */
import { Component, inject, ViewChild, type OnDestroy, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin } from 'rxjs';
import { Api } from '@app/api/api';
import { projectTest } from '@app/core/local/packages/project-test';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { PullRefresh, type Refresher } from '@app/widgets/loading/pull-refresh.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { LocalScenePackages, type ScenePackage } from './local-scene-packages';
import { SceneOfflineListComponent } from './scene-offline-list.component';

/** Where progress is reported: the packages of the projects, and the way into those on the phone. */
@Component({
  selector: 'progress-project-list',
  imports: [IonContent, PageHeader, PullRefresh, SceneOfflineListComponent],
  template: `
    <page-header title="项目列表" />
    <ion-content>
      <pull-refresh (pulled)="doRefresh($event)" />
      <scene-offline [local]="local" (selected)="goto($event)" />
    </ion-content>
  `,
})
export default class ProgressProjectListPage implements OnDestroy, OnInit {
  /** The key of the configuration that names the projects to list. */
  filter?: string;

  readonly local = new LocalScenePackages(inject(Api), Velmor.enterpriseId);

  /**
   * Filled in only once the view exists, which is why the first load waits for ionViewDidEnter and
   * is not started in ngOnInit.
   */
  @ViewChild(SceneOfflineListComponent) private readonly list!: SceneOfflineListComponent;

  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    // The region filter has to be in the configuration before ionViewDidEnter starts the first
    // load. Without a key the configuration stays as it is.
    if (this.filter)
      this.local.config.regionFilter = projectTest(Velmor.config.get(this.filter as 'biz:region:epc:filter'));
  }

  ionViewDidEnter(): void {
    this.doRefresh();
  }

  /** The workbench marks its tiles, also when a page leads straight back to it. */
  ngOnDestroy(): void {
    Velmor.events.emit('offline:refresh', {});
  }

  doRefresh(pull?: Refresher): void {
    this.list.doRefresh(pull);
  }

  goto(project: ScenePackage): void {
    const local = this.local.getItem(project.id);
    // Nothing opens until both tables have been read, and a failure of either goes to notLoaded.
    // Only the first row of projectEx is taken, so it is undefined when that table is empty.
    forkJoin([local.epcdown.findAll(), local.projectEx.findAll()]).subscribe({
      next: ([drawings, [projectEx]]) => {
        // A project with two drawings opens the drawings page, one with none goes straight to its
        // reports, which need no projectEx.
        if (drawings.length) this.nav.push(() => import('./scene-project.page'), { project, projectEx, local });
        else this.nav.push(() => import('./scene-list.page'), { project, local });
      },
      error: notLoaded(),
    });
  }
}
