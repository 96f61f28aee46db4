/*
 * Reads the address and either lists the entries of the businesses or opens a single page as a
 * sample user. ngOnInit chooses between the two. To open a page, sign-in, parameters and
 * navigation are joined into one stream, whose order matters because the parameters may come from
 * requests that need the user. A failure in that stream goes to the console.
 */
import { Component, EnvironmentInjector, inject, runInInjectionContext, type OnInit } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonList } from '@ionic/angular/ion-list';
import { IonListHeader } from '@ionic/angular/ion-list-header';
import { concatMap, defer, ignoreElements, concat, of, type Observable } from 'rxjs';
import { Navigator } from '@app/core/navigator';
import { AuthService } from '@app/core/user/auth-service';
import '@app/desktop/start/after-login';
import { businesses } from './businesses';
import type { GalleryEntry } from './gallery-entry';

const PASSWORD = 'Gongdi2026';

/**
 * Every page of the app, for looking at it and for the tests: /?gallery lists them, /?gallery=auth/login opens one,
 * and &user=jianli opens it as another sample user.
 */
@Component({
  selector: 'gallery-page',
  imports: [IonContent, IonList, IonListHeader, IonItem],
  template: `
    <ion-content>
      @for (business of shown; track business.name) {
        <ion-list>
          <ion-list-header>{{ business.name }}</ion-list-header>
          @for (entry of business.entries; track entry.name) {
            <ion-item [href]="'?gallery=' + business.name + '/' + entry.name">{{ entry.name }}</ion-item>
          }
        </ion-list>
      }
    </ion-content>
  `,
})
export default class GalleryPage implements OnInit {
  shown: { name: string; entries: GalleryEntry[] }[] = [];

  private readonly nav = inject(Navigator);
  private readonly auth = inject(AuthService);
  private readonly injector = inject(EnvironmentInjector);

  async ngOnInit(): Promise<void> {
    const address = new URLSearchParams(location.search);
    // "auth/login" gives the name auth and the entry login. A bare ?gallery gives an empty string
    // and "auth" has no second part, so both lead to the list.
    const [name, entryName] = address.get('gallery')!.split('/');
    if (!entryName) {
      // The imports start together, and Promise.all keeps the order of the businesses. If one of
      // them fails, the whole list stays empty.
      const loaded = Object.entries(businesses).map(async ([name, load]) => ({
        name,
        entries: (await load()).default,
      }));
      this.shown = await Promise.all(loaded);
      return;
    }
    const { default: entries } = await businesses[name]();
    const entry = entries.find((entry) => entry.name === entryName);
    if (!entry) throw new Error(`The gallery has no ${name}/${entryName}`);
    // The address wins over the entry, and the entry over the default. An empty &user= counts as
    // given, since ?? replaces only null and undefined.
    this.open(entry, address.get('user') ?? entry.user ?? 'shigong');
  }

  private open({ page, params = {} }: GalleryEntry, user: string): void {
    // Without defer a params function would run before the sign-in. It also runs outside the
    // constructor, where inject would throw without the injector passed here.
    const fetched = defer(() =>
      typeof params === 'function'
        ? runInInjectionContext(this.injector, params as () => Observable<object>)
        : of(params),
    );
    // Drops what the sign-in yields, so that only the parameters reach push. An error in the
    // sign-in skips the two later steps.
    concat(this.signIn(user).pipe(ignoreElements()), fetched)
      .pipe(concatMap((params) => this.nav.push(page, params)))
      .subscribe({ error: (failure) => console.error('The page did not open:', failure) });
  }

  private signIn(username: string): Observable<unknown> {
    const code = 'gallery';
    const sign = this.auth.api.security.connection.sign(code);
    const form = { username, password: PASSWORD, grant_type: 'rsa', code, sign };
    // Subscribes to the profile only once the login has completed.
    return concat(
      this.auth.login(form, () => null),
      this.auth.profile_online(),
    );
  }
}
