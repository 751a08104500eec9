/** A picture no larger than it looks, so that the box around it can put it at either end. */
import { useEffect, useState } from 'react'
import { ImageComponent, type ImageComponentProps, pictureSize } from '../../../shared/image/ImageComponent'

export function AlignImage({ source, style, ...props }: ImageComponentProps) {
  const address = typeof source === 'string' ? source : source?.uri
  const [aspectRatio, setAspectRatio] = useState<number>()

  useEffect(() => {
    let isMounted = true
    const show = ({ width, height }: { width: number; height: number }) => {
      if (isMounted) setAspectRatio(width / height)
    }
    if (address) pictureSize(address).then(show, () => {})
    return () => {
      isMounted = false
    }
  }, [address])

  if (!aspectRatio) return null
  const fitted = { flexGrow: 0, flexShrink: 1, flexBasis: 'auto', maxWidth: '100%', aspectRatio } as const
  return <ImageComponent {...props} source={source} resizeMode="contain" style={[style, fitted]} />
}
