/*
 * Shows an acceptance batch from the side of one role at a time and leads from a line to the
 * points on the drawing. batchDetail turns the batch into one view for each role, and `role`
 * chooses among them. The columns read the lines of that view, and tapping a name calls goPoint,
 * which opens the result page only if the target has values placed on a drawing. Which targets
 * have them is asked once for each batch and then remembered.
 */
import { DatePipe } from '@angular/common';
import { Component, DestroyRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { map, of, tap, type Observable } from 'rxjs';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { EnterpriseType } from '@app/api/v2/organisation/enterprise.model';
import { Dialogs } from '@app/core/dialogs';
import { toast } from '@app/core/toast';
import { Velmor } from '@app/core/velmor';
import { notLoaded } from '@app/widgets/loading/not-loaded';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { PageHeader } from '@app/widgets/page-header.component';
import type { ReportColumn, ReportColumns } from '@app/widgets/report/report-columns';
import { ReportTable } from '@app/widgets/report/report-table.component';
import { StateTabs } from '@app/widgets/tabs/state-tabs.component';
import { partyNames } from '../party-names';
import { BatchRecordPage } from '../records/batch-record-page';
import { BatchTabs } from '@app/widgets/tabs/batch-tabs.component';
import { GroupPhotos } from '../records/group-photos.component';
import { batchDetail, detailRoles, isControl, mattersOfRole, type BatchDetail, type TargetLine } from './batch-detail';

/**
 * Warns only at the exact verdict 不合格, so a rate such as "85.67%" or the "-" of a missing value
 * stays plain.
 */
const figure = (title: string, field: 'result' | 'firstResult' | 'rate' | 'firstRate'): ReportColumn<TargetLine> => ({
  title,
  text: (line) => line[field],
  warns: (line) => line[field] === '不合格',
  width: 58,
});

/** A batch as one role at a time has accepted it. */
@Component({
  selector: 'acceptance-batch-detail',
  imports: [BatchTabs, DatePipe, GroupPhotos, IonContent, LoadState, PageHeader, ReportTable, StateTabs],
  templateUrl: './acceptance-batch-detail.page.html',
  styleUrls: ['../records/sheet.css', '../records/spot-check.css'],
  styles: `
    state-tabs {
      margin-top: 12px;
    }
    section:has(.no-photos) {
      display: none;
    }
    report-table {
      height: auto;
      overscroll-behavior-y: auto;
    }
  `,
})
export default class AcceptanceBatchDetailPage extends BatchRecordPage<BatchDetail> {
  /**
   * Has to be one of the roles in detailRoles, as the views are keyed by these.
   */
  role: number = EnterpriseType.Construction;

  protected readonly prepare = batchDetail;
  protected readonly roles = detailRoles.map(({ role, party }) => ({
    value: role as number,
    name: partyNames()[party] || '建设单位',
  }));
  protected readonly captions = ['分项', '部位', '单位', '班组'];
  protected readonly statuses: Partial<Record<string, string>> = { 合格: 'pass', 不合格: 'fail' };
  protected readonly controlColumns: ReportColumns<TargetLine> = [
    { title: '检查项', text: (line) => line.name, width: 128, isLeftAligned: true, tap: (line) => this.goPoint(line) },
    figure('结果', 'result'),
    figure('复验前', 'firstResult'),
  ];
  /**
   * Takes its first column from controlColumns, so it has to be initialised after it.
   */
  protected readonly generalColumns: ReportColumns<TargetLine> = [
    this.controlColumns[0],
    figure('结果', 'result'),
    figure('合格率', 'rate'),
    { title: '复验前', columns: [figure('结果', 'firstResult'), figure('合格率', 'firstRate')] },
  ];

  private readonly dialogs = inject(Dialogs);
  private readonly destroyed = inject(DestroyRef);
  /** For each batch the ids of the targets that have values on a drawing. */
  private readonly targetPoints = new Map<string, Set<string>>();

  check(): void {
    const { data } = this.shown.value!;
    // Asks for the user's own role, not the one shown. Roles that fold into the same one count
    // too, so a colleague's check at another level may already settle it.
    if (mattersOfRole(data, this.auth.getRoleType()).length) toast('您所属角色已验收，无需再验！');
    else this.startSpotCheck(data, data.regionName);
  }

  goPoint({ record, name }: TargetLine): void {
    // The role whose view is shown hasn't checked this target, so there is nothing to open.
    if (!record) return this.sayEmpty();
    const { data } = this.shown.value!;
    const { regionName, libraryName } = data;
    // The record's own batch and region come first; those of the batch shown only fill in where it
    // has none.
    const [id, regionId] = [record.batchId ?? data.id, record.regionId ?? data.regionId];
    // The record is spread first, so that the batch's id replaces any id of its own.
    const items = { ...record, id, regionId, targetName: name, regionName, libraryName };
    const open = () =>
      this.nav.push(() => import('@app/report/result-check/report-result-check.page'), {
        items,
        tittle: name,
        show: true,
        dateType: isControl(record) ? 2 : 1,
        proDet: false,
        batchType: BatchType.ProcedureAcceptance,
      });
    // If the page is destroyed before the answer comes, the subscription ends and no page is
    // pushed. A failed request opens nothing either.
    this.placedTargets(data)
      .pipe(takeUntilDestroyed(this.destroyed))
      .subscribe({
        next: (placed) => (placed.has(record.targetId) ? open() : this.sayEmpty()),
        error: notLoaded(),
      });
  }

  private sayEmpty(): void {
    this.dialogs.toast('未录入数据', 2000);
  }

  private placedTargets({ id, regionId, libraryId }: AcceptanceBatch): Observable<Set<string>> {
    // A known set is answered at once, without a request or a loading sign, even when it is empty.
    const known = this.targetPoints.get(id);
    if (known) return of(known);
    // Only values with a geomeryPointId count, and a missing list gives an empty set. An error
    // skips the `tap`, so the next call asks again.
    return this.api.reports.safetyReportTargetValus(Velmor.enterpriseId, id, undefined, regionId, libraryId).pipe(
      this.dialogs.loading(),
      map((values) => new Set(values?.filter((value) => value.geomeryPointId).map((value) => value.targetId))),
      tap((placed) => this.targetPoints.set(id, placed)),
    );
  }
}
