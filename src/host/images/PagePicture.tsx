/**
 * A large picture that is stretched over its place. It is decoded before it is put in, one picture at a time and while
 * nothing moves; until then the older one stays.
 */
import { type ComponentRef, useLayoutEffect, useRef } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { doWhenStill } from '../animation/stillWork.ts'
import { localImages } from './LocalImages.ts'

type PagePictureProps = {
  /** Without one the place is emptied. */
  uri?: string
  style?: StyleProp<ViewStyle>
  /** The reader has nothing else to look at in this place: it is shown as soon as it is there. */
  isFirst?: boolean
  onDrawn?: () => void
  onError?: () => void
}

export function PagePicture({ uri, style, isFirst = false, ...events }: PagePictureProps) {
  const holder = useRef<ComponentRef<typeof View>>(null)
  // Changes when the file is written anew.
  const address = uri && localImages.source(uri)
  const current = useRef(events)
  current.current = events

  // Before the next frame: a page that was there a moment ago comes back without a blank.
  useLayoutEffect(() => {
    const element = holder.current as unknown as HTMLElement
    if (!address) return element.replaceChildren()
    const image = newImage(address)
    const end = (isThere: boolean) => {
      if (isThere) element.replaceChildren(image)
      const { onDrawn, onError } = current.current
      if (isThere) onDrawn?.()
      else onError?.()
    }
    if (isFirst && !element.hasChildNodes()) {
      // The browser still has it.
      if (image.complete && image.naturalWidth > 0) return end(true)
      image.onload = () => end(true)
      image.onerror = () => end(false)
      return () => {
        image.onload = image.onerror = null
      }
    }
    return doWhenStill('decoding', element, async signal => {
      const isDecoded = await image.decode().then(
        () => true,
        () => false,
      )
      signal.throwIfAborted()
      end(isDecoded)
    })
  }, [address, isFirst])

  return <View ref={holder} pointerEvents="none" style={style} />
}

function newImage(address: string): HTMLImageElement {
  const image = new Image()
  image.alt = ''
  image.draggable = false
  // Browsers may otherwise show an empty place for a moment, although the picture is decoded.
  image.decoding = 'sync'
  image.style.cssText = 'position:absolute;inset:0;width:100%;height:100%'
  image.src = address
  return image
}
