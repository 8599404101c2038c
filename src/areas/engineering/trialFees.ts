import type { Id } from '@/common/options'

/** The prices of agents, of treating fly ash, and of steam, in yuan for a ton. */
export interface TrialUnitPrices {
  semiDryCalciumUnivalent: Id
  dryCalciumUnivalent: Id
  bakingSodaUnivalent: Id
  semiDryHighCalciumUnivalent: Id
  dryHighCalciumUnivalent: Id
  flyAshTreatmentUnivalent: Id
  steamUnivalent: Id
}

/** The amounts of refuse, fly ash, steam and agents on one day, in tons. */
export interface DayAmounts {
  furnaceGarbageAmount: Id
  flyAshAmount: Id
  steamUsage: Id
  semiDryCalciumUsage: Id
  semiDryHighCalciumUsage: Id
  dryCalciumUsage: Id
  dryBakingSodaUsage: Id
  dryHighCalciumUsage: Id
}

/** The fees are for each ton of refuse. */
export interface Fees {
  /** The percentage by which less of the high-calcium agents was used than of the ordinary ones. */
  usageRelativeDifference: number
  deacidifierFee: number
  flyAshTreatmentFee: number
  steamFee: number
  totalFee: number
}

/** Reads a number. A missing or unreadable one counts as 0. */
export const amountOf = (value: unknown) => {
  const amount = Number(value)
  return Number.isFinite(amount) ? amount : 0
}

const agents = [
  ['semiDryCalciumUsage', 'semiDryCalciumUnivalent'],
  ['dryCalciumUsage', 'dryCalciumUnivalent'],
  ['dryBakingSodaUsage', 'bakingSodaUnivalent'],
  ['semiDryHighCalciumUsage', 'semiDryHighCalciumUnivalent'],
  ['dryHighCalciumUsage', 'dryHighCalciumUnivalent'],
] as const

/** Works out the fees of a day. They aren't rounded before they are shown. */
export function calculateFees(day: Partial<DayAmounts>, prices: Partial<TrialUnitPrices>): Fees {
  const cost = (amount: keyof DayAmounts, price: keyof TrialUnitPrices) =>
    amountOf(day[amount]) * amountOf(prices[price])
  const garbage = amountOf(day.furnaceGarbageAmount)
  const perTon = (money: number) => (garbage > 0 ? money / garbage : 0)

  const ordinary =
    amountOf(day.semiDryCalciumUsage) + amountOf(day.dryCalciumUsage) + amountOf(day.dryBakingSodaUsage)
  const highCalcium = amountOf(day.semiDryHighCalciumUsage) + amountOf(day.dryHighCalciumUsage)

  const deacidifierFee = perTon(agents.reduce((sum, [amount, price]) => sum + cost(amount, price), 0))
  const flyAshTreatmentFee = perTon(cost('flyAshAmount', 'flyAshTreatmentUnivalent'))
  const steamFee = perTon(cost('steamUsage', 'steamUnivalent'))
  return {
    usageRelativeDifference: ordinary > 0 ? ((ordinary - highCalcium) / ordinary) * 100 : 0,
    deacidifierFee,
    flyAshTreatmentFee,
    steamFee,
    totalFee: deacidifierFee + flyAshTreatmentFee + steamFee,
  }
}
