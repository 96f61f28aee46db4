/*
 * Lets the user choose a place from the tips for a typed name, by a tap on the map, or by the
 * phone's position. Typed text runs from outs through a debounced stream to the tips, while taps
 * and fixes go through choose, which waits for an address. Each way ends in item and latLng, and
 * sure hands item to the navigator. A new choice ends the pending one, so a slow answer can't
 * replace it.
 */
import { Component, inject, type OnDestroy, type OnInit } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonIcon } from '@ionic/angular/ion-icon';
import { EMPTY, Subject, catchError, concatMap, debounceTime, defer, finalize, switchMap, tap } from 'rxjs';
import type { Observable, Subscription } from 'rxjs';
import { Dialogs } from '@app/core/dialogs';
import { Navigator } from '@app/core/navigator';
import { Velmor } from '@app/core/velmor';
import { PageHeader } from '@app/widgets/page-header.component';
import { VelmorSearchbarComponent } from '@app/widgets/search/velmor-searchbar.component';
import { GeocodingService } from './geocoding.service';
import { GeometryMapDirective } from './geometry-map.directive';
import type { PickedLocation } from './picked-location.model';
import { firstFix } from './position-recorder';

/** Picks a place by its name, on the map, or where the phone is. */
@Component({
  selector: 'location-picker',
  imports: [IonButton, IonContent, IonFooter, IonIcon, GeometryMapDirective, PageHeader, VelmorSearchbarComponent],
  templateUrl: './location-picker.page.html',
  styleUrl: './location-picker.page.css',
})
export default class LocationPickerPage implements OnInit, OnDestroy {
  /**
   * ngOnInit takes the map's first position from here, so a place given beforehand must be set by
   * then.
   */
  item: Partial<PickedLocation> = {};
  latLng = '';
  data: PickedLocation[] = [];
  /**
   * Kept apart from data: the hidden tips stay, and outs can show them again for the same text.
   */
  show = false;
  search = '';
  /** The phone may need long to find itself, and under a roof for ever. */
  isLocating = false;

  private readonly nav = inject(Navigator);
  private readonly geocoding = inject(GeocodingService);
  private readonly dialogs = inject(Dialogs);
  private readonly texts = new Subject<string>();
  private searching?: Subscription;
  /** The text whose tips are listed. */
  private searched = '';
  /** The address that is asked for. A newer choice ends it. */
  private choosing?: Subscription;

  ngOnInit(): void {
    this.latLng = this.item.location ?? '';
    // switchMap drops a running search even when the newer text is empty or already searched,
    // because EMPTY takes its place.
    this.searching = this.texts
      .pipe(
        debounceTime(1000),
        switchMap((text) => (text && text !== this.searched ? this.findTips(text) : EMPTY)),
      )
      .subscribe((tips) => {
        this.data = tips;
        // The field may have been emptied since the search began; then the tips stay hidden.
        this.show = !!this.search;
      });
  }

  ionViewDidEnter(): void {
    if (!this.latLng) this.dingwei();
  }

  ionViewWillLeave(): void {
    this.choosing?.unsubscribe();
  }

  ngOnDestroy(): void {
    this.searching?.unsubscribe();
    this.choosing?.unsubscribe();
  }

  outs(text: string): void {
    this.search = text;
    this.texts.next(text);
    // The tips for the same text aren't asked for again.
    this.show = !!text && text === this.searched;
  }

  select(tip: PickedLocation): void {
    this.choosing?.unsubscribe();
    this.item = tip;
    this.latLng = tip.location;
    this.show = false;
  }

  latLngChange(location: string): void {
    this.show = false;
    // The marker stays where it was until an address is found, and also when none is.
    this.choose(this.geocoding.address(location));
  }

  /** Takes the phone's next position. */
  dingwei(): void {
    // Deferred because choose first ends the previous run, whose finalize sets isLocating to
    // false. Set any earlier, the flag would be cleared while the new fix is still awaited.
    const fix = defer(() => {
      this.isLocating = true;
      return firstFix();
    });
    this.choose(
      fix.pipe(
        concatMap((position) => this.geocoding.address(position.join())),
        finalize(() => (this.isLocating = false)),
      ),
    );
  }

  sure(): void {
    this.nav.close(this.item);
  }

  close(): void {
    this.nav.close();
  }

  private findTips(text: string): Observable<PickedLocation[]> {
    // The text counts as searched only once its tips arrive, so a failed one can be asked for
    // again. Catching the error in here keeps the stream of texts alive.
    return this.geocoding.tips(text).pipe(
      tap(() => (this.searched = text)),
      catchError((error) => this.fail(error)),
    );
  }

  private choose(place: Observable<PickedLocation | undefined>): void {
    this.choosing?.unsubscribe();
    this.choosing = place.pipe(catchError((error) => this.fail(error))).subscribe((found) => {
      if (!found) return this.dialogs.toast('没有查到这里的地址，请换个位置');
      this.item = found;
      this.latLng = found.location;
    });
  }

  private fail(error: unknown): Observable<never> {
    Velmor.error()(error);
    this.dialogs.toast('位置查询失败，请检查网络或稍后重试');
    // Completes without a value, so the subscribers keep the item and tips they had.
    return EMPTY;
  }
}

export { LocationPickerPage as PositionPickerPage };
