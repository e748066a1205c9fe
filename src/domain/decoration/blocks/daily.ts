/** The title of the tab that the mall's home shows as its daily promotion. */
export const DAILY = '日用百货'
