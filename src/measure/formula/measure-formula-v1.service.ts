import { InjectionToken } from '@angular/core';
import { MeasureFormulaService, type FormulaVersion } from './measure-formula.service';

export const FIRST_VERSION: FormulaVersion = {
  flagAllowsEmpty: true,
  hasPassMarkers: false,
  selectedBy: 'first',
};

/** The formula service of the first generation of measuring pages. */
export const MeasureFormulaV1Service = new InjectionToken<MeasureFormulaService>('MeasureFormulaV1Service', {
  providedIn: 'root',
  factory: () => new MeasureFormulaService(FIRST_VERSION),
});
