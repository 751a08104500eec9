/** The size of a picture itself, which some tiles have to know before they can place it. It is asked once, for all of them. */
import { useEffect, useState } from 'react'
import { networkReturn } from '../../../../host/network/networkReturn'
import { pictureSize } from '../../../shared/image/ImageComponent'

export type Size = { width: number; height: number }

const known = new Map<string, Size>()
const asked = new Map<string, Promise<Size | null>>()

function askOnce(url: string): Promise<Size | null> {
  const answer = asked.get(url) ?? pictureSize(url).catch(() => null)
  asked.set(url, answer)
  return answer.finally(() => asked.delete(url))
}

/** Nothing until the size is known, and null when the picture can't be had. */
export function usePictureSize(url: string): Size | null | undefined {
  const [answer, setAnswer] = useState<{ url: string; size: Size | null }>()
  useEffect(() => {
    if (!url || known.has(url)) return
    let isWanted = true
    let stopWaiting: (() => void) | undefined
    const ask = async () => {
      const size = await askOnce(url)
      if (size) known.set(url, size)
      if (!isWanted) return
      setAnswer({ url, size })
      if (size) stopWaiting?.()
      else stopWaiting ??= networkReturn.wait(ask)
    }
    ask()
    return () => {
      isWanted = false
      stopWaiting?.()
    }
  }, [url])
  return known.get(url) ?? (answer?.url === url ? answer.size : undefined)
}
