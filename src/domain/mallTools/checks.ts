import { msg } from './msg'

const check =
  (rule: RegExp, name: string) =>
  (value?: string, label = name): boolean => {
    if (value && rule.test(value)) return true
    msg(`请输入${value ? '正确的' : ''}${label}!`)
    return false
  }

/** Checks what a member typed and says what is wrong with it; a country code may stand before the number. */
export const checkMobile = check(/1[3-9]\d{9}$/, '手机号')
export const checkEmail = check(/^[a-z\d]+([-_.][a-z\d]+)*@[a-z\d]+([-_.][a-z\d]+)*\.[a-z]{2,6}$/i, '邮箱')
