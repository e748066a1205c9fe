import dayjs from 'dayjs'
import { state } from './kit'

const numbers = state(() => ({ last: 1000 }))

export const newId = () => ++numbers.last

/** The time and three digits more, which differ for all that is made in the same millisecond. */
export const newNumber = (prefix = '', time?: string) =>
  prefix + dayjs(time).format('YYYYMMDDHHmmssSSS') + (100 + (newId() % 900))
