/** A set of codes and their names. */
export type Codes = Readonly<Record<string, string>>

/** The name of a code, given as a number or a text. An unknown code gives an empty name. */
export const label = (codes: Codes, code: number | string | null | undefined): string =>
  codes[code ?? ''] ?? ''

export const creditCodes: Codes = { 1: 'AAA', 2: 'A', 3: 'BBB', 4: 'B' }
export const creditNames: Codes = { 1: '合同信用', 2: '宽限信用', 3: '控制信用', 4: '审批信用' }
/** The level's name with its code: 合同信用(AAA). */
export const creditLevels: Codes = Object.fromEntries(
  Object.entries(creditNames).map(([level, name]) => [level, `${name}(${creditCodes[level]})`]),
)

export const contractTypes: Codes = {
  0: '定量合同',
  1: '框架合同',
  2: '总价合同',
  3: '补充协议',
  4: '其他协议',
}
export const settlementTypes: Codes = { 0: '款到发货', 1: '货到付款', 2: '预付款' }

/** The ways of payment on a receipt. */
export const paymentMethods: Codes = { 1: '电汇', 2: '汇票', 3: '电汇和汇票', 4: '通用汇票' }
/** The ways of payment in a contract. */
export const payTypes: Codes = { 1: '电汇', 2: '承兑汇票', 3: '电汇和承兑汇票' }
