/*
 * Runs `floorsRule` on short pieces of code under made-up file names and compares the ids of the
 * reported messages. The files need not exist, since the rule looks only at paths.
 */
import { Linter } from 'eslint'
import { expect, test } from 'vitest'
import { floorsRule } from './floors.js'

const config = { plugins: { app: { rules: { floors: floorsRule } } }, rules: { 'app/floors': 'error' } }
/**
 * The rule resolves this relative name against the working directory, so the tests have to run
 * from the project's root.
 */
const problems = (file, code) => new Linter().verify(code, config, `src/${file}`).map(({ messageId }) => messageId)

// A row without a third value expects no report. `sandbox/` lies outside `src/` and is on no
// floor, so its index is -1, which counts as above `api`.
test.each([
  ['utils/text.js', "import { store } from '../store'", 'upwards'],
  ['domain/car/plate.js', "import Home from '../../views/pages/home/index.vue'", 'upwards'],
  ['utils/text.js', "const later = () => import('@/domain/car')", 'upwards'],
  ['types/car.js', "export * from '@/utils/text'", 'upwards'],
  ['api/client.js', "import { answers } from '../../sandbox/kit'", 'upwards'],
  ['views/pages/home/index.js', "import Mine from './mine.vue'", 'screen'],
  ['views/pages/home/components/Top.js', "import Row from '../../mine/components/Row.vue'", 'screen'],
  ['views/pages/home/index.js', "import { rows } from '@/views/pages/mine/rows'", 'screen'],
  ['views/pages/home/index.js', "import Top from './components/Top.vue'; import car from '@/domain/car'"],
  ['views/pages/home/components/Top.js', "import Row from './Row.vue'; import { rows } from '../rows'"],
  ['domain/car/plate.js', "import { text } from '@/utils/text'; import { num } from './num'; import vue from 'vue'"],
])(
  'lint reports an import only if it breaks the README’s order of folders or comes from another screen: %s with %s',
  (file, code, problem) => expect(problems(file, code)).toEqual(problem ? [problem] : []),
)

// The steps build on each other, as the rule remembers imports between runs. Order uses pay and
// pay uses coupon, so coupon's import of order closes the circle. Linting pay's file again without
// imports replaces its entry and opens the circle.
test('lint reports an import that makes areas of src/domain/ import each other in a circle', () => {
  expect(problems('domain/order/a.js', "import '@/domain/pay'")).toEqual([])
  expect(problems('domain/pay/a.js', "import '../coupon'")).toEqual([])
  expect(problems('domain/coupon/a.js', "import '@/domain/order/b'")).toEqual(['circle'])
  expect(problems('domain/pay/a.js', '')).toEqual([])
  expect(problems('domain/coupon/a.js', "import '@/domain/order/b'")).toEqual([])
})
