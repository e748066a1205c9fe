/*
 * Stores the visitor's agreement and announces it; anything other than a stored `true` counts as
 * no consent.
 */
import { getStorage, setStorage } from '@/platform/storage'
import { appEvents } from '@/utils/events'

const CONSENT = 'agreeAppYSUS'

export const hasConsent = () => getStorage(CONSENT) === true

export function giveConsent(): void {
  setStorage(CONSENT, true)
  appEvents.emit('privacyAgreed')
}
