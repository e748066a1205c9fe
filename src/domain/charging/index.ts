export { computedTime, type PricePeriod } from './periods'
