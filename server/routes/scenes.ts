/*
 * Lists, adds, changes and removes scenes, and offers the message and receiver types to choose
 * from.
 */
import { page, refuse, route } from '../http'
import { messageTypes, receiverTypes, scenes, type Scene } from '../scenes'

// The list is copied first because `reverse` works in place.
route('GET', 'datamanager/scene/listAll', ({ query }) => page([...scenes.all()].reverse(), query))
route('GET', 'datamanager/scene/msgType/list', () => ({ data: messageTypes }))
route('GET', 'datamanager/scene/receiverType/list', () => ({ data: receiverTypes }))

route('POST', 'datamanager/scene', ({ body }) => void scenes.add(body as unknown as Scene))
route('PUT', 'datamanager/scene', ({ body }) => {
  // The id only selects the scene; the remaining fields are the change.
  const { id, ...scene } = body as unknown as Scene
  if (!scenes.change(id, scene)) refuse('场景不存在')
})
route('DELETE', 'datamanager/scene/:id', ({ params }) => {
  if (!scenes.remove(params.id)) refuse('场景不存在')
})
