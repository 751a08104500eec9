/** Several refs of one view, in place of the library's: that one forgets the clean-ups which callbacks return. */
import type { Ref } from 'react'

type AnyRef<Instance> = Ref<Instance> | undefined
type CleanUp = (() => void) | undefined

export default function mergeRefs<Instance>(...refs: AnyRef<Instance>[]) {
  let cleanUps: CleanUp[] = []
  return (instance: Instance | null): void => {
    const last = cleanUps
    cleanUps = refs.map((ref, index) => {
      const cleanUp = instance ? undefined : last[index]
      if (!cleanUp) return set(ref, instance)
      cleanUp()
      return undefined
    })
  }
}

function set<Instance>(ref: AnyRef<Instance>, instance: Instance | null): CleanUp {
  if (typeof ref === 'function') {
    const cleanUp = ref(instance)
    return typeof cleanUp === 'function' ? () => void cleanUp() : undefined
  }
  if (ref) ref.current = instance
  return undefined
}
