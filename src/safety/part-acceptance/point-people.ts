import { ResponsibleChoice, type Responsible } from '@app/widgets/form/responsible-choice';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';

/** The answer names the unit apart from the others. */
export interface PointInfo extends Responsible {
  partner?: { id: string; name: string };
}

/** Who puts the problems of a point right. */
export class PointPeople extends ResponsibleChoice {
  declare readonly info: PointInfo;

  override setUnit(unit?: SelectableItem): void {
    this.info.partner = unit && { id: String(unit.id), name: unit.name };
    super.setUnit(unit);
  }
}
