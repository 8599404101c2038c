import { optionOf, type Id } from './options'

/** The company of users who have none of their own. */
const headCompanyId = 101

/** The company with which a form starts, if it is among the options. */
export const ownCompany = <Choice extends { value: Id }>(
  options: Choice[],
  defaultCompanyId: Id | null | undefined,
) => optionOf(options, defaultCompanyId || headCompanyId)
