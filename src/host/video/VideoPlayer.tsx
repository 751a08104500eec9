/** Plays a film, or a stream of pieces, with the browser's own buttons. */
import { createElement, type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { placeOf } from '../launch/sites.ts'

export type VideoPlayerHandle = {
  /** Does nothing when nothing plays. */
  pause(): void
}

type VideoPlayerProps = {
  url: string
  /** For those who can't see it. */
  label?: string
  style?: StyleProp<ViewStyle>
  /** The film can't be had, or no further. */
  onError?(): void
  ref?: Ref<VideoPlayerHandle>
}

const STREAM = /\.m3u8(?:[?#]|$)/i
const STREAM_TYPE = 'application/vnd.apple.mpegurl'

export function VideoPlayer({ url, label, style, onError, ref }: VideoPlayerProps) {
  const video = useRef<HTMLVideoElement>(null)
  const fail = useEffectEvent(() => onError?.())
  useImperativeHandle(ref, () => ({ pause: () => video.current?.pause() }), [])
  useEffect(() => (video.current ? load(video.current, placeOf(url), () => fail()) : undefined), [url])
  return (
    <View style={style}>
      {createElement('video', {
        ref: video,
        controls: true,
        playsInline: true,
        preload: 'metadata',
        'aria-label': label,
        // Without it, films of other servers are refused.
        crossOrigin: 'anonymous',
        style: { width: '100%', height: '100%' },
      })}
    </View>
  )
}

function load(video: HTMLVideoElement, address: string, onError: () => void): () => void {
  if (STREAM.test(address) && !video.canPlayType(STREAM_TYPE)) return loadPieces(video, address, onError)
  video.addEventListener('error', onError)
  video.src = address
  return () => {
    video.removeEventListener('error', onError)
    video.removeAttribute('src')
    // Ends the download.
    video.load()
  }
}

/** Some browsers play no such streams themselves. What does it is large, and comes only for them. */
function loadPieces(video: HTMLVideoElement, address: string, onError: () => void): () => void {
  let end = () => {}
  let isWanted = true
  import('hls.js')
    .then(({ default: Stream }) => {
      if (!isWanted) return
      const stream = new Stream()
      // It gets over all others by itself.
      stream.on(Stream.Events.ERROR, (_, { fatal }) => fatal && onError())
      stream.loadSource(address)
      stream.attachMedia(video)
      end = () => stream.destroy()
    })
    .catch(() => isWanted && onError())
  return () => {
    isWanted = false
    end()
  }
}
