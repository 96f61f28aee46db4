import { Pipe, type PipeTransform } from '@angular/core';
import { RectifyState } from '@app/api/v2/progress/daily-plan.model';

export const isToRectify = (state: number) => state === RectifyState.ToRectify || state === RectifyState.Returned;

/** The contents of a tab: all for 0, and the returned ones together with those to rectify. */
@Pipe({ name: 'rectifyState' })
export class RectifyStatePipe implements PipeTransform {
  transform<Content extends { rectifyState: number }>(list: Content[] | undefined, state: number): Content[] {
    return (list ?? []).filter(
      ({ rectifyState }) => !state || (isToRectify(state) ? isToRectify(rectifyState) : rectifyState === state),
    );
  }
}
