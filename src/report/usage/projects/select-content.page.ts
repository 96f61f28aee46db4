/*
 * Offers companies and their projects as a tree and closes with the part selected last. The loader
 * fetches the tree, regionsCtrl tells the tree component how to descend and what may be picked,
 * and the selection flows back through the two-way binding. Nothing is sent on until dismiss runs.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { of } from 'rxjs';
import { Api } from '@app/api/api';
import { ProjectStatus, RegionType } from '@app/api/v2/organisation/region.model';
import { Navigator } from '@app/core/navigator';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { LoadedTree } from '@app/widgets/report-filter/loaded-tree.component';
import type { SelectCtrl, TreeSelection } from '@app/widgets/tree/select-ctrl';
import { companyProjects, type ProjectNode } from './company-projects';

/**
 * Joins both statuses into one value for a single query, so projects not yet started are offered
 * here as well.
 */
const NOT_DELIVERED = ProjectStatus.NotStarted | ProjectStatus.UnderConstruction;

/**
 * Takes undefined too, because the first element of an empty list is passed in below.
 */
const isProject = (node?: ProjectNode) => node?.regionType === RegionType.Project;

/** A modal that answers with some projects of a company, or with the company itself. */
@Component({
  selector: 'select-content',
  imports: [IonButton, IonContent, LoadedTree, PageHeader],
  template: `
    <page-header title="选择内容"><ion-button (click)="dismiss()">确定</ion-button></page-header>
    <ion-content [scrollY]="false">
      <loaded-tree [of]="projectList" [ctrl]="regionsCtrl" [(selected)]="regionsSelected" />
    </ion-content>
  `,
  styles: `
    loaded-tree {
      height: 100%;
    }
  `,
})
export default class SelectContentPage implements OnInit {
  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly projectList = loader(
    () => companyProjects(this.api, (id) => this.api.regions.projects(id, null, null, NOT_DELIVERED)),
    [],
  );
  /**
   * A list allows several picks if its first node is a project. Children are wrapped in an
   * observable although they are already loaded, and a company without any gives an empty list.
   */
  readonly regionsCtrl: SelectCtrl<ProjectNode> = {
    isMultiple: ([first]) => isProject(first),
    canSelect: isProject,
    // A project may come with its stages, which are not offered.
    getChildren: (node) => of(isProject(node) ? [] : (node.children ?? [])),
  };
  regionsSelected: TreeSelection<ProjectNode> = [];

  ngOnInit(): void {
    this.projectList.load();
  }

  dismiss(): void {
    // The last element belongs to the deepest level chosen. With no selection it is undefined, and
    // the modal then closes with undefined instead of an object around it.
    const projForm = this.regionsSelected.at(-1);
    this.nav.close(projForm && { projForm });
  }
}
