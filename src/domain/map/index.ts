export * from './handOff'
export * from './navigationApps'
export * from './openLocation'
