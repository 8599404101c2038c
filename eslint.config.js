import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import ts from 'typescript-eslint'

// Imports point one way only; each folder may reach the folders after it.
const layers = [
  ['pages'],
  ['documents', 'components'],
  ['composables'],
  ['api', 'store'],
  ['common'],
  ['host', 'device'],
]
const oneWay = layers.slice(1).flatMap((folders, below) => {
  const above = layers.slice(0, below + 1).flat()
  const patterns = [{ group: above.map(name => `@/${name}/**`), message: 'Imports point one way only.' }]
  return folders.map(folder => ({
    files: [`src/${folder}/**/*.{ts,vue}`],
    rules: { 'no-restricted-imports': ['error', { patterns }] },
  }))
})

export default ts.config(
  { ignores: ['dist', 'src/components.d.ts', 'test-results', 'playwright-report'] },
  js.configs.recommended,
  ts.configs.recommended,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    rules: {
      'no-undef': 'off', // the type checker knows better
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      '@typescript-eslint/no-explicit-any': 'error',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_' }],
    },
  },
  ...oneWay,
  prettier,
)
