/** A picture from the device that is fetched when it isn't there: once, and again when the network may be back. */
import { useState } from 'react'
import { useNetworkReturn } from '../../../../host/network/useNetworkReturn'
import { ImageComponent, type ImageComponentProps } from '../../../shared/image/ImageComponent'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'

type FallbackImageProps = ImageComponentProps & {
  /** Fetches the picture to where `source` says. */
  fallback: () => Promise<unknown>
  spinnerColor: string
}

export function FallbackImage({ fallback, spinnerColor, ...image }: FallbackImageProps) {
  const [state, setState] = useState<'kept' | 'fetching' | 'fetched' | 'missing'>('kept')
  const fetch = () => {
    setState('fetching')
    fallback().then(
      () => setState('fetched'),
      () => setState('missing'),
    )
  }
  const isThere = state === 'kept' || state === 'fetched'
  useNetworkReturn(!isThere, () => state === 'missing' && fetch())
  // The wheel goes on without the picture: the page can be opened all the same.
  if (!isThere) return <ProgressCircle spinnerColor={spinnerColor} spinnerStyle={image.style as object} />
  return <ImageComponent {...image} onError={state === 'kept' ? fetch : () => setState('missing')} />
}
