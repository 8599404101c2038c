import { isSame } from './options'

/** The default for users who have no company of their own. */
const headCompanyId = 101

/**
 * The company that a form starts with, if the list offers it. The caller must choose it like a tap of the user, so that
 * fields which depend on the company load too.
 */
export const defaultOption = <Option>(
  options: Option[],
  defaultCompanyId: number | string | null | undefined,
  key = 'id' as keyof Option,
): Option | undefined => options.find(option => isSame(option[key], defaultCompanyId || headCompanyId))
