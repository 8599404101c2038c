/*
 * Lets the user pick files through a temporary hidden input, whose `change` or `cancel` event
 * removes it and settles the promise with its files. `takePhoto` goes the same way for one camera
 * image.
 */
import { ability } from './native'

export const chooseFiles = ability('chooseFiles', ({ accept = '', count = 1, camera = false } = {}) => {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', hidden: true, accept, multiple: count > 1 })
  if (camera) input.capture = 'environment'
  document.body.append(input) // on some phones an input outside the page reports no files
  return new Promise(resolve => {
    const finish = () => {
      input.remove()
      resolve([...(input.files ?? [])])
    }
    input.addEventListener('change', finish)
    input.addEventListener('cancel', finish)
    input.click()
  })
})

/**
 * Undefined when the list comes back empty, as after a cancel.
 */
export async function takePhoto(): Promise<File | undefined> {
  const [photo] = await chooseFiles({ accept: 'image/*', camera: true })
  return photo
}
