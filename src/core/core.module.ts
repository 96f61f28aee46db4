/*
 * Builds Angular provider lists and, in the same calls, writes the shared Velmor context. The
 * context changes at the moment forRoot is called, whereas the factories run only when the
 * injector first needs their service. CoreModule installs a config on each call,
 * OfflineModelModule only when it gets options, so the last call that installs one decides the
 * defaults. The offline list injects VelmorEvent but does not provide it; the core list does, so
 * both must reach the same injector.
 */
import { ErrorHandler, inject, type Provider } from '@angular/core';
import { Api } from '../api/api';
import { DocumentServers } from '../api/station/document-servers';
import { VideoPlatform } from '../api/video-platform';
import { Http } from '../platform/http';
import { NetworkInformation } from '../platform/network-information';
import { settings } from '../settings';
import { AppConfig } from './app-config';
import { AppErrorHandler } from './app-error-handler';
import { ApiClientBase } from './connection/api-client-base';
import { ApiConnection } from './connection/api-connection';
import { NetworkService } from './connection/network-service';
import { PushService } from './connection/push.service';
import { LocalHome } from './local/local-home';
import { SettingsStore } from './local/settings-store';
import { LocalFileStore } from './local/storage/local-file-store';
import { LocalStoreSettings } from './local/storage/local-store-settings';
import { Tables } from './local/storage/tables';
import type { StartupOptions } from './startup-options';
import type { Switches } from './switches';
import { AuthService } from './user/auth-service';
import { Velmor } from './velmor';
import { VelmorEvent } from './velmor-event';

/** Fills the context for requests and provides the services behind every page. */
export const CoreModule = {
  forRoot(options?: StartupOptions, defaults?: Partial<Switches>): Provider[] {
    if (options) {
      // An empty string counts as not named and keeps the former address.
      Velmor.api = options.api || Velmor.api;
      Velmor.file = options.file || Velmor.file;
      fillContext(options);
    }
    installConfig(defaults);
    ApiClientBase.openCache = (key) => new LocalFileStore(new LocalStoreSettings(key));

    // ErrorHandler is an alias of AppErrorHandler, so both tokens give one instance; useClass
    // would create a second.
    return [
      { provide: VelmorEvent, useValue: new VelmorEvent() },
      { provide: AppErrorHandler, useFactory: () => new AppErrorHandler() },
      { provide: ErrorHandler, useExisting: AppErrorHandler },
      { provide: SettingsStore, useFactory: () => new SettingsStore() },
      { provide: LocalFileStore, useFactory: () => new LocalFileStore() },
      { provide: ApiConnection, useFactory: () => new ApiConnection(new Http(), settings.signPrefix) },
      { provide: Api, useFactory: () => new Api(Velmor, inject(ApiConnection)) },
      { provide: DocumentServers, useFactory: () => new DocumentServers(inject(Api), Velmor) },
      { provide: VideoPlatform, useFactory: () => new VideoPlatform(inject(Api), Velmor) },
      { provide: AuthService, useFactory: () => new AuthService(inject(Api), inject(SettingsStore)) },
      { provide: LocalHome, useFactory: () => new LocalHome(inject(Api), inject(AuthService)) },
      { provide: PushService, useFactory: () => new PushService(Velmor, settings.pushAliasPrefix) },
    ];
  },
};

/** Fills the context for work on the phone; a server that is not named is the one that is. */
export const OfflineModelModule = {
  forRoot(options?: StartupOptions, defaults?: Partial<Switches>): Provider[] {
    if (options) {
      // With only nApi 'n', api and file both become 'n'. With only api 'a', fillContext makes
      // nApi 'a' as well, but file keeps its former value.
      Velmor.api = options.api || options.nApi || Velmor.api;
      Velmor.file = options.file || options.nApi || Velmor.file;
      fillContext(options);
      Velmor.Storage = localStorage;
      Velmor.File = Tables.app.files;
      Velmor.Network = NetworkService;
      Velmor.homeTitle = options.name || Velmor.homeTitle;
      Velmor.mobile = true;
      // Defaults that come without options are ignored here.
      installConfig(defaults);
    }
    return [
      { provide: NetworkService, useFactory: () => new NetworkService(inject(VelmorEvent), new NetworkInformation()) },
    ];
  },
};

function fillContext({ api, nApi, identity, enterpriseId, version }: StartupOptions): void {
  // Unlike the fields below, nApi does not fall back on its former value: options that name
  // neither address leave it empty.
  Velmor.nApi = nApi || api || '';
  Velmor.identity = identity || Velmor.identity;
  Velmor.enterpriseId = enterpriseId || Velmor.enterpriseId;
  Velmor.version = version || Velmor.version;
}

function installConfig(defaults?: Partial<Switches>): void {
  // A new object takes the place of the old one, so whoever kept a reference to the former config
  // goes on reading that.
  Velmor.config = new AppConfig();
  if (defaults) Velmor.config.set(defaults);
}
