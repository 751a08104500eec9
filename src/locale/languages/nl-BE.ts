/** Flanders reads the texts of the Netherlands. */
export { texts } from './nl-NL'
