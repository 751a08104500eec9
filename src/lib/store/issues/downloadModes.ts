/** What is fetched of an issue. Without a value these ask for what the reader has chosen. */
import { getFolivoxConfig } from '../../user/FolivoxConfig'
import { DownloadType } from '../DownloadType'

export function isModeLow(network: string = getFolivoxConfig().network): boolean {
  return network === DownloadType.LOW_ONLY
}

export function isModeMid(network: string = getFolivoxConfig().network): boolean {
  return network === DownloadType.MID_AND_LOW
}

export function isModeFull(network: string = getFolivoxConfig().network): boolean {
  return network === DownloadType.FULL
}
