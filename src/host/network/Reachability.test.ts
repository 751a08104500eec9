/*
 * Runs reachability in a real browser whose network state is overridden through the DevTools
 * protocol, while the kind of network is set by hand on the connection object. An override can
 * take effect after its command has returned, so results that depend on one are polled for. Both
 * changes are undone after each test.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { cdp } from 'vitest/browser'
import { type Connection, reachability } from './Reachability.ts'

/** What the browser tells about the network; requests still get through. */
function report(network: { offline?: boolean; latency?: number }) {
  const unlimited = { downloadThroughput: -1, uploadThroughput: -1 }
  return cdp().send('Network.overrideNetworkState', { offline: false, latency: 0, ...unlimited, ...network })
}

/** Browsers on computers don't name the kind of network; phones do. */
const network = Reflect.get(navigator, 'connection') as object
/**
 * Configurable, so that one test can set it twice and afterEach can delete it, which uncovers the
 * browser's own property again.
 */
const nameNetwork = (type: string) =>
  Object.defineProperty(network, 'type', { configurable: true, value: type })

afterEach(async () => {
  Reflect.deleteProperty(network, 'type')
  await report({})
})

test('an online browser that does not name its network is on Wi-Fi', async () => {
  expect(await reachability.current()).toEqual({ type: 'wifi' })
})

test('the generation is told for cellular networks only', async () => {
  await report({ latency: 3000 })
  nameNetwork('wifi')
  expect(await reachability.current()).toEqual({ type: 'wifi' })
  // Only now does the speed count; slow-2g would be told as 2g, too.
  nameNetwork('cellular')
  await vi.waitFor(async () =>
    expect(await reachability.current()).toEqual({ type: 'cellular', generation: '2g' }),
  )
})

test('subscribers hear of each change once, until they leave', async () => {
  const heard: Connection[] = []
  const leave = reachability.subscribe(connection => heard.push(connection))
  await report({ offline: true })
  await vi.waitFor(() => expect(heard).toEqual([{ type: 'none', reachable: false }]))
  await report({})
  await vi.waitFor(() => expect(heard.slice(1)).toEqual([{ type: 'wifi' }]))
  leave()
  await report({ offline: true })
  // Without this wait the count could be taken before the browser is offline, and would hold even
  // for a listener that never left.
  await vi.waitFor(() => expect(navigator.onLine).toBe(false))
  expect(heard).toHaveLength(2)
})
