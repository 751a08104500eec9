/** Flanders reads the texts of the Netherlands. */

export { default as dates } from 'dayjs/locale/nl-be'
export { texts } from './nl-NL'
