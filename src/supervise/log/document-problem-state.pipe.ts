import { Pipe, type PipeTransform } from '@angular/core';
import { withinState } from '@app/widgets/tabs/within-state';

/** The problems whose status has no bit outside a tab's state; all of them for 0. */
@Pipe({ name: 'documentProblemState' })
export class DocumentProblemStatePipe implements PipeTransform {
  transform<Problem extends { status: number }>(list: Problem[], state: number): Problem[] {
    return withinState(list, state, ({ status }) => status);
  }
}
