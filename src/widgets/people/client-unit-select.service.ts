import { GroupUnitSelectService } from './group-unit-select.service';

/** Offers everybody for copies, whatever the configuration says. */
export class ClientUnitSelectService extends GroupUnitSelectService {
  protected override readonly memberPicker = 'MemberSelectPage';
}
