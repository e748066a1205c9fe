/** The fuels that cars take, in the order in which they are offered. */
export const fuels = ['0#', '92#', '95#', '98#', '89#', 'CNG', 'LNG', '电', '氢']
