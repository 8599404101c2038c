/*
 * Builds the lint rules, whose main part turns the order of the folders into forbidden imports.
 * `layers` yields one block for each folder below the top, and the engine's folders and the areas
 * get blocks of their own. Where several blocks match a file, the last one replaces the whole
 * `no-restricted-imports` setting, so the narrower blocks come later in the export and repeat the
 * bans from above.
 */
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'
import { readdirSync } from 'node:fs'

// Imports point one way only; each folder may reach the folders after it.
const layers = [
  ['pages'],
  ['areas'],
  ['business'],
  ['documents'],
  ['components'],
  ['composables'],
  ['api', 'store'],
  ['common'],
  ['host', 'device'],
]
const oneWay = 'Imports point one way only.'
const restrict = (files, patterns) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns }] },
})
/**
 * For 'documents' this gives the patterns of pages, areas and business. Folders in the same row,
 * such as api and store, may import each other. The folder must stand in `layers`.
 */
const above = folder => {
  const place = layers.findIndex(folders => folders.includes(folder))
  return layers
    .slice(0, place)
    .flat()
    .map(name => `@/${name}/**`)
}
const betweenLayers = layers
  .slice(1)
  .flat()
  .map(folder => restrict([`src/${folder}/**/*.{ts,vue}`], [{ group: above(folder), message: oneWay }]))

// The folders of the engine have an order too.
const engine = ['approval', 'pages', 'lists', 'sections', 'writing']
const withinEngine = engine.map((folder, place) => {
  const group = [...above('documents'), ...engine.slice(0, place).map(name => `../${name}/**`)]
  return restrict([`src/documents/${folder}/**/*.{ts,vue}`], [{ group, message: oneWay }])
})

// What a second area needs moves down. The tables of areas reach them by lazy import, which is let pass.
const areas = readdirSync('src/areas')
/**
 * The names come from the disk, so a new area gets its bans without a change here. The path is
 * relative, so lint has to run from the project's root.
 */
const betweenAreas = areas.flatMap(area => {
  const others = areas.filter(other => other !== area)
  const message = 'No area imports another: what both need moves down.'
  return [
    restrict(
      [`src/areas/${area}/**/*.{ts,vue}`],
      [
        { group: ['@/pages/**'], message: oneWay },
        { group: others.flatMap(other => [`@/areas/${other}/**`, `../${other}/**`]), message },
      ],
    ),
    restrict([`server/areas/${area}/**/*.ts`], [{ group: others.map(other => `../${other}/**`), message }]),
  ]
})

/**
 * The rules on promises need types, which `projectService` supplies. Prettier's set stands last
 * because it turns off formatting rules that earlier sets switch on.
 */
export default ts.config(
  { ignores: ['dist', 'src/components.d.ts', 'test-results', 'playwright-report'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: {
      parserOptions: { parser: ts.parser, projectService: true, extraFileExtensions: ['.vue'] },
    },
    rules: {
      '@typescript-eslint/await-thenable': 'error',
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      '@typescript-eslint/restrict-plus-operands': 'error',
    },
  },
  {
    rules: {
      'no-undef': 'off', // the type checker knows better
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', ignoreRestSiblings: true }],
    },
  },
  ...betweenLayers,
  ...withinEngine,
  ...betweenAreas,
  prettier,
)
