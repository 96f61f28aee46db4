/** The deployment's start-up options, copied into the app context. */
export interface StartupOptions {
  api?: string;
  nApi?: string;
  file?: string;
  identity?: string;
  enterpriseId?: string;
  version?: string;
  name?: string;
}
