import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import { Responsibles } from '@app/widgets/form/responsibles';
import type { SelectableItem } from '@app/widgets/picker/selectable-item.model';

/** Who puts the problems of a point right. The answer names the unit apart from the others. */
export class PointPeople extends Responsibles {
  partner?: Pick<PartnerUnit, 'id' | 'name'>;

  override setUnit(unit?: SelectableItem): void {
    this.partner = unit && { id: String(unit.id), name: unit.name };
    super.setUnit(unit);
  }
}
