import { md5 } from 'js-md5'

export const MD5 = (text: string): string => md5(text)

/** The form in which passwords leave the app. */
export const hashPassword = (password: string): string => MD5(MD5(password))
