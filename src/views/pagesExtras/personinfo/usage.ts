/** The rows that say why, when and how much of one kind of personal information is collected. */
export const usage = (purpose: string, scene: string, amount = '1条') => [
  ['使用目的', purpose],
  ['使用场景', scene],
  ['收集情况', amount],
]
