/*
 * Sorts the stored entries into sections by library once, at the start, and only displays them. A
 * Chosen group shows its entry's target name, a Matched one the library's name with the situation,
 * and an Information one the name of its single target with the situation.
 */
import { Component, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import type { LibraryRecord } from '@app/api/v2/checks/library.model';
import type { GradeEntry } from '@app/api/v2/safety/dangerous.model';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { GradeTargetKind, loggedSections, type GradeSection } from './grade-sections';

/** Shows how a level came about. */
@Component({
  selector: 'dangerous-project-ranksee',
  imports: [EmptyState, IonContent, PageHeader],
  template: `
    <page-header title="具体情况" />
    <ion-content>
      @for (section of values; track section.lib.id) {
        <div class="sub-title">{{ section.lib.name }}</div>
        <div class="list">
          @for (group of section.targets; track $index) {
            <div class="row">
              @if (group.type === kind.Chosen) {
                {{ group.value?.targetName }}
              } @else {
                <span class="text">{{ group.type === kind.Matched ? section.lib.name : group.targets[0].name }}</span>
                <span>{{ group.value?.situation }}</span>
              }
            </div>
          }
        </div>
      } @empty {
        <empty-state text="该分部分项未配置分级指标" />
      }
    </ion-content>
  `,
})
export default class DangerousProjectRankseeComponent implements OnInit {
  libraries: LibraryRecord[] = [];
  log: GradeEntry[] = [];
  /** `GradeType` */
  type?: number;

  /**
   * A group without a logged entry has an undefined value, hence the `?.` in the template. A
   * library without targets still gives a heading; the empty state appears only without libraries.
   */
  values: GradeSection<GradeEntry | undefined>[] = [];

  protected readonly kind = GradeTargetKind;

  /**
   * Later changes to the inputs are not picked up.
   */
  ngOnInit(): void {
    this.values = loggedSections(this.libraries, this.log);
  }
}
