import type { StartupOptions } from './core/startup-options';

/** What a deployment sets: read from `settings.json` beside the page before the app starts. */
export interface Settings {
  /** Server addresses, tenant edition, version and title. */
  startup: StartupOptions;
  /** Configuration values in force until the server sends its own. */
  config: Record<string, unknown>;
}
