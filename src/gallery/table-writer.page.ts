import { Component, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { LocalFileStore } from '@app/core/local/storage/local-file-store';
import { LocalStoreSettings } from '@app/core/local/storage/local-store-settings';

const TABLE = 'table-writer';

/** Writes one record after the other from three stores, for tests that close the page meanwhile. */
@Component({
  selector: 'table-writer',
  imports: [IonContent],
  template: `
    <ion-content class="ion-padding">
      <p>已保存：{{ stored }}</p>
      <p class="gap">缺失：{{ gap }}</p>
      <p>
        已确认：
        <span class="acknowledged">{{ acknowledged }}</span>
      </p>
    </ion-content>
  `,
})
export default class TableWriterPage implements OnInit {
  stored = 0;
  /** The first number that is missing among the stored ones, -1 when none is. */
  gap = -1;
  acknowledged = 0;

  private readonly stores = [TABLE, TABLE, ''].map((table) => new LocalFileStore(new LocalStoreSettings(table)));

  ngOnInit(): void {
    this.stores[0].findAll().subscribe((rows) => {
      this.stored = this.acknowledged = rows.length;
      this.gap = rows.findIndex(({ id }, index) => id !== index);
      this.write(rows.length);
    });
  }

  private write(from: number): void {
    for (let id = from; id < from + 200; id++) {
      const store = this.stores[id % 3];
      store
        .addOrUpdate({ id, value: `第${id}条` }, store.settings.table ? undefined : TABLE)
        .subscribe(() => (this.acknowledged = Math.max(this.acknowledged, id + 1)));
    }
  }
}
