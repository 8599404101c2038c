/*
 * Runs the browser's `chooseFiles` with a faked click that sets the chosen files and fires the
 * closing event at once.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { chooseFiles } from './files'

afterEach(() => vi.restoreAllMocks())

test.each([
  ['change', [new File(['x'], '发票.pdf')]],
  ['cancel', []],
])('"%s" ends the choice and removes the input from the page', async (event, files) => {
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    // An own property hides the prototype's `files`, which can't be set to a plain array.
    Object.defineProperty(this, 'files', { value: files })
    this.dispatchEvent(new Event(event))
  })
  expect(await chooseFiles({ count: 9 })).toEqual(files)
  expect(document.querySelector('input')).toBeNull()
})
