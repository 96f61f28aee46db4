/*
 * Holds the problems a patrol can pick, one tree for quality and one for safety. Most
 * subcategories come from `problems`; the measured safety library is written out because its
 * targets need limits and an `extend` instead of tags. There, 1200 to 1500 bounds the railing's
 * height itself, not a deviation.
 */
import { atMost, judged, within, type Checks } from './target-plans';

/**
 * The subcategory and its only library share one name, and every target gets the same three tags.
 */
const problems = (name: string, ...targets: string[]): Checks => ({
  name,
  libraries: [{ name, targets: targets.map((target) => judged(target, { tags: '公区,毛坯,精装' })) }],
});

/** 日常巡检: what can be wrong with the work */
export const qualityProblems: Checks[] = [
  {
    name: '土建工程',
    children: [
      problems('混凝土', '蜂窝麻面', '露筋', '楼板开裂'),
      problems('砌体', '灰缝不饱满', '构造柱漏设拉结筋'),
      problems('防水', '卷材空鼓', '阴阳角未做附加层'),
    ],
  },
];

/** 安全巡检: what can be dangerous */
export const safetyProblems: Checks[] = [
  {
    name: '现场安全',
    children: [
      problems('临边洞口', '楼层临边无防护栏杆', '预留洞口未覆盖'),
      problems('临时用电', '配电箱未上锁', '电缆拖地'),
      problems('脚手架', '连墙件缺失', '脚手板未满铺'),
      {
        name: '安全实测',
        libraries: [
          {
            name: '安全实测',
            targets: [
              within(-50, 50, '立杆纵距偏差', { extend: '脚手架', remark: '用钢卷尺量相邻立杆的中心距。' }),
              within(-20, 20, '步距偏差', { extend: '脚手架' }),
              atMost(200, '扫地杆离地高度', { extend: '脚手架' }),
              within(1200, 1500, '防护栏杆高度', { extend: '临边防护' }),
              judged('挡脚板连续设置', { extend: '临边防护' }),
            ],
          },
        ],
      },
    ],
  },
];
