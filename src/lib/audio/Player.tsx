/** The bar under a text that is read aloud. Not built yet: nothing is drawn. */
import { Component } from 'react'

export type PlayerProps = { onResume?: () => void; onPause?: () => void; onClose?: () => void }

export class Player extends Component<PlayerProps> {
  override render() {
    return null
  }
}
