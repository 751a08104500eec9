/*
 * Reads the page's heap size and its number of DOM nodes, after a collection so that garbage
 * doesn't count.
 */
import type { CDPSession } from 'playwright-core'
import type { UsedMemory } from './Benchmark.ts'

export async function readUsedMemory(devtools: CDPSession): Promise<UsedMemory> {
  await devtools.send('HeapProfiler.collectGarbage')
  const { usedSize } = await devtools.send('Runtime.getHeapUsage')
  const { nodes } = await devtools.send('Memory.getDOMCounters')
  return { bytes: usedSize, elements: nodes }
}
