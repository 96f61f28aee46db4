/*
 * Lets the user choose the kind of matter to start. The delivery confirmation is offered to
 * everyone, while the hoisting matters are loaded if the opener has set `see`. They come as a tree
 * of categories, which is flattened into one row per form. Both ways on hand over the posts that
 * the opener gave.
 */
import { Component, inject, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { map } from 'rxjs';
import { Api } from '@app/api/api';
import { engSourceEntry } from '@app/api/station/eng-source-entry';
import { LibraryType, type LibraryCategory, type LibraryRecord } from '@app/api/v2/checks/library.model';
import type { EngineeringPost } from '@app/api/v2/organisation/engineering.model';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { LoadState } from '@app/widgets/loading/load-state.component';
import { loader } from '@app/widgets/loading/loader';
import { PageHeader } from '@app/widgets/page-header.component';

const NEW_OR_IN_USE = 3;

/**
 * Goes depth first: a category's own libraries come before those of its children. A category with
 * [a] and a child with [b, c] gives [a, b, c]; a missing list counts as empty.
 */
const librariesOf = (categories: LibraryCategory[]): LibraryRecord[] =>
  categories.flatMap(({ libraries, children }) => [...(libraries ?? []), ...librariesOf(children ?? [])]);

/** What a user can start: his unit's delivery confirmation, and as a manager the matters of hoisting machinery. */
@Component({
  selector: 'document-type-choice',
  imports: [IonContent, LoadState, PageHeader],
  template: `
    <page-header title="新增事项审批" />
    <ion-content>
      <div class="list">
        <button class="row arrow" (click)="confirmDelivery()"><span class="text">执法文书电子送达确认书</span></button>
        @for (matter of matters.value; track matter.id) {
          <button class="row arrow" (click)="choice(matter)">
            <span class="text">{{ matter.name }}</span>
          </button>
        }
      </div>
      <load-state [of]="matters" [isEmpty]="matters.isFailed ? false : undefined" empty="" />
    </ion-content>
  `,
})
export default class DocumentTypeChoicePage implements OnInit {
  /** The user is a manager. */
  see = false;
  engSource: EngineeringPost[] = [];

  private readonly api = inject(Api);
  private readonly nav = inject(Navigator);

  readonly matters = loader(() => {
    const { partyId } = Velmor.user!.enterprise;
    return this.api.libraries
      .categories(partyId, LibraryType.MatterForm, null, 'categories,libraries', NEW_OR_IN_USE)
      .pipe(map(librariesOf));
  }, []);

  ngOnInit(): void {
    if (this.see) this.matters.load();
  }

  /** What was handed in stands in the centre's list. */
  confirmDelivery(): void {
    // The answer of the confirmation page closes this one too, so the user comes back to the list
    // and not to the choice.
    this.nav
      .push(() => import('../delivery/delivery-confirm.page'), { type: 'add', engSource: this.engSource })
      .subscribe(() => this.nav.close());
  }

  /**
   * This page takes the posts as `engSourceEntry` makes them, unlike the confirmation, which takes
   * them as they are. Nothing waits for its answer, so the choice stays open beneath it.
   */
  choice(matter: LibraryRecord): void {
    this.nav.push(() => import('@app/dangerous/application/hoisting-machinery-approve.component'), {
      sxname: matter.name,
      typeitem: matter,
      state: 'add',
      engSource: this.engSource.map(engSourceEntry),
    });
  }
}
