import { LocalFileStore } from './storage/local-file-store';
import { LocalStoreSettings } from './storage/local-store-settings';
import type { Tables } from './storage/tables';

export interface Setting<T = any> {
  id: 'token' | 'user' | 'profile' | 'site' | 'partmeters' | 'owner';
  data: T;
}

/** What the app remembers of its user: token, login, profile, chosen site, the server's parameters, and whose the phone's data is. */
export class SettingsStore extends LocalFileStore<Setting> {
  constructor(tables?: Tables) {
    super(new LocalStoreSettings('settings'), tables);
  }
}
