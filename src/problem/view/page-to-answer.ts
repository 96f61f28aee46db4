import type { PageSource } from '@app/core/navigator';
import type { AnswerPage } from '../answers/answer-page';

/** Where a problem is answered: by the one who puts it right, or by the one who verifies. */
export function pageToAnswer(isRectifier: boolean): PageSource<AnswerPage> {
  return isRectifier
    ? () => import('../answers/problem-rectify-modal.page')
    : () => import('../answers/problem-offline-rectify.page');
}
