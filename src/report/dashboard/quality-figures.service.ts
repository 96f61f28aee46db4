import { Injectable, inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import { Api } from '@app/api/api';
import type { QualityScoreRecord, SafeDayRecord } from '@app/api/v2/reports/quality-score.model';
import { Velmor } from '@app/core/velmor';

/** Where the dashboard's scores and safe days come from. A server that keeps them elsewhere is met here. */
@Injectable({ providedIn: 'root' })
export class QualityFigures {
  private readonly api = inject(Api);

  scores(enterpriseId: string): Observable<QualityScoreRecord[]> {
    return this.api.dashboard.qualityScores(Velmor.enterpriseId, enterpriseId).pipe(map((list) => list || []));
  }

  /** Of each project of an enterprise, or each building of a phase. */
  scoresBelow(id: string): Observable<QualityScoreRecord[]> {
    return this.api.dashboard.qualityScores(Velmor.enterpriseId, id, true).pipe(map((list) => list || []));
  }

  safeDays(enterpriseId: string): Observable<SafeDayRecord | null> {
    return this.api.dashboard.safeDays(Velmor.enterpriseId, enterpriseId);
  }
}
