import { isSame } from './options'

/** The company of those who have no default company of their own. */
const headCompanyId = 101

/**
 * The company that a form starts with, if the list offers it. The caller chooses it as if it had been tapped,
 * so that what depends on the company loads too.
 */
export const defaultOption = <Option>(
  options: Option[],
  defaultCompanyId: number | string | null | undefined,
  key = 'id' as keyof Option,
): Option | undefined => options.find(option => isSame(option[key], defaultCompanyId || headCompanyId))
