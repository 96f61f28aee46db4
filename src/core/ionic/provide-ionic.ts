import { makeEnvironmentProviders, provideAppInitializer, type EnvironmentProviders } from '@angular/core';
import { AngularDelegate, ConfigToken } from '@ionic/angular/common';
import { ModalController } from '@ionic/angular/modal-controller';
import { initialize, type IonicConfig } from '@ionic/core/components';

/** Ionic's own `provideIonicAngular` brings Angular's router into the first load, and this app has its own stacks. */
export function provideIonic(config: IonicConfig): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: ConfigToken, useValue: config },
    AngularDelegate,
    ModalController,
    provideAppInitializer(() => {
      // Ionic's styles hide its elements until they are ready, unless the page is marked so.
      document.documentElement.classList.add('ion-ce');
      initialize(config);
    }),
  ]);
}
