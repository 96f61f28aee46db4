/*
 * Holds two trees made of judged targets. For dust control each rule becomes a library whose
 * single target repeats the rule's name, so the list of names is all there is to edit. The special
 * checks keep the `formula` of `judged` and tell the kinds of answer apart by `flags`, with the
 * options of a choice serialised into `tags`.
 */
import { SpecialCheckTargetFlags as Kind } from '../../../src/api/v2/safety/special-check.model';
import { judged, type Checks } from './target-plans';

/** 六个100%: a library for each rule of dust control. */
export const dustChecks: Checks[] = [
  {
    name: '扬尘治理',
    libraries: [
      '施工工地周边100%围挡',
      '物料堆放100%覆盖',
      '出入车辆100%冲洗',
      '施工现场地面100%硬化',
      '拆迁工地100%湿法作业',
      '渣土车辆100%密闭运输',
    ].map((name) => ({ name, targets: [judged(name)] })),
  },
];

/**
 * Ids are strings that count from 1: 基础, 主体, 装饰装修 become '1', '2', '3'. A name inserted in the
 * middle shifts the ids of those after it.
 */
const choices = (...names: string[]) => JSON.stringify(names.map((name, index) => ({ id: String(index + 1), name })));

/** 专项检查: items of every kind. */
export const specialChecks: Checks[] = [
  {
    name: '安全专项',
    libraries: [
      {
        name: '基本情况',
        targets: [
          judged('是否编制专项方案', { flags: Kind.YesNo, extend: '已编制-未编制', singleGroup: 1, options: 4 }),
          judged('现场负责人', { flags: Kind.Text, options: 4 }),
          judged('在场作业人数', { flags: Kind.Number }),
          judged('最近一次演练日期', { flags: Kind.Date }),
          judged('当前施工阶段', { flags: Kind.SingleChoice, tags: choices('基础', '主体', '装饰装修') }),
          judged('在用起重机械', { flags: Kind.MultipleChoice, tags: choices('塔式起重机', '施工升降机', '汽车吊') }),
        ],
      },
      {
        name: '现场防护',
        targets: [
          judged('消防器材配备齐全', { options: 1 }),
          judged('临边洞口防护到位'),
          judged('动火作业有人监护', { options: 4 }),
        ],
      },
    ],
  },
];
