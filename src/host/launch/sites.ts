/**
 * The app sees the pages of a site under the site's name. Where the launch settings say that they lie elsewhere, the
 * browser gets that address.
 */
import { launchSettings } from './LaunchSettings.ts'

export function placeOf(address: string): string {
  return exchange(address, Object.entries(launchSettings.sites ?? {}))
}

export function nameOf(address: string): string {
  return exchange(
    address,
    Object.entries(launchSettings.sites ?? {}).map(([name, place]) => [place, name]),
  )
}

function exchange(address: string, origins: [from: string, to: string][]): string {
  for (const [from, to] of origins) {
    const rest = address.startsWith(from) && address.slice(from.length)
    if (typeof rest === 'string' && /^([/?#]|$)/.test(rest)) return to + rest
  }
  return address
}
