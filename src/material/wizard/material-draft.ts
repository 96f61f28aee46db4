import dayjs from 'dayjs';
import {
  MaterialResult,
  SupplyType,
  type ApproachDetail,
  type DeliveryNoteLine,
  type Material,
  type MaterialAcceptanceRecord,
  type MaterialAcceptanceRow,
} from '@app/api/v2/materials/material.model';
import { copyRecord } from '@app/core/local/storage/copy-record';
import { Velmor } from '@app/core/velmor';
import { DAY } from '@app/widgets/dates/date-range';
import type { MaterialRole, RoleFields } from '../store/material-config';
import { joinNames, namesOf } from '../store/name-lists';
import { handlings, linesOf, summedUp } from '../store/result-rules';

const TIME = 'YYYY-MM-DDTHH:mm:ss';

/** All that the steps of the wizard have entered. */
export interface MaterialEntry {
  record: MaterialAcceptanceRecord;
  /** The chosen material. That of a delivery note is only a name: it stands for no entry of the catalogue. */
  material?: Pick<Material, 'id' | 'name' | 'unit'>;
  /** These are chosen once for all rows. */
  unit: string;
  /** Joined by ",", like the places. */
  contractBrand: string;
  places: string;
  /** The rows of brands that were deselected: each comes back with its brand. */
  deselected: MaterialAcceptanceRow[];
}

/** Every step edits the one entry, so nothing is lost when a step goes. */
export class MaterialDraft {
  /** What the catalogue says of the material. */
  private catalogued?: Material;

  private constructor(
    public entry: MaterialEntry,
    readonly role: MaterialRole,
    /** Only a record that was never saved and has no delivery note may get another material. */
    readonly canChangeMaterial: boolean,
  ) {}

  /** Works on a copy. */
  static of(record: MaterialAcceptanceRecord, role: MaterialRole): MaterialDraft {
    return new MaterialDraft(entryOf(copyRecord(record)), role, false);
  }

  static begin(
    head: Pick<MaterialAcceptanceRecord, 'supplyType' | 'regionId' | 'regionName'>,
    role: MaterialRole,
    note: DeliveryNoteLine[] = [],
  ): MaterialDraft {
    const now = dayjs();
    const record: MaterialAcceptanceRecord = {
      ...head,
      id: Velmor.uuid(),
      enterpriseId: Velmor.enterpriseId,
      approachDate: now.format(DAY),
      batchNumber: now.format('YYYYMMDDHHmm'),
      materialAcceptance: [],
      [role.own.id]: String(Velmor.user!.id),
      [role.own.name]: Velmor.user!.displayName,
      [role.own.date]: now.format(TIME),
    };
    if (note.length) takeNote(record, note);
    return new MaterialDraft(entryOf(record), role, !note.length);
  }

  get data(): MaterialAcceptanceRecord {
    return this.entry.record;
  }

  get material(): Material | undefined {
    return this.catalogued ?? this.entry.material;
  }

  get rows(): MaterialAcceptanceRow[] {
    return this.data.materialAcceptance;
  }

  get brands(): string {
    return joinNames(this.rows.map(({ brandName }) => brandName));
  }

  /** Another material takes the rows with it. */
  chooseMaterial(material: Material, contractBrand = ''): void {
    const { entry } = this;
    this.catalogued = material;
    const { id, name, unit } = material;
    if (id === entry.material?.id) return;
    entry.material = { id, name, unit };
    entry.record.materialAcceptance = entry.deselected = [];
    entry.unit = namesOf(unit).length === 1 ? unit : '';
    entry.contractBrand = contractBrand;
  }

  chooseUnit(unit: string): void {
    this.entry.unit = unit;
    for (const row of this.rows) row.unit = unit;
  }

  chooseContractBrands(names: string[]): void {
    this.entry.contractBrand = joinNames(names);
    for (const row of this.rows) row.contractClaim = this.entry.contractBrand;
  }

  choosePlaces(names: string[]): void {
    this.entry.places = names.join(',');
    for (const row of this.rows) row.userBuilding = this.entry.places;
  }

  chooseSupplyType(supplyType: number): void {
    this.data.supplyType = supplyType;
    if (supplyType === SupplyType.Developer) this.data.unitId = this.data.unitName = null;
  }

  /** A row for each brand; one that is there already keeps its lines. */
  chooseBrands(names: string[]): void {
    const { id: materialId, name: materialName } = this.material!;
    const { data, rows } = this;
    const { deselected, unit, places: userBuilding, contractBrand: contractClaim } = this.entry;
    const fields = { materialId, materialName, unit, userBuilding, contractClaim };
    const isOf = (brandName: string) => (row: MaterialAcceptanceRow) => row.brandName === brandName;
    data.materialAcceptance = names.map((brandName) => {
      const earlier = deselected.find(isOf(brandName));
      return (
        rows.find(isOf(brandName)) ??
        (earlier ? Object.assign(earlier, fields) : newRow(data, { ...fields, brandName }))
      );
    });
    this.entry.deselected = [...rows, ...deselected].filter((row) => !this.rows.includes(row));
  }

  /** False when another row has that brand. */
  changeBrand(row: MaterialAcceptanceRow, brandName: string): boolean {
    if (this.rows.some((other) => other !== row && other.brandName === brandName)) return false;
    row.brandName = brandName;
    this.material!.brand = joinNames([this.material!.brand, brandName]);
    return true;
  }

  deleteBrand(row: MaterialAcceptanceRow): void {
    this.data.materialAcceptance = this.rows.filter(({ id }) => id !== row.id);
  }

  addModels(row: MaterialAcceptanceRow, names: string[]): void {
    for (const modelName of names)
      if (!row.approachDetails.some((line) => line.modelName === modelName))
        row.approachDetails.push(newLine(row, { modelName }));
  }

  deleteModel(row: MaterialAcceptanceRow, line: ApproachDetail): void {
    row.approachDetails = row.approachDetails.filter(({ id }) => id !== line.id);
  }

  /** The record as it is handed in: with the acceptor's lines summed up in their rows, or with the time of the review. */
  finished(isAdd: boolean): MaterialAcceptanceRecord {
    const { accepts, own } = this.role;
    const record = copyRecord(this.data);
    if (!accepts) return { ...record, [own.date]: dayjs().format(TIME) };
    for (const line of linesOf(record)) if (isAdd || line.isHandleStatus) dropTakenBack(line, own);
    return { ...record, materialAcceptance: record.materialAcceptance.map((row) => summedUp(row, own)) };
  }
}

function entryOf(record: MaterialAcceptanceRecord): MaterialEntry {
  const rows = record.materialAcceptance;
  const unit = joinNames(rows.map((row) => row.unit));
  // As far as the rows tell of it: the catalogue may no longer have it.
  const name = joinNames(rows.map(({ materialName }) => materialName));
  return {
    record,
    material: rows.length ? { id: record.sourceId ? '' : rows[0].materialId, name, unit } : undefined,
    unit,
    contractBrand: joinNames(rows.map(({ contractClaim }) => contractClaim)),
    places: rows[0]?.userBuilding ?? '',
    deselected: [],
  };
}

/** What was typed about a handling stays in the form, out of sight, when the line gets another verdict. */
function dropTakenBack(line: ApproachDetail, own: RoleFields): void {
  const result = Number(line[own.status]);
  if (handlings[result]) return;
  delete line.receiveNumber;
  if (result !== MaterialResult.Fail) delete line[own.remark];
}

/** A row for each material and brand of a delivery note, material after material. */
function takeNote(record: MaterialAcceptanceRecord, note: DeliveryNoteLine[]): void {
  const [{ invoiceId, deliveryNumber, unitId, unitName }] = note;
  Object.assign(record, { sourceId: invoiceId, extend1: deliveryNumber, unitId, unitName });
  for (const ofMaterial of groupsBy(note, 'materialName')) {
    const [{ materialId, materialName, unit }] = ofMaterial;
    for (const ofBrand of groupsBy(ofMaterial, 'brandName')) {
      const row = newRow(record, { materialId, materialName, unit, brandName: ofBrand[0].brandName });
      row.approachDetails = ofBrand.map(({ modelName, materialId, sourceId, number }) =>
        newLine(row, { modelName, materialId, sourceId, number, actualNum: number }),
      );
      record.materialAcceptance.push(row);
    }
  }
}

function groupsBy(lines: DeliveryNoteLine[], field: keyof DeliveryNoteLine): DeliveryNoteLine[][] {
  return [...new Set(lines.map((line) => line[field]))].map((value) => lines.filter((line) => line[field] === value));
}

function newRow(
  { id: batchId, enterpriseId }: MaterialAcceptanceRecord,
  fields: Omit<MaterialAcceptanceRow, 'id' | 'batchId' | 'enterpriseId' | 'approachDetails'>,
): MaterialAcceptanceRow {
  return { id: Velmor.uuid(), batchId, enterpriseId, approachDetails: [], ...fields };
}

function newLine(
  { id: acceptanceId, enterpriseId, materialId }: MaterialAcceptanceRow,
  fields: Partial<ApproachDetail> & { modelName: string },
): ApproachDetail {
  return { id: Velmor.uuid(), acceptanceId, enterpriseId, materialId, ...fields };
}
