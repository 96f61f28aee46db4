import { concatMap, map, of, type Observable } from 'rxjs';
import { LocalTable } from '@app/core/local/local-table';
import type { LocalMeasure } from '@app/core/local/modules/local-measure';
import { readJson } from '@app/core/values/read-json';
import { remember } from '@app/core/values/remember';
import { Velmor } from '@app/core/velmor';
import type { ProblemDraft, ProblemInfo } from './problem-records';
import { responsibleOf } from '@app/widgets/form/responsible-choice';

type Answers = Omit<ProblemInfo, 'description'>;

/** What was said for the last problem of a business, with which the next one begins. */
export class LastEntry {
  private readonly cache: LocalTable<Answers & { id: string }>;
  private readonly regionKey: string;

  constructor(private readonly local: Pick<LocalMeasure, 'model' | 'constructionUser'>) {
    this.cache = new LocalTable(`${local.model}-cache-tags`);
    this.regionKey = `${local.model}_localRegion`;
  }

  get regionId(): string | undefined {
    return readJson(Velmor.Storage?.getItem(this.regionKey))?.id;
  }

  /** The last problem may lie in another project: its people count only where its unit works. */
  answers(): Observable<Answers> {
    return this.cache.find().pipe(
      concatMap((last) => {
        if (!last) return of({});
        const { timeLimit, accountabilityUnitId = '' } = last;
        return this.local.constructionUser
          .get(accountabilityUnitId)
          .pipe(map((unit) => ({ timeLimit, ...(unit && responsibleOf(last)) })));
      }),
    );
  }

  keep({ region, info: { description, ...answers } }: ProblemDraft): void {
    remember(this.regionKey, JSON.stringify(region));
    this.cache.set([{ id: 'last', ...answers }]).subscribe({ error: Velmor.error() });
  }
}
