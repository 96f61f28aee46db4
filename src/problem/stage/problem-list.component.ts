import { Component, inject, type OnInit } from '@angular/core';
import { Api } from '@app/api/api';
import { Navigator } from '@app/core/navigator';
import { LocalProblemOffline } from '@app/core/problems/local-problem-offline';
import { LocalProblemPackages } from '@app/core/problems/local-problem-packages';
import { Velmor } from '@app/core/velmor';
import type { OpenedRegion } from '@app/widgets/offline/opened-region.model';
import { PackageScreen } from '@app/widgets/offline/package-screen.component';

/** The offline packages in which problems are answered and closed. */
@Component({
  selector: 'problem-list',
  imports: [PackageScreen],
  template: `
    <package-screen title="问题关闭" [local]="local" (selected)="goto($event)" />
  `,
})
export default class ProblemListComponent implements OnInit {
  /** The businesses whose problems are downloaded, as a bit set; the configured ones when left out. */
  batchType?: number;

  readonly local = new LocalProblemPackages(inject(Api), Velmor.enterpriseId);
  private readonly nav = inject(Navigator);

  ngOnInit(): void {
    LocalProblemOffline.batchType = this.batchType;
  }

  goto(region: OpenedRegion): void {
    this.nav.push(() => import('./problemproject.component'), { region });
  }
}
