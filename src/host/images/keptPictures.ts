/** Small pictures that many screens have, such as a paper's icons: what came last is shown while they can't be had. */
import { stillness } from '../animation/stillness.ts'

const CACHE = 'pictures'

/** In this run. */
const kept = new Set<string>()
const found = new Map<string, string>()

export const keptPictures = {
  /** `shown` is the address from which the picture has just come. Sites that hand it to nobody else keep it to themselves. */
  async keep(address: string, shown: string): Promise<void> {
    if (!/^https?:/.test(address) || kept.has(address)) return
    kept.add(address)
    try {
      await stillness.wait()
      const answer = await fetch(shown)
      if (answer.ok) await (await caches.open(CACHE)).put(address, answer)
    } catch (error) {
      console.info('A picture will be missing without a network:', error)
    }
  },

  /** An address for as long as the app runs. */
  async find(address: string): Promise<string | undefined> {
    const known = found.get(address)
    if (known) return known
    const answer = await (await caches.open(CACHE)).match(address)
    if (answer) found.set(address, URL.createObjectURL(await answer.blob()))
    return found.get(address)
  },
}
