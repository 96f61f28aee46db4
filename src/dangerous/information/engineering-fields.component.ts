/*
 * Shows the names of the chosen project and engineering and passes each click on to the
 * `EngineeringChoice` that it was given. The choice and its loading live in that object, so this
 * component keeps no state of its own.
 */
import { Component, Input } from '@angular/core';
import { LoadState } from '@app/widgets/loading/load-state.component';
import type { EngineeringChoice } from './engineering-choice';

@Component({
  selector: 'engineering-fields',
  imports: [LoadState],
  template: `
    <load-state [of]="of.projects" empty="暂无在建项目" />
    <button class="field required arrow" (click)="of.selProject()">
      <span>项目选择</span>
      <span [class.placeholder]="!of.project">{{ of.project?.name ?? '请选择' }}</span>
    </button>
    <button class="field required arrow" (click)="of.selEngineering()">
      <span>工程选择</span>
      <span [class.placeholder]="!of.engineering">{{ of.engineering?.name ?? '请选择' }}</span>
    </button>
  `,
})
export class EngineeringFields {
  @Input({ required: true }) of!: EngineeringChoice;
}
