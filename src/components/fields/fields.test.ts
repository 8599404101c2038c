/*
 * Checks that `chosenIn` splits a stored text at a full-width comma for `tags`, but keeps it whole
 * for `choice` and `radio`.
 */
import { expect, test } from 'vitest'
import { chosenIn, type AnyDoc, type ChoiceField } from './fields'

test.each<[ChoiceField<AnyDoc>['kind'], string[]]>([
  ['choice', ['海螺水泥，芜湖']],
  ['radio', ['海螺水泥，芜湖']],
  ['tags', ['海螺水泥', '芜湖']],
])('a comma parts what is chosen only where there can be several (%s)', (kind, chosen) => {
  const field: ChoiceField<AnyDoc> = { key: 'name', kind, options: [] }
  expect(chosenIn(field, { name: '海螺水泥，芜湖' })).toEqual(chosen)
})
