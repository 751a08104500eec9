/** Removes one group from an area whose keys are pairs of group and key, without losing its place among other calls. */
import { promisifyRequest, type UseStore } from 'idb-keyval'

export function clearGroup(area: UseStore, group: string): Promise<void> {
  return area('readwrite', store => {
    // An array sorts after every text, so this reaches each [group, text] and nothing else.
    store.delete(IDBKeyRange.bound([group], [group, []]))
    return promisifyRequest(store.transaction)
  })
}
