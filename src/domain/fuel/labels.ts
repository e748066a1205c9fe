const units: Record<string, string> = { CNG: 'm³', 氢: 'Kg', LNG: 'Kg', 电: '度' }

/** The unit in which a fuel is sold. */
export const categoryunit = (fuel?: string): string => units[fuel ?? ''] ?? 'L'
