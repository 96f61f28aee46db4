/*
 * Checks what the unit and team pickers are offered, with a fake navigator and in-memory partner
 * tables in place of the phone's.
 */
import { firstValueFrom, of } from 'rxjs';
import type { PartnerUnit } from '@app/api/v2/organisation/partner.model';
import type { Navigator } from '@app/core/navigator';
import { GroupUnitSelectService } from './group-unit-select.service';

const none = { findAll: () => of([]) };

function serviceOf(units: PartnerUnit[]) {
  // Answers with all the rows it was given, as if the user had picked each, and keeps its
  // arguments for the tests.
  const modal = vi.fn((_page: unknown, { data }: { data: object[] }) => of(data));
  const local = { constructionUser: { findAll: () => of(units) }, superUser: none, memberUer: none };
  return { modal, service: new GroupUnitSelectService({ modal } as unknown as Navigator, local) };
}

const unit = (id: string, partnerType: number, more: Partial<PartnerUnit> = {}) => ({
  id,
  name: id,
  type: 2,
  partnerType,
  ...more,
});

it('offers the units that pass the filter, without the mark of an earlier pick', async () => {
  const picked = { ...unit('宏筑', 1), checked: true };
  const { service, modal } = serviceOf([picked, unit('鼎安', 2)]);
  // Of the two units only 宏筑 has partner type 1. `toMatchObject` also compares the length of the
  // array, so 鼎安 slipping through would fail.
  await firstValueFrom(service.openAccountabilitys('', (units) => of(units.filter((one) => one.partnerType === 1))));
  expect(modal.mock.calls[0][1]).toMatchObject({ title: '责任单位', data: [{ id: '宏筑', checked: false }] });
});

it('asks for no team when there is none, but shows an empty list of units', async () => {
  const { service, modal } = serviceOf([]);
  expect(await firstValueFrom(service.openTeams())).toEqual([]);
  expect(modal).not.toHaveBeenCalled();
  await firstValueFrom(service.openAccountabilitys());
  expect(modal).toHaveBeenCalledOnce();
});
