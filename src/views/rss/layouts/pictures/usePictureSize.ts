/** The size of a picture itself, which some tiles have to know before they can place it. It is asked once, for all of them. */
import { useEffect, useState } from 'react'
import { EventRegister } from '../../../../lib/core/EventRegister'
import { pictureSize } from '../../../shared/image/ImageComponent'

export type Size = { width: number; height: number }

const known = new Map<string, Size>()

/** Nothing until the size is known, and null when the picture can't be had. */
export function usePictureSize(url: string): Size | null | undefined {
  const [answer, setAnswer] = useState<{ url: string; size: Size | null }>()
  useEffect(() => {
    if (known.has(url)) return
    let isWanted = true
    const tell = (size: Size | null) => {
      if (size) known.set(url, size)
      if (isWanted) setAnswer({ url, size })
    }
    const ask = () => pictureSize(url).then(tell, () => tell(null))
    ask()
    const listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
      if (online && !known.has(url)) ask()
    })
    return () => {
      isWanted = false
      EventRegister.rm(listener)
    }
  }, [url])
  return known.get(url) ?? (answer?.url === url ? answer.size : undefined)
}
