import type { Observable } from 'rxjs';
import { LocalTable } from '../../local-table';
import type { Filter } from '../../storage/local-file-store';

/** A table in which several businesses can keep their records. With a `batchType` it reads and removes only those of one. */
export class SharedTable<Row extends { batchType?: number }> extends LocalTable<Row> {
  batchType?: number;

  override filter(test?: Filter<Row> | null): Filter<Row> {
    return (row, index, rows) => !this.isOthers(row) && (!test || test(row, index, rows));
  }

  /** The records of the other businesses. */
  others(): Observable<Row[]> {
    return this.local.findAll((row) => this.isOthers(row));
  }

  private isOthers({ batchType }: Row): boolean {
    return !!this.batchType && !!batchType && batchType !== this.batchType;
  }
}
