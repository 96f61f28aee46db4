import type { CheckPanel } from './check-panel';

/** The page that shows a check panel, however deep in its work area. It provides itself under this name. */
export abstract class PanelHost {
  /** A spot check names its batch here; the panel takes the name away when it has been dealt with. */
  abstract init?: { batchId?: string };
  /** The panel that is shown; it enters itself. */
  abstract panel?: CheckPanel;

  /** A batch was opened, or closed. */
  abstract panelWorks(isWorking: boolean): void;
  /** The panel of a marker has gone. */
  abstract markerLeft(): void;
}
