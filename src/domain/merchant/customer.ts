export const customerText = (name = '', phone?: string): string => (phone ? `${name}(${phone})` : name)
