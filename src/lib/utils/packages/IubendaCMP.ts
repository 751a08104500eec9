/** Asks the reader for consent with the page of the consent service Iubenda. */
import { IubendaContainer } from '../../../views/consent/IubendaContainer'
import { Iubenda } from '../../consent/iubenda/Iubenda'
import type { Packages } from './contracts'

export const loadIubendaCMP = (): Packages['IubendaCMP'] => ({
  default: Iubenda,
  Container: IubendaContainer,
})
