/**
 * The provinces in which the company works, each with cities and districts. The numbers are official codes.
 */
const provinces: Record<string, string[]> = {
  '110000 北京市': ['110105 朝阳区', '110108 海淀区', '110112 通州区'],
  '130000 河北省': ['130100 石家庄市', '130200 唐山市', '130203 路北区', '130600 保定市'],
  '140000 山西省': ['140100 太原市', '140105 小店区'],
  '310000 上海市': ['310112 闵行区', '310113 宝山区', '310115 浦东新区'],
  '320000 江苏省': ['320100 南京市', '320200 无锡市', '320282 宜兴市', '320500 苏州市', '320583 昆山市'],
  '330000 浙江省': ['330100 杭州市', '330200 宁波市', '330400 嘉兴市'],
  '370000 山东省': ['370100 济南市', '370200 青岛市', '370300 淄博市', '370303 张店区'],
  '440000 广东省': ['440100 广州市', '440300 深圳市', '440600 佛山市'],
  '610000 陕西省': ['610100 西安市', '610117 高陵区'],
  '650000 新疆维吾尔自治区': ['650100 乌鲁木齐市', '650109 米东区'],
  '510000 四川省': ['510100 成都市', '511400 眉山市', '511402 东坡区'],
}

export const regions = Object.entries(provinces)
  .flatMap(([province, towns]) => [province, ...towns])
  .map(place => {
    const [code, name] = place.split(' ')
    return { id: Number(code), name, code }
  })

const nameOf = (id: number) => regions.find(region => region.id === id)?.name ?? ''
/** An address with the names of its province, city and district. Equal names stand there only once. */
export const fullAddress = (place: { provinceId: number; cityId: number; areaId: number; address: string }) =>
  [...new Set([place.provinceId, place.cityId, place.areaId])].map(nameOf).join('') + place.address
