import { creditCodes, creditLevels, creditNames, label } from '@/common/codes'
import type { Tag } from '@/documents/shapes'

/** One of the four levels of a customer's credit. Their names stand in `codes.ts`. */
export interface Level {
  code: number
  short: string
  name: string
  long: string
  /** The colour of marks and lines. `ink` is the text colour on it, `strong` a darker shade for text on white. */
  colour: string
  ink: string
  strong: string
  /** How well a customer of this level keeps its contracts, in a few words and in a sentence. */
  standing: string
  meaning: string
  /** The words of the sentence that stand out. */
  stressed: string[]
  /** The department in charge, and the steps that it usually takes. */
  unit: string
  measures: string
  rule: string
}

const traits: Omit<Level, 'code' | 'short' | 'name' | 'long'>[] = [
  {
    colour: '#A3CB0A',
    ink: '#1f2329',
    strong: '#5a7000',
    standing: '诚信守约',
    meaning: '表明信用良好，能够按合同约定正常付款，合作信誉度高',
    stressed: ['良好', '高'],
    unit: '商务小组',
    measures: '自动履约',
    rule: '未回款发货量 ≤ 合同信用',
  },
  {
    colour: '#FFE100',
    ink: '#1f2329',
    strong: '#1f2329',
    standing: '一般违约',
    meaning: '表明信用一般，当前账期超出合同约定，需改善付款提高合作信誉',
    stressed: ['一般', '改善'],
    unit: '区域总监',
    measures: '督促回款',
    rule: '合同信用 < 未回款发货量 ≤ 宽限信用',
  },
  {
    colour: '#FAB12B',
    ink: '#1f2329',
    strong: '#a35200',
    standing: '较大违约',
    meaning: '表明信用较低，支付意愿或支付能力不足，信誉度低有停货风险',
    stressed: ['较低'],
    unit: '财务总监',
    measures: '发催款函',
    rule: '宽限信用 < 未回款发货量 ≤ 审批信用',
  },
  {
    colour: '#D01620',
    ink: '#fff',
    strong: '#c0121b',
    standing: '重大违约',
    meaning: '表明信用极差，无支付能力或意愿，严重违反合同约定可能随时停货',
    stressed: ['极差', '严重违反'],
    unit: '总经理',
    measures: '发律师函/发起诉讼',
    rule: '审批信用 < 未回款发货量',
  },
]

export const levels: Level[] = traits.map((trait, index) => {
  const code = index + 1
  return {
    code,
    short: label(creditCodes, code),
    name: label(creditNames, code),
    long: label(creditLevels, code),
    ...trait,
  }
})

/** The level with this code, which may be a number or a text. */
export const levelOf = (code: unknown) => levels.find(level => level.code === Number(code))
/** The tag of a level, in the level's colour. */
export function levelTag(code: unknown, name: 'short' | 'name' | 'long' = 'long'): Tag | undefined {
  const level = levelOf(code)
  return level && { label: level[name], colour: level.colour, ink: level.ink }
}
/** The text colours that go with the colour of a level. */
export const shadesOf = (colour?: string) =>
  levels.find(level => level.colour === colour) ?? { colour, ink: '#fff', strong: colour }
