/**
 * Joins name and phone as "name(phone)"; without a phone, the name stands alone.
 */
export const customerText = (name = '', phone?: string | number): string => (phone ? `${name}(${phone})` : name)
