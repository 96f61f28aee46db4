/*
 * Builds, when the module loads, the constant tree of acceptance checks by kind of work: top
 * categories, then subcategories, whose libraries hold the targets. Each library has a `scope`, a
 * union of region types, and some add a form that is already serialised JSON. The targets come
 * from the helpers of `target-plans`, which spread their options last, so `control` adds a kind to
 * a judged target and a `measurementsNumber` adds to a measured one without touching the limit.
 * Nothing here is computed per site, so every importer reads the same objects.
 */
import { LibraryFlag } from '../../../src/api/v2/checks/library.model';
import { RegionType } from '../../../src/api/v2/organisation/region.model';
import { batchSizeForm, pileForm, waterproofingForm } from './forms';
import { atMost, control, judged, step, within, type Checks } from './target-plans';

/**
 * The members are joined with bitwise OR below, and such a union works as a set only while each
 * member has a bit of its own.
 */
const { Building, Floor, Room, Basement, Pile, FoundationPit, Outdoor, Landscaping } = RegionType;
/**
 * Places within a building. Concrete pouring takes `inside | ground`, which covers all eight types
 * named above, while bathroom waterproofing lists `Floor | Room` itself because the basement and
 * the building as a whole are not wanted there.
 */
const inside = Building | Floor | Room | Basement;
/**
 * Places in or on the ground. The pile record narrows this to `Pile` alone, since its form holds
 * the data of one pile.
 */
const ground = Pile | FoundationPit | Outdoor | Landscaping;

/**
 * Serialised because `extend` holds a string. Only the ponding test takes it; on the targets made
 * by `step` the same property holds a pile type, so what `extend` contains can't be read without
 * knowing the kind of target.
 */
const pondingPhotos = JSON.stringify([
  { id: 'a', name: '蓄水全景', des: '能看清水位线', num: '1' },
  { id: 'b', name: '楼下顶板', des: '', num: '' },
]);

/** 工序验收 */
export const acceptanceChecks: Checks[] = [
  {
    name: '地基与基础',
    children: [
      {
        name: '桩基工程',
        libraries: [
          {
            name: '灌注桩成孔',
            scope: ground,
            targets: [
              judged('孔深符合设计要求', control),
              judged('沉渣厚度符合规范要求', control),
              atMost(70, '桩位偏差'),
            ],
          },
          {
            name: '钢筋笼制作安装',
            scope: ground,
            targets: [judged('主筋规格、数量符合设计', control), within(-10, 10, '主筋间距偏差')],
          },
          {
            name: '桩基施工记录',
            scope: Pile,
            flags: LibraryFlag.Forms | LibraryFlag.ExtendForms,
            form: pileForm,
            targets: [
              step('灌注桩', '成孔验收', 1),
              step('灌注桩', '钢筋笼安装', 2),
              step('灌注桩', '混凝土灌注', 1),
              step('管桩', '接桩焊缝', 1),
              step('管桩', '终压记录', 1),
            ],
          },
        ],
      },
    ],
  },
  {
    name: '主体结构',
    children: [
      {
        name: '钢筋工程',
        libraries: [
          {
            name: '钢筋安装',
            scope: inside,
            targets: [
              judged('受力钢筋的牌号、规格和数量', {
                ...control,
                checkOkDescription: '必须符合设计要求。全数观察、尺量。',
              }),
              judged('钢筋连接方式及接头位置', control),
              within(-10, 10, '受力钢筋间距偏差', { remark: '尺量两端和中间。', measurementsNumber: 5 }),
              within(-5, 5, '保护层厚度偏差', { remark: '尺量。', measurementsNumber: 5, flags: 1 }),
            ],
          },
        ],
      },
      {
        name: '模板工程',
        libraries: [
          {
            name: '模板安装',
            scope: inside,
            form: batchSizeForm,
            targets: [
              judged('支架稳固，立杆间距符合方案', control),
              judged('接缝严密，板面清理干净'),
              atMost(5, '轴线位置偏差', { measurementsNumber: 5 }),
            ],
          },
        ],
      },
      {
        name: '混凝土工程',
        libraries: [
          {
            name: '混凝土浇筑',
            scope: inside | ground,
            targets: [
              judged('混凝土强度等级及坍落度', control),
              judged('外观质量无严重缺陷', control),
              judged('养护措施到位'),
            ],
          },
          {
            name: '现浇结构',
            scope: inside,
            targets: [
              judged('外观质量>无严重缺陷', {
                ...control,
                remark: '第8.2.1条>已有严重缺陷的，按技术方案处理后重新验收',
              }),
              judged('外观质量>无露筋', { ...control, remark: '第8.2.1条>纵向受力钢筋不得外露' }),
              judged('尺寸偏差>不影响结构性能', { ...control, remark: '第8.3.1条>全数检查' }),
              atMost(8, '轴线位置>墙、柱', { measurementsNumber: 5 }),
              atMost(8, '轴线位置>梁', { measurementsNumber: 5 }),
              within(-5, 10, '截面尺寸', { measurementsNumber: 10 }),
              atMost(8, '表面平整度', { measurementsNumber: 25 }),
              judged('一般缺陷已修整', { remark: '第8.2.2条>全数检查' }),
            ],
          },
        ],
      },
    ],
  },
  {
    name: '建筑装饰装修',
    children: [
      {
        name: '防水工程',
        libraries: [
          {
            name: '卫生间防水',
            scope: Floor | Room,
            form: waterproofingForm,
            targets: [
              judged('蓄水试验24小时无渗漏', { ...control, extend: pondingPhotos }),
              judged('涂膜厚度符合设计要求', control),
              judged('管根、阴角附加层'),
            ],
          },
        ],
      },
    ],
  },
];
