/*
 * Filters the given materials while the user types, and shows the history as long as the search
 * text is empty. A choice from either list goes through `select`, which looks up the current
 * material, moves it to the end of the stored history, emits an event and closes the page with it.
 * `materials` and `local` have to be set before the page starts, as the history is loaded in
 * `ngOnInit`.
 */
import { SlicePipe } from '@angular/common';
import { Component, inject, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonIcon } from '@ionic/angular/ion-icon';
import { map } from 'rxjs';
import { notSaved } from '@app/core/local/local-table';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { EmptyState } from '@app/widgets/loading/empty-state.component';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { MoreRows } from '@app/widgets/loading/more-rows.component';
import { PageHeader } from '@app/widgets/page-header.component';
import { PinyinService } from '@app/widgets/search/pinyin.service';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import type { FoundMaterial, LocalMaterial } from '../store/local-material';

/**
 * The limit applies when an entry is stored, not when the history is shown.
 */
const HISTORY_LENGTH = 10;

/** Finds a material by its name or its initials, and offers those that were found last. Answers with the material. */
@Component({
  selector: 'material-search',
  imports: [
    EmptyState,
    IonButton,
    IonContent,
    IonIcon,
    LoadState,
    MoreRows,
    PageHeader,
    SlicePipe,
    VelmorSearchbarComponent,
  ],
  template: `
    <page-header title="搜索材料"><velmor-searchbar belowTitle (outPut)="change($event)" /></page-header>
    <ion-content>
      @let shown = search ? data : historys.value;
      @if (!search) {
        <div class="sub-title">
          <ion-icon name="qv-history" />
          搜索历史
        </div>
      }
      <div class="list">
        @for (material of shown | slice: 0 : more.shown; track material.id) {
          <button class="row" (click)="select(material)">
            <span class="text">
              {{ material.name }}
              <small>{{ material.parentName }}</small>
            </span>
          </button>
        }
      </div>
      <more-rows #more [of]="shown.length" />
      @if (!search) {
        <load-state [of]="historys" empty="暂无搜索历史" />
        @if (shown.length) {
          <ion-button expand="block" fill="clear" (click)="clean()">清空搜索历史</ion-button>
        }
      } @else if (!shown.length) {
        <empty-state text="未找到相关材料" />
      }
    </ion-content>
  `,
  styles: `
    .sub-title {
      justify-content: flex-start;
      gap: 6px;
    }
    ion-icon {
      font-size: 22px;
    }
  `,
})
export default class MaterialSearchPage implements OnInit {
  materials: FoundMaterial[] = [];
  local!: LocalMaterial;

  search = '';
  /** The matches. */
  data: FoundMaterial[] = [];
  /**
   * `select` appends, so the store runs from the oldest to the newest; reversed, the latest choice
   * is on top.
   */
  readonly historys = loader(() => this.history.findAll().pipe(map((stored) => stored.reverse())), []);

  private readonly nav = inject(Navigator);
  private readonly pinyin = inject(PinyinService);

  ngOnInit(): void {
    this.historys.load();
  }

  change(text: string): void {
    // Trimmed first, so that mere blanks count as no search and bring back the history.
    this.search = text.trim();
    this.data = this.search ? this.materials.filter(({ name }) => this.pinyin.matches(name, this.search)) : [];
  }

  select(entry: FoundMaterial): void {
    // The history has it as it was then: brands and models may have been added since.
    const material = this.materials.find(({ id }) => id === entry.id) ?? entry;
    // An entry with the same id is taken out before the material is appended, so a repeated choice
    // moves to the end instead of standing twice. With ten others stored, a new one makes eleven
    // and `slice` drops the oldest.
    this.history.local
      .edit((stored) => [...stored.filter(({ id }) => id !== material.id), material].slice(-HISTORY_LENGTH))
      .subscribe({ error: Velmor.error() });
    // Doesn't wait for the history: if storing that fails, the error is reported and the material
    // is answered all the same.
    Velmor.events.emit('selectMaterial', material);
    this.nav.close(material);
  }

  clean(): void {
    // Reloads after the removal has succeeded, so a failure leaves the list as it was.
    this.history.removeAll().subscribe({ next: () => this.historys.reload(), error: notSaved() });
  }

  /**
   * A getter, because `local` is assigned after construction; a field initialiser would read it
   * too early.
   */
  private get history() {
    return this.local.localMaterialSearchHistory;
  }
}
