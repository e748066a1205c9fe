import unocss from '@unocss/eslint-plugin'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import tseslint from 'typescript-eslint'

/** From the top floor to the lowest: a file imports from its own folder and from the floors below. */
const floors = [
  ['main', 'App', 'web'],
  ['views'],
  ['domain'],
  ['components'],
  ['runtime'],
  ['api'],
  ['store'],
  ['platform'],
  ['utils'],
  ['types', 'settings'],
]

const above = floor => floors.slice(0, floor).flat()

const imports = (files, ...patterns) => ({ files, rules: { 'no-restricted-imports': ['error', { patterns }] } })

const notUpwards = floor => ({
  group: above(floor).flatMap(upper => [`@/${upper}`, `@/${upper}/**`]),
  message: 'A file imports from its own folder and from the floors below, never upwards.',
})
const noScreen = {
  group: ['@/views/**', '**/*.vue', '!./components/**', '!@/**/*.vue'],
  message: 'A screen never imports another screen; what two share moves to domain/.',
}

const floorRules = [
  ...floors.flatMap((names, floor) =>
    floor ? names.map(name => imports([`src/${name}/**`, `src/${name}.ts`], notUpwards(floor))) : [],
  ),
  imports(['src/views/**'], notUpwards(1), noScreen),
  // The parts of a screen may be made of one another.
  imports(['src/views/**/components/**'], notUpwards(1)),
]

const lookBehind = {
  selector: 'Literal[regex.pattern=/\\(\\?<[=!]/]',
  message: 'iPhones before iOS 16.4 fail on a look-behind, and with it on the whole file.',
}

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
      'no-console': ['error', { allow: ['warn', 'error', 'info'] }],
      eqeqeq: ['error', 'always', { null: 'ignore' }],
      'prefer-const': 'error',
      'vue/multi-word-component-names': 'off',
      'vue/require-default-prop': 'off',
      'vue/no-v-html': 'error',
      // Utilities in brackets after a variant make no style.
      'vue/no-restricted-class': ['error', '/:\\(/'],
      'vue/component-name-in-template-casing': ['error', 'PascalCase'],
      'vue/block-order': ['error', { order: ['script', 'template', 'style'] }],
      'vue/define-macros-order': 'error',
      'vue/attribute-hyphenation': 'off',
      'vue/v-on-event-hyphenation': 'off',
      'vue/custom-event-name-casing': 'off',
    },
  },
  { files: ['src/**'], rules: { 'no-restricted-syntax': ['error', lookBehind] } },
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
        lookBehind,
      ],
    },
  },
  { files: ['scripts/**'], rules: { 'no-console': 'off' } },
  ...floorRules,
  prettier,
)
