let epoch = 0

/** Grows with every login and logout, so that an answer can tell whether its session is still the present one. */
export const sessionEpoch = (): number => epoch

export const beginSessionEpoch = (): void => void epoch++
