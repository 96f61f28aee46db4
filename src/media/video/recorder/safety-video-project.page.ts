import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import type { RecorderEngineering, RecorderProject } from '@app/api/v2/files/recorder.model';
import { VideoPlatform } from '@app/api/video-platform';
import { Navigator } from '@app/core/navigator';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { SearchFilterPipe } from '@app/widgets/search/search-filter.pipe';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';

/** The projects whose people carry video recorders, each with its engineerings. */
@Component({
  selector: 'safety-video-project',
  imports: [
    IonButton,
    IonContent,
    LoadState,
    MoreRows,
    PageHeader,
    SearchFilterPipe,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="工程选择">
      <velmor-searchbar belowTitle (outPut)="search = $event" />
    </page-header>
    <ion-content>
      @let found = project.value | searchFilter: search : ['projectName'];
      <div class="list">
        @for (one of found | slice: 0 : more.shown; track one.projectId) {
          @let isOpen = one === opened;
          <button class="row fold" [attr.aria-expanded]="isOpen" (click)="expand(one)">
            <span class="text">{{ one.projectName }}</span>
          </button>
          @if (isOpen) {
            @for (engineering of engineeringList.value; track engineering.gcid) {
              <div class="row engineering">
                <span class="text">{{ engineering.gcmc }}</span>
                <ion-button size="small" fill="outline" (click)="goto(engineering)">查看</ion-button>
              </div>
            }
            <load-state [of]="engineeringList" empty="暂无工程" />
          }
        }
      </div>
      <more-rows #more [of]="found.length" />
      <load-state [of]="project" [isEmpty]="!found.length" />
    </ion-content>
  `,
  styles: `
    .engineering {
      padding-left: 32px;
    }
  `,
})
export default class SafetyVideoProjectPage implements OnInit {
  opened?: RecorderProject;
  search = '';

  private readonly platform = inject(VideoPlatform);
  private readonly nav = inject(Navigator);

  readonly project = loader(
    () => this.platform.projects({ pageSize: 10000, currPage: 1 }).pipe(map(({ records }) => records)),
    [],
  );
  readonly engineeringList = loader(() => this.platform.engineerings(this.opened!.projectId), []);

  ngOnInit(): void {
    this.project.load();
  }

  expand(project: RecorderProject): void {
    this.opened = project;
    this.engineeringList.load();
  }

  goto(item: RecorderEngineering): void {
    this.nav.push(() => import('./camera-staff.page'), { item });
  }
}
