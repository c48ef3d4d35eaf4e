import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'

/** Which folders a folder may not import: the arrows of the source tree point one way. */
const layers = {
  platform: ['core', 'records', 'parts', 'pages'],
  records: ['platform', 'core', 'parts', 'pages'],
  core: ['parts', 'pages'],
  parts: ['pages'],
}
const forbid = (files, group) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ group }] }] },
})
const forbidPath = (files, regex) => ({
  files,
  rules: { 'no-restricted-imports': ['error', { patterns: [{ regex }] }] },
})

export default defineConfig(
  globalIgnores(['dist', 'node_modules']),
  ts.configs.recommended,
  vue.configs['flat/essential'],
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: ts.parser } },
  },
  {
    rules: {
      'vue/multi-word-component-names': 'off',
      'vue/no-v-html': 'error',
      'no-eval': 'error',
      'no-implied-eval': 'error',
    },
  },
  Object.entries(layers).map(([layer, above]) =>
    forbid(
      [`src/${layer}/**`],
      above.flatMap(folder => [`**/${folder}`, `**/${folder}/**`]),
    ),
  ),
  // The routes are the top floor of the server: app.ts alone knows them, and no route knows another one.
  forbidPath(['tests/**'], '/routes/'),
  forbidPath(['server/**'], '/src/(?!records/)|/routes/'),
  forbidPath(['server/routes/**'], '/src/(?!records/)|/routes/|^\\./'),
  forbidPath(['server/app.ts'], '/src/'),
  // A module imports nothing of another one.
  forbid(['src/pages/*/*'], ['@/pages', '@/pages/**', '../**']),
  forbid(['src/pages/*/*/*'], ['@/pages', '@/pages/**', '../../**']),
)
