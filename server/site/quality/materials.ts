/*
 * Supplies the sample materials of a site and the records that refer to them: categories, agreed
 * brands, contract models and delivery note lines. Ids are not stored but worked out from the site
 * and a material's place in the catalogue, so the same site gives the same ids on each call.
 * Brands and note lines find their material by name and take its id from there, so a material
 * renamed in the catalogue must be renamed in them too.
 */
import type {
  ContractBrand,
  ContractModel,
  DeliveryNoteLine,
  Material,
  MaterialCategory,
} from '../../../src/api/v2/materials/material.model';

type Entry = Omit<Material, 'id'>;

/**
 * Order is part of the data: ids count positions, so an entry put in before others shifts their
 * ids, while one added at the end of its list leaves them alone. Units and brands are split by
 * commas; a model holds groups parted by "|", each with a label before the colon and its options
 * after it.
 */
const catalogue: Record<string, Record<string, Entry[]>> = {
  土建材料: {
    钢材: [
      {
        name: '热轧带肋钢筋',
        unit: '吨',
        brand: '临钢,江南特钢,北岭钢铁',
        model: '牌号:HRB400E,HRB500E|直径:Φ12,Φ16,Φ20,Φ25',
        remark: '同一牌号、同一炉罐号、同一规格，每60吨为一批，每批取拉伸、弯曲试样各2根。',
        acceptanceRequire: '核对质量证明书与标牌；表面不得有裂纹、结疤和片状老锈。',
      },
      { name: '热轧光圆钢筋', unit: '吨', brand: '临钢,北岭钢铁', model: '直径:Φ6,Φ8,Φ10' },
    ],
    水泥及砌体: [
      {
        name: '普通硅酸盐水泥',
        unit: '吨,袋',
        brand: '青峰,南岭',
        model: '强度等级:P.O 42.5,P.O 52.5',
        remark: '袋装水泥每200吨为一批，从20个以上部位取样，总量不少于12千克。',
      },
      { name: '蒸压加气混凝土砌块', unit: '立方米,块', brand: '恒筑,东湖建材', model: '规格:600×200×200,600×200×100' },
    ],
    防水材料: [
      {
        name: 'SBS改性沥青防水卷材',
        unit: '平方米,卷',
        brand: '雨盾,固防',
        model: '厚度:3mm,4mm',
        acceptanceRequire: '卷材表面平整，无孔洞、缺边和裂口。',
      },
    ],
  },
  机电材料: {
    电线电缆: [{ name: '铜芯聚氯乙烯绝缘电线', unit: '米', brand: '联通达,江缆', model: '截面:BV-2.5,BV-4,BV-6' }],
    管材: [{ name: 'PPR给水管', unit: '米', brand: '清源,恒通管业', model: '管径:DN20,DN25,DN32' }],
  },
  装饰材料: {
    墙地砖: [{ name: '抛光砖', unit: '平方米', brand: '雅陶,瓷都', model: '规格:600×600,800×800' }],
    涂料: [{ name: '内墙乳胶漆', unit: '桶', brand: '彩居' }],
  },
};

/**
 * Adds the one-based place in five digits: below('STUVK', 0) gives STUVK00001. The fixed width
 * keeps one sibling's id from being the start of another's.
 */
const below = (parentId: string, index: number) => parentId + String(index + 1).padStart(5, '0');

/** Categories, their subcategories and the materials in these; each id continues the one above it. */
export function materialCategories(site: string): MaterialCategory[] {
  return Object.entries(catalogue).map(([name, subcategories], index) => {
    const id = below(site, index);
    const children = Object.entries(subcategories).map(([name, entries], index) => {
      const categoryId = below(id, index);
      // Entries are copied, as the one catalogue serves whichever site is asked for. The first
      // steel entry of STUVK gets the id STUVK000010000100001 and the categoryId STUVK0000100001.
      const material = entries.map((entry, index) => ({ ...entry, id: below(categoryId, index), categoryId }));
      return { id: categoryId, name, material };
    });
    return { id, name, children };
  });
}

/**
 * An unknown name gives undefined in spite of the return type, and the callers here, which read
 * the id at once, would throw.
 */
export function materialNamed(name: string, site = 'STUVK'): Material {
  return materialCategories(site)
    .flatMap(({ children }) => children.flatMap(({ material }) => material))
    .find((material) => material.name === name)!;
}

export const contractBrands = (site: string): ContractBrand[] => [
  { materialId: materialNamed('热轧带肋钢筋', site).id, agreementBrand: '临钢,江南特钢' },
  { materialId: materialNamed('SBS改性沥青防水卷材', site).id, agreementBrand: '雨盾' },
];

export const contractModels: ContractModel[] = [
  { name: '热轧带肋钢筋', brandName: '临钢', extend1: 'HRB400E/Φ22', parameter: '屈服强度≥400MPa，定尺9米' },
  { name: '抛光砖', brandName: '雅陶', extend1: '800×800', parameter: '米白色，吸水率≤0.5%' },
];

function deliveryNote(invoiceId: string, deliveryNumber: string, lines: [string, string, string, number][]) {
  return lines.map(([materialName, brandName, modelName, number], index): DeliveryNoteLine => {
    // No site is passed, so note lines carry the material ids of the default site.
    const { id: materialId, unit } = materialNamed(materialName);
    // The first unit listed is the one counted in: cement, with '吨,袋', is delivered in 吨. The
    // third line of FH1002 gets the sourceId FH1002-3.
    return {
      invoiceId,
      deliveryNumber,
      unitId: 'STUVK90001',
      unitName: '临江城建物资公司',
      sourceId: `${invoiceId}-${index + 1}`,
      materialId,
      materialName,
      brandName,
      modelName,
      unit: unit.split(',')[0],
      number,
    };
  });
}

/** What the owner's supply chain has sent. A note's QR code reads "invoice:FH1001". */
export const deliveryNoteLines = (): DeliveryNoteLine[] => [
  ...deliveryNote('FH1001', 'SH1001', [
    ['热轧带肋钢筋', '临钢', 'HRB400E/Φ16', 32],
    ['热轧带肋钢筋', '临钢', 'HRB400E/Φ25', 18],
  ]),
  ...deliveryNote('FH1002', 'SH1002', [
    ['普通硅酸盐水泥', '青峰', 'P.O 42.5', 60],
    ['普通硅酸盐水泥', '南岭', 'P.O 52.5', 20],
    ['蒸压加气混凝土砌块', '恒筑', '600×200×200', 45],
  ]),
];
