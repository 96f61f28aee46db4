/*
 * Prepares the page and then starts Angular. The steps run strictly one after the other, and the
 * application is created only when all of them have succeeded.
 */
import { provideZoneChangeDetection } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideIonic } from '@app/core/ionic/provide-ionic';
import { CoreModule, OfflineModelModule } from './core/core.module';
import { AppRootComponent } from './desktop/start/app-root.component';
import { reloadWithNewBuild, takeNewBuild } from './platform/kept-build';
import { becomeOnlyTab } from './platform/only-tab';
import { loadSettings, settings } from './settings';

async function start(): Promise<void> {
  reloadWithNewBuild();
  await becomeOnlyTab();
  await takeNewBuild();
  // The providers below read the settings while their list is being built, so loading must be
  // finished by then.
  await loadSettings();
  await bootstrapApplication(AppRootComponent, {
    providers: [
      provideZoneChangeDetection(),
      provideIonic({ mode: 'ios', hardwareBackButton: true }),
      CoreModule.forRoot(settings.startup, settings.config),
      OfflineModelModule.forRoot(settings.startup, settings.config),
    ],
  });
}

// A failure in any step ends here: the details go to the console, and the message replaces the
// whole body.
start().catch((error) => {
  console.error(error);
  document.body.textContent = '应用无法启动，请关闭后重试';
});
