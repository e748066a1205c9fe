const faultOf =
  (rule: RegExp, name: string) =>
  (value = '', label = name): string | undefined =>
    rule.test(value) ? undefined : `请输入${value ? '正确的' : ''}${label}!`

const monthAndDay = String.raw`(0[1-9]|1[0-2])(0[1-9]|[12]\d|3[01])`

/** Gives the text to show if a phone number is missing or mistyped. The number may begin with a country code. */
export const mobileFault = faultOf(/1[3-9]\d{9}$/, '手机号')
export const emailFault = faultOf(/^[a-z\d]+([-_.][a-z\d]+)*@[a-z\d]+([-_.][a-z\d]+)*\.[a-z]{2,6}$/i, '邮箱')
/** Older identity numbers are valid, too: 15 digits, with a year of two digits and without a check digit. */
export const identityFault = faultOf(
  new RegExp(String.raw`^[1-9]\d{5}((18|19|20)\d{2}${monthAndDay}\d{3}[\dX]|\d{2}${monthAndDay}\d{3})$`, 'i'),
  '身份证号',
)
