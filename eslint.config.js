/*
 * Builds the lint setup of the whole repository as one ordered list of entries, some of them
 * limited to certain files. Where several entries set the same rule for a file, the last one
 * counts, so presets come first, then the project's own rules, then exceptions, and the prettier
 * entry at the end turns off rules about layout. Vue files are read by the parser of the Vue
 * plugin, which hands their scripts to the TypeScript parser. Code under `src` has the strictest
 * rules: two local ones, a check against the oldest browsers, and bans on certain syntax and
 * globals.
 */
import unocss from '@unocss/eslint-plugin'
import prettier from 'eslint-config-prettier'
import compat from 'eslint-plugin-compat'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'
import { floorsRule } from './scripts/lint/floors.js'
import { tapsRule } from './scripts/lint/taps.js'

/** What the oldest phones read wrongly, and the build leaves as it is. */
const misread = [
  {
    selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]',
    message: 'iPhones before iOS 16.4 fail on a look-behind, and with it on the whole file.',
  },
  {
    selector: ':matches(ChainExpression > CallExpression, CallExpression[optional=true]) > SpreadElement',
    message: 'Chromium before 91 fails on a call with "?." and "..." when there is nothing to call.',
  },
]

/**
 * A later entry replaces the options of a rule as a whole and doesn't merge them. That is why
 * `misread` is spread twice: `src/utils/money.ts` has only the two selectors of the first
 * `no-restricted-syntax`, while `src/api/mallApi.ts` has the five of the second and would lose the
 * checks for old phones without the spread there. Likewise, the entry that turns `app/taps` off
 * has to stay below the one that turns it on. The first entry has no key but `ignores`, which
 * makes it count for the whole run; beside other keys, `ignores` only narrows its own entry.
 */
export default tseslint.config(
  { ignores: ['dist', 'build', 'node_modules', 'test-results', 'playwright-report'] },
  ...tseslint.configs.recommended,
  ...vue.configs['flat/recommended'],
  { files: ['**/*.vue'], ...unocss.configs.flat },
  {
    files: ['**/*.vue'],
    languageOptions: { parserOptions: { parser: tseslint.parser } },
  },
  {
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-empty-object-type': ['error', { allowInterfaces: 'with-single-extends' }],
      'no-console': ['error', { allow: ['warn', 'error', 'info'] }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'prefer-const': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      // UnoCSS makes no styles of classes like `hover:(a b)`. The oldest phones don't know the other ones.
      'vue/no-restricted-class': ['error', '/:\\(/', '/dvh|\\dlh|color-mix|has-\\[/'],
      'vue/component-name-in-template-casing': ['error', 'PascalCase'],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/define-macros-order': 'error',
      'vue/attribute-hyphenation': 'off',
      'vue/v-on-event-hyphenation': 'off',
      'vue/custom-event-name-casing': 'off',
    },
  },
  // These rules find a forgotten `await`, for which lint needs the types.
  {
    files: ['{src,sandbox,services,tests}/**/*.{ts,vue}'],
    languageOptions: { parserOptions: { project: 'tsconfig.json', extraFileExtensions: ['.vue'] } },
    rules: {
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/web/vite.config.ts'],
    plugins: { app: { rules: { floors: floorsRule, taps: tapsRule } } },
    rules: { 'app/floors': 'error', 'app/taps': 'error' },
  },
  {
    files: ['src/**'],
    ignores: ['**/*.test.ts'],
    plugins: { compat },
    rules: { 'compat/compat': 'error' },
    settings: {
      browsers: ['chrome 80', 'ios_saf 14.5'],
      polyfills: [
        // In `platform/polyfills.ts`
        ...['Array.findLast', 'Object.hasOwn', 'Promise.any', 'reportError'],
        // Their callers expect them to fail
        ...['navigator.locks', 'navigator.permissions', 'navigator.storage'],
      ],
    },
  },
  // Files in `platform/` can't take a pass, since that comes from `runtime/` above them. Tests need none.
  { files: ['src/platform/**', 'src/**/*.test.ts'], rules: { 'app/taps': 'off' } },
  { files: ['src/**'], rules: { 'no-restricted-syntax': ['error', ...misread] } },
  {
    files: ['src/**'],
    ignores: ['src/platform/storage.ts', '**/*.test.ts'],
    rules: {
      'no-restricted-globals': [
        'error',
        ...['localStorage', 'sessionStorage'].map(name => ({
          name,
          message: 'platform/storage keeps things by its table, which says whose they are.',
        })),
      ],
    },
  },
  {
    files: ['src/**'],
    ignores: ['src/utils/**', '**/*.test.ts'],
    rules: {
      'no-restricted-syntax': [
        'error',
        {
          selector: "CallExpression[callee.property.name='toFixed']",
          message: 'Amounts follow the rounding of utils/money.',
        },
        {
          selector: "NewExpression[callee.name='Date'][arguments.length=1]",
          message: 'Texts from back ends are read by utils/dates.',
        },
        {
          selector: "ImportDeclaration[source.value='dayjs'][importKind='value']",
          message: 'utils/dates has the time by the clocks of the back ends.',
        },
        ...misread,
      ],
    },
  },
  { files: ['scripts/**'], rules: { 'no-console': 'off' } },
  prettier,
)
