import dayjs from 'dayjs'
import { state } from './kit'

const numbers = state(() => ({ last: 1000 }))

export const newId = () => ++numbers.last

/** A number for a new record: the time and three more digits, which differ between records of the same millisecond. */
export const newNumber = (prefix = '', time?: string) =>
  prefix + dayjs(time).format('YYYYMMDDHHmmssSSS') + (100 + (newId() % 900))
