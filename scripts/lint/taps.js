/**
 * Functions that at once ask the member something or take the pass. So they must be called right at the tap: after an
 * `await`, another page may be in view. Whoever exports such a function adds its name here.
 */
const atTap = new Set([
  ...['confirm', 'confirmCancel', 'confirmChange', 'claimCoupon', 'give', 'openNavigation', 'thirdPartyCode'],
  ...['cancelFoodOrder', 'cancelOrder', 'confirmOrderChange', 'receiveOrder', 'deleteOrder', 'warn', 'writeOff'],
])
/** Functions that wait for a tap. After one of these, the functions above may be called again. */
const endsWithTap = new Set([...atTap, 'actionSheet', 'ask'])

/** Functions that get the pass as an argument, with the number of arguments before it. `sendOnce` gives `once`. */
const beforePass = { confirm: 1, needMember: 1, once: 2, addToCart: 2, openChat: 2 }

const nameOf = node => (node?.type === 'CallExpression' ? node.callee.name : undefined)

const isFollowUp = ({ parent }) =>
  parent.type === 'CallExpression' && ['then', 'catch', 'finally'].includes(parent.callee.property?.name)

/** The name of a function that stands at the top of a module, unless it is a composable (`use…`). */
function sharedName({ type, id, parent }) {
  const isDeclared = type === 'FunctionDeclaration'
  const around = isDeclared ? parent : parent.parent?.parent
  const name = isDeclared ? id?.name : parent.id?.name
  const isShared = ['Program', 'ExportNamedDeclaration'].includes(around?.type) && !/^use[A-Z]/.test(name)
  return isShared ? name : undefined
}

export const tapsRule = {
  meta: {
    type: 'problem',
    schema: [],
    messages: {
      late: 'By now another page may be in view: take the pass at the tap, before anything is waited for.',
      pass: 'By now another page may be in view: hand on the pass that was taken at the tap.',
      unlisted:
        'Take the pass as a parameter, or name this function in scripts/lint/taps.js: a caller may have waited before.',
    },
  },
  create(context) {
    const isScreen = context.filename.endsWith('.vue')
    const functions = [{}]
    return {
      ':function': node =>
        functions.push({ hasWaited: isFollowUp(node), name: isScreen ? undefined : sharedName(node) }),
      ':function:exit': () => functions.pop(),
      'AwaitExpression:exit'({ argument }) {
        functions.at(-1).hasWaited = !endsWithTap.has(nameOf(argument))
      },
      CallExpression(node) {
        const called = nameOf(node)
        const { hasWaited, name } = functions.at(-1)
        const takesPass = called === 'takePass'
        const asks = called in beforePass ? node.arguments.length <= beforePass[called] : atTap.has(called)
        if (!takesPass && !asks) return
        if (hasWaited) context.report({ node, messageId: takesPass ? 'late' : 'pass' })
        else if (name && !atTap.has(name) && !(name in beforePass)) context.report({ node, messageId: 'unlisted' })
      },
    }
  },
}
