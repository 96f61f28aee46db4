/*
 * Loads one batch and lays it out as a sheet of labelled facts, a bar code and a matrix of checked
 * items. `ngOnInit` starts the loader, which fetches the batch first, because the requests in
 * `complete` need its library and region ids. `complete` then joins their answers with the matter
 * picked by `sheetMatter` into one plain object, from which the template draws the sheet.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { forkJoin, map, of, switchMap } from 'rxjs';
import { Api } from '@app/api/api';
import { buildingOf, stageOf } from '@app/api/region-ids';
import type { AcceptanceBatch } from '@app/api/v2/checks/acceptance-batch.model';
import { BatchType } from '@app/api/v2/checks/batch.model';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';
import { DETAIL_FIELDS } from '../records/batch-record-page';
import { BarCode } from './bar-code.component';
import { RecordMatrix } from './record-matrix.component';
import { formText, placeText, sheetItems, sheetMatter, sheetPersons } from './targets-sheet';

/**
 * Shared by the library, form and category requests, so that their answers belong to the same kind
 * of batch.
 */
const batchType = BatchType.ProcedureAcceptance;

/** 省统表: a batch in the province's form, with every target of its library. */
@Component({
  selector: 'acceptance-batch-targets',
  imports: [BarCode, IonContent, LoadState, PageHeader, RecordMatrix],
  template: `
    <page-header title="省统表" />
    <ion-content class="plain">
      @if (sheet.value; as sheet) {
        <h1>{{ sheet.libraryName }}检验批质量验收记录</h1>
        @if (sheet.code) {
          <bar-code [code]="sheet.code" />
        }
        <table>
          @for (fact of sheet.facts; track fact[0]) {
            <tr>
              <th>{{ fact[0] }}</th>
              <td>{{ fact[1] }}</td>
            </tr>
          }
        </table>
        @if (sheet.items.length) {
          <record-matrix [items]="sheet.items" />
        } @else {
          <p class="form-hint">暂无施工、监理或建设单位的验收记录</p>
        }
      }
      <load-state [of]="sheet" />
    </ion-content>
  `,
  styleUrl: '../records/sheet.css',
  styles: `
    h1 {
      margin: 16px var(--gap) 12px;
      font-size: 18px;
      font-weight: 600;
      text-align: center;
    }
    table {
      margin-block: 12px;
    }
    th {
      width: 112px;
    }
    td {
      padding-inline: 8px;
      text-align: start;
    }
  `,
})
export default class AcceptanceBatchTargetsComponent implements OnInit {
  /**
   * Must be set before `ngOnInit`, whose load puts it into the request.
   */
  batchId!: string;

  private readonly api = inject(Api);
  /**
   * The request sits in a function, so `batchId` is read when the function runs and not while the
   * component is being constructed.
   */
  readonly sheet = loader(() =>
    this.api.batchs
      .batchsGet(Velmor.enterpriseId, this.batchId, DETAIL_FIELDS)
      .pipe(switchMap((batch) => this.complete(batch))),
  );

  ngOnInit(): void {
    this.sheet.load();
  }

  /**
   * `forkJoin` emits once, after its requests have completed, and a failure of one fails the whole
   * sheet. Without a matter there is no form to look up, and `of([])` completes at once so that
   * the others are not held up. The libraries are asked for by the id without its last five
   * characters, `AB12345` as `AB`, and the exact one is picked from the answer.
   */
  private complete(batch: AcceptanceBatch) {
    const { enterpriseId } = Velmor;
    const { libraryId, regionId } = batch;
    const matter = sheetMatter(batch);
    return forkJoin({
      libraries: this.api.libraries.query(enterpriseId, libraryId.slice(0, -5), batchType, 'targets,secondaries'),
      forms: matter ? this.api.batchs.libraryExtends(enterpriseId, batchType, regionId) : of([]),
      building: this.api.regions.get(enterpriseId, buildingOf(regionId)),
      stage: this.api.regions.get(enterpriseId, stageOf(regionId)),
      categories: this.api.libraries.categories(enterpriseId, batchType),
    }).pipe(
      map(({ libraries, forms, building, stage, categories }) => {
        // If no entry has the exact id, the name falls back to the batch's own, the bar code is
        // left out and the items come from the matter alone.
        const library = libraries?.find(({ id }) => id === libraryId);
        const libraryName = library?.name ?? batch.libraryName;
        const responsible = matter?.librarys?.[0];
        const items = sheetItems(library?.targets ?? [], matter);
        // Needs the finished items, because their records are searched for names before those of
        // the other matters.
        const { liabilityName, relevantName } = sheetPersons(batch, matter, items);
        // Pairs of label and value. The template tracks rows by label, so the labels must differ.
        // A missing value leaves its cell empty but keeps the row. The category is the first whose
        // id occurs anywhere in the library id, so the order of the categories counts.
        const facts = [
          ['单位工程名称', stage?.fullName ?? stage?.name],
          ['分部工程名称', categories?.find(({ id }) => libraryId.includes(id))?.name],
          ['分项工程名称', libraryName],
          ['检验批部位', placeText(batch, building?.name)],
          ['检验批容量', formText(forms ?? [], matter)],
          ['施工单位', responsible?.accountabilityUnitName],
          ['施工班组', responsible?.teamName || batch.teamName],
          ['责任人', liabilityName],
          ['抄送人', relevantName],
          ['验收人', matter?.checkedUser],
        ];
        return { libraryName, code: library?.code, facts, items };
      }),
    );
  }
}
