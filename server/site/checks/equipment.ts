/*
 * Holds the tree for accepting equipment and safety facilities. Its first category has both
 * children and libraries: the children come from `subItem` as plain lists of problems, while the
 * libraries spell out targets with a requirement or a way of measuring in `remark`. The two
 * machine libraries also share a set of custom fields through `machine`.
 */
import { CustomFieldType, type CustomField } from '../../../src/api/v2/checks/library.model';
import { atMost, judged, within, type Checks } from './target-plans';

/**
 * Each key becomes a library and each string under it a judged target. The inner `name` hides the
 * outer one, so the category and its libraries keep separate names. `judged` is called in an arrow
 * function because `map` would otherwise pass the index as its second argument, `more`.
 */
const subItem = (name: string, libraries: Record<string, string[]>): Checks => ({
  name,
  libraries: Object.entries(libraries).map(([name, problems]) => ({
    name,
    targets: problems.map((one) => judged(one)),
  })),
});

/**
 * Only the field of type Choice needs `option`; the values of the other two are entered freely.
 */
const installation: CustomField[] = [
  { name: '安装高度(m)', type: CustomFieldType.Text },
  { name: '安装日期', type: CustomFieldType.Date },
  { name: '验收类别', type: CustomFieldType.Choice, option: ['首次安装', '顶升加节', '附着'] },
];

/**
 * Spread into both machine libraries, so a change to `installation` reaches the tower crane and
 * the hoist alike, but not the scaffold library.
 */
const machine = { flags: 1, customizeJSON: JSON.stringify(installation) };

/** 安全验收: equipment is accepted by the libraries of the top categories, parts by the children of the first. */
export const equipmentChecks: Checks[] = [
  {
    name: '安全设施',
    children: [
      subItem('临边洞口防护', {
        临边防护: ['防护栏杆缺失', '栏杆高度不足1.2m', '未设挡脚板'],
        洞口防护: ['预留洞口未覆盖', '电梯井口无防护门'],
      }),
      subItem('模板支架', { 模板支架: ['扫地杆缺失', '剪刀撑未连续设置', '顶托伸出过长'] }),
      subItem('楼层消防', { 消防设施: ['灭火器配置不足', '临时消防立管未跟层'] }),
    ],
    libraries: [
      {
        name: '落地式脚手架验收',
        targets: [
          judged('立杆基础>垫板', { remark: '基础平整夯实，立杆底部设垫板。' }),
          judged('架体>连墙件', { remark: '按专项方案设置，连接牢固。' }),
          within(-20, 20, '架体>步距偏差(mm)', { remark: '用钢卷尺量。', measurementsNumber: 3 }),
        ],
      },
    ],
  },
  {
    name: '起重机械',
    libraries: [
      {
        ...machine,
        name: '塔式起重机安装验收',
        targets: [
          judged('基础>排水', { remark: '基础无积水，有排水措施。' }),
          judged('塔身>附着装置', { remark: '附着装置牢固，间距符合说明书。' }),
          atMost(4, '塔身>垂直度(‰)', { remark: '独立状态下不大于4‰。', measurementsNumber: 2 }),
          judged('安全装置>力矩限制器', { remark: '灵敏可靠。' }),
          judged('安全装置>起升高度限位', { remark: '吊钩升至限位时能自动停止。' }),
        ],
      },
      {
        ...machine,
        name: '施工升降机安装验收',
        targets: [
          judged('安全装置>防坠安全器', { remark: '在标定有效期内。' }),
          judged('安全装置>层门联锁', { remark: '层门未关闭时吊笼不能启动。' }),
          atMost(70, '导轨架>垂直度偏差(mm)', { remark: '用经纬仪测两个方向。', measurementsNumber: 2 }),
        ],
      },
    ],
  },
];
