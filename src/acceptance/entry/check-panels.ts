import type { Type } from '@angular/core';
import type { PanelName } from '@app/measure/checks/batch/panel-rules';
import type { CheckPanel } from '@app/measure/checks/panel/check-panel';

export interface PanelChoice {
  /** Shown in the work area with tags. */
  panel?: () => Promise<Type<CheckPanel>>;
  /** A work area that holds its panel itself, and takes `local` and `init`. */
  area?: () => Promise<Type<unknown>>;
}

/** What the configuration "biz16384:panel" chooses from. */
export const checkPanels: Record<PanelName, PanelChoice> = {
  new: {
    panel: () =>
      import('./partner-panels/measure-batchs-checks-new.component').then((m) => m.MeasureBatchsChecksNewComponent),
  },
  classic: {
    panel: () => import('./partner-panels/measure-batchs-checks.component').then((m) => m.MeasureBatchsChecksComponent),
  },
  unit: {
    panel: () =>
      import('./divided/measure-batchs-checks-unit.component').then((m) => m.MeasureBatchsChecksUnitComponent),
  },
  supply: {
    panel: () => import('./supply/measure-batchs-checks-v3.component').then((m) => m.MeasureBatchsChecksV3Component),
  },
  epc: { area: () => import('./divided/measure-batchs-epc.component').then((m) => m.MeasureBatchsEpcComponent) },
};
