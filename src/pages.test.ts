/*
 * Holds the app's parts against each other: the registry of pages, the screen files, the links in
 * the sources, the tiles of the menu and the local server's routes and replies. The sources are
 * read as plain text and searched with patterns, so a link counts only where its path is written
 * out. Most checks collect what is missing and expect an empty list, so a failure names the
 * culprits.
 */
import { beforeAll, expect, test } from 'vitest'
import type { FlowRecord } from '@/api/workflow'
import type { AnyKind } from '@/documents/kind'
import { approvalView } from '@/documents/approval/approvalView'
import { flowTypeOf } from '@/documents/flowTypes'
import { isField, rowsOf, type AnyView } from '@/documents/rows'
import { api } from '../server/http'
import { catalogueFor } from '../server/menus'
import { requests as replies, variables } from '../server/replies'
import '../server/routes'
import { openCompany } from '../server/testCompany'
import { byNickName } from '../server/people'
import { pages } from './pages'

/**
 * Test files are left out, so a path that only a test names doesn't count as a link.
 */
const files = import.meta.glob<string>(['./**/*.{ts,vue}', '../server/**/*.ts', '!./**/*.test.ts'], {
  query: '?raw',
  import: 'default',
  eager: true,
})

beforeAll(openCompany)

/**
 * Takes a quoted path up to its closing quote or "?": '/pages/login/code?a=1' gives
 * `pages/login/code`. An import such as './pages/login/code.vue' doesn't match, because of its
 * leading dot and its ending.
 */
const linksIn = (text: string) =>
  [...text.matchAll(/['"`]\/?(pages\/[\w-]+\/[\w-]+)(?=['"`?])/g)].map(([, path = '']) => path)
/**
 * A function, so that the catalogue is asked for within a test, after `openCompany` has run, and
 * not while the file loads.
 */
const tiles = () => catalogueFor(byNickName('林晓')!).map(({ path }) => path.slice(1).replace(/\?.*/, ''))

test('whatever the app or its server links to is a registered screen', () => {
  const links = Object.entries(files).flatMap(([file, text]) => linksIn(text).map(path => ({ file, path })))
  // Guards the checks below: if the glob or the pattern found nothing, an empty list would pass
  // them.
  expect(links.length).toBeGreaterThan(200)
  expect(links.filter(({ path }) => !pages[path])).toEqual([])
  expect(tiles().filter(path => !pages[path])).toEqual([])
})

test('every list has a tile or a link', () => {
  // The registry has the paths of the screens as its keys, which would pass for links to them.
  const { './pages.ts': registry, ...others } = files
  // A form that leads back to its list is no way to get there.
  const links = Object.values(others).flatMap(text => linksIn(text.replace(/^.*\b(leave|list): .*$/gm, '')))
  const lists = Object.keys(others).filter(file => /<(ListScreen|DocumentList)\b/.test(others[file]!))
  const paths = lists.filter(file => file.startsWith('./pages/')).map(file => file.slice(2, -4))
  expect(paths.length).toBeGreaterThan(40)
  expect(paths.filter(path => ![...tiles(), ...links].includes(path))).toEqual([])
})

test('every registered screen has its file, or is named as empty, and every screen is registered', () => {
  const registered = Object.entries(pages).filter(([, { empty }]) => empty === undefined)
  // The parts of screens that stand beside them have capital letters.
  const screens = Object.keys(files).filter(file => /^\.\/pages\/\w+\/[a-z][\w-]*\.vue$/.test(file))
  // Comparing both sorted lists finds a registered screen without a file as well as a file that
  // isn't registered.
  expect(screens.sort()).toEqual(registered.map(([path]) => `./${path}.vue`).sort())
})

test('every kind of document has its tile, and the local server its requests and replies', async () => {
  const modules = import.meta.glob<object>(['./areas/*/*.ts', '!**/*.test.ts'], { eager: true })
  const kinds = Object.values(modules)
    .flatMap(module => Object.values(module) as (AnyKind | undefined)[])
    .filter(found => found?.flowType && found.screens)
  expect(kinds.length).toBeGreaterThan(20)
  // Brings routes into the form in which kinds write their requests: GET with `/a/:key{[0-9]+}`
  // becomes `GET a/{id}`. The parameter's own name is lost, so requests must write `{id}`.
  const routes = api.routes.map(
    ({ method, path }) => `${method} ${path.slice(1).replace(/:\w+(\{.*?\})?/g, '{id}')}`,
  )
  const views: Record<string, AnyView> = {}
  // Views load asynchronously, and the `flatMap` below can't wait, so they are gathered first.
  for (const { flowType } of kinds as AnyKind[]) {
    const view = await flowTypeOf({ flowType, variables: {} } as FlowRecord).view()
    views[flowType] = 'sections' in view ? view : approvalView(view)
  }
  const lacking = kinds.flatMap(kind => {
    const { name, flowType, screens, requests, read, form, detail = [] } = kind!
    const paths = Object.values(requests).map(request => request.replace(/\?.*/, ''))
    const sections = [...form.sections, ...detail, ...views[flowType]!.sections]
    const hasOpinions = sections.some(({ opinions }) => opinions)
    const reply = replies.get(requests.detail) ?? ''
    // Compares whole words of the reply's text: `id` isn't found in `userId`.
    const isAnswered = (key?: string) => !!key && reply.split(/\W+/).includes(key)
    const fields = rowsOf(form.sections).filter(isField) as { key: string; nameKey?: string }[]
    const isHidden = !tiles().includes(screens.list.slice(1).replace(/\?.*/, ''))
    return [
      ...paths.filter(path => !routes.includes(path)),
      ...paths
        .filter(path => path.startsWith('GET') && !replies.has(path))
        .map(path => `the reply of ${path}`),
      // What `read` makes of a reply can't be told here.
      ...fields
        .filter(({ key, nameKey }) => !read && reply && !isAnswered(key) && !isAnswered(nameKey))
        .map(({ key }) => `${key} in the reply of its detail`),
      ...(hasOpinions && !/flowDetails/i.test(reply)
        ? ['flowDetails, what its approvers wrote, in the reply of its detail']
        : []),
      ...(variables.has(flowType) ? [] : ['the variables of its tasks']),
      ...(isHidden ? ['a tile'] : []),
    ].map(what => `${name} lacks ${what}`)
  })
  expect(lacking).toEqual([])
})

test('every tile has an id of its own, and a picture', () => {
  const catalogue = catalogueFor(byNickName('林晓')!)
  const drawn = Object.keys(import.meta.glob('../public/menu/*.svg'))
  expect(new Set(catalogue.map(({ menuId }) => menuId)).size).toBe(catalogue.length)
  expect(catalogue.filter(({ menuImagePath }) => !drawn.includes(`../public${menuImagePath}`))).toEqual([])
})
