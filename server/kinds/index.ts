/*
 * Joins the kinds of four areas into one list, office first, performance last.
 */
import type { DocumentKind } from './kind'
import { money } from './money'
import { office } from './office'
import { performance } from './performance'
import { personnel } from './personnel'

export const kinds: DocumentKind[] = [...office, ...personnel, ...money, ...performance]
