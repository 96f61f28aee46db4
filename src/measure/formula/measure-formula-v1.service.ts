import { InjectionToken } from '@angular/core';
import { MeasureFormulaService } from './measure-formula.service';

/** The formula service of the first generation of measuring pages. */
export const MeasureFormulaV1Service = new InjectionToken<MeasureFormulaService>('MeasureFormulaV1Service', {
  providedIn: 'root',
  factory: () =>
    new MeasureFormulaService({
      flagAllowsEmpty: true,
      hasPassMarkers: false,
      selectedBy: 'first',
    }),
});
