import type { ProblemResult } from '@app/api/v2/problem.model';
import type { PageSource } from '@app/core/navigator';
import type { LocalProblemOffline } from '@app/core/problems/local-problem-offline';

interface AnswerPage {
  data: ProblemResult;
  /** The problems that are answered together. */
  arrays: ProblemResult[];
  local: LocalProblemOffline;
  status?: number;
  stage?: { id: string };
}

/** Where a problem is answered: by the one who puts it right, or by the one who verifies. */
export function answerPage(isRectifier: boolean): PageSource<AnswerPage> {
  return isRectifier
    ? () => import('../answers/problem-rectify-modal.page')
    : () => import('../answers/problem-offline-rectify.page');
}
