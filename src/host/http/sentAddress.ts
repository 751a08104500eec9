/** What the browser is really asked for. Whoever trusts a server has to look at this address, read by the browser itself. */

/** Papers behind a proxy name their servers by http: a page that has come by https may ask only by https. */
export function sentAddress(address: string, page = location.href): string {
  const url = new URL(address, page)
  // Browsers refuse addresses that carry a login. Callers give theirs apart.
  Object.assign(url, { username: '', password: '' })
  const isSecure = new URL(page).protocol === 'https:' && !OWN_MACHINE.test(url.hostname)
  if (isSecure && url.protocol === 'http:') url.protocol = 'https:'
  return url.href
}

const OWN_MACHINE = /^(localhost|127\.[\d.]+|\[::1\])$/
