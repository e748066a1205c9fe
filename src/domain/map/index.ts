export * from './handOff'
export * from './lazy'
export * from './navigationApps'
export * from './openLocation'
