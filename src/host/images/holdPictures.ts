/** Keeps the line free for what the reader has just chosen. */
import type { HostInstance } from 'react-native'

/** The pictures in the view that haven't come yet stop loading, and begin anew with the returned function. */
export function holdPictures(view: HostInstance): () => void {
  // In the browser a view's handle is its element.
  const pictures = (view as unknown as HTMLElement).querySelectorAll('img')
  const held = Array.from(pictures, picture => ({ picture, src: picture.src })).filter(
    ({ picture }) => !picture.complete,
  )
  for (const { picture } of held) picture.removeAttribute('src')
  return () => {
    for (const { picture, src } of held) if (picture.isConnected && !picture.src) picture.src = src
  }
}
