import dayjs from 'dayjs'
import { factories } from './company'

/** The texts of a dictionary with their codes. Without codes they are numbered from 1. */
type Labels = string[] | [dictValue: string, dictLabel: string][]

const ofFactories = (prefix: string, labels: Labels) =>
  Object.fromEntries(factories.map(({ id }) => [`${prefix}${id}`, labels]))

const year = dayjs().year()

const labels: Record<string, Labels> = {
  industry_type: ['垃圾焚烧', '钢铁', '焦化', '水泥', '玻璃', '化工', '生物质发电'],
  sales_area: [
    ['SS', '山陕'],
    ['JD', '冀东'],
    ['PY', '平原'],
    ['HD', '华东'],
    ['XB', '西北'],
    ['XN', '西南'],
  ],
  /** Tons to sell in a year. */
  sales_target: [
    ['96000', String(year - 1)],
    ['120000', String(year)],
  ],
  pbc_level: [
    ['5', 'A（杰出奋斗者）'],
    ['4', 'B+（优秀奋斗者）'],
    ['3', 'B（积极奋斗者）'],
    ['2', 'C（一般奋斗者）'],
    ['1', 'D（不可接受者）'],
  ],
  payment_nature: ['货款', '预付款', '进度款', '质保金', '投标保证金', '其他'],
  receipt_type: ['银行承兑汇票', '商业承兑汇票', '财务公司承兑汇票'],
  sample: ['成品仓', '干燥', '消化', '包装线'],
  ...ofFactories('sample_person_', ['宋志远', '唐雅琴', '许建国']),
  ...ofFactories('factory_', ['sdg_f', 'sdg_k', 'sds_f']),
}

/** The entries of a dictionary. `dictCode` is an id that no other entry of any dictionary has. */
export const dictionary = (type: string) =>
  ((Object.hasOwn(labels, type) && labels[type]) || []).map((entry, index) => {
    const [dictValue, dictLabel] = typeof entry === 'string' ? [String(index + 1), entry] : entry
    return { dictCode: Object.keys(labels).indexOf(type) * 100 + index + 1, dictValue, dictLabel }
  })

export const labelOf = (type: string, value: unknown) =>
  dictionary(type).find(({ dictValue }) => dictValue === String(value))?.dictLabel
