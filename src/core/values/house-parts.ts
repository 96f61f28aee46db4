/** A room of a dwelling or a public area of a building, where a problem can lie. */
export interface HousePart {
  id: string;
  partName: string;
  type: '户内' | '公区';
}

const ROOMS =
  '入户花园 客厅 生活阳台 景观阳台 厨房 厨房阳台 餐厅 过道 卫生间1 卫生间2 主卧 主卧卫生间 客卧1 客卧2 客卧3 客卧4 客卧5 储物间';

const PUBLIC_AREAS =
  '屋面 楼梯间 楼栋电梯间 地下室电梯间 首层大堂 架空层 电梯 园区 小区车场 小区门岗 停车岗亭 销售大厅 商铺 会所 景观水池 ' +
  '儿童游乐场 健身休闲区 游泳池 球场 监控中心 消防中心 生活水泵房 消防水泵房 污水水泵房 开关房 电表房 公变房 专变房 空调机房 ' +
  '通风机房 电梯机房 发电机房 泳池机房 人防设备房 水管井 电管井 风井 排烟井';

export function houseParts(): HousePart[] {
  const rooms = ROOMS.split(' ').map((partName, index): HousePart => ({ id: `${index + 1}`, partName, type: '户内' }));
  const areas = PUBLIC_AREAS.split(' ').map((partName, index): HousePart => ({
    id: `${rooms.length + index + 1}`,
    partName,
    type: '公区',
  }));
  // The garage came last and kept its number, but is listed with the basement.
  areas.splice(4, 0, { id: '57', partName: '地下车库', type: '公区' });
  return [...rooms, ...areas];
}
