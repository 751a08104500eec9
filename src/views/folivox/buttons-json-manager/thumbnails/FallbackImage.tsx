/** A picture from the device that is fetched when it isn't there: once, and again when a connection has come back. */
import { Component } from 'react'
import { EventRegister, type ListenerId } from '../../../../lib/core/EventRegister'
import { ImageComponent, type ImageComponentProps } from '../../../shared/image/ImageComponent'
import { ProgressCircle } from '../../../shared/progress/ProgressCircle'

type FallbackImageProps = Omit<ImageComponentProps, 'ref'> & {
  /** Fetches the picture to where `source` says. */
  fallback: () => Promise<unknown>
  spinnerColor: string
}

export class FallbackImage extends Component<FallbackImageProps, { error: boolean }> {
  override state = { error: false }
  #hasFetched = false
  #hasFailed = false
  #listener?: ListenerId

  override componentDidMount(): void {
    this.#listener = EventRegister.on('ON_CONNECTIVITY_CHANGE', ({ online }) => {
      if (!online || !this.#hasFailed) return
      this.#hasFailed = false
      this.#hasFetched = false
      this.#fetch()
    })
  }

  override componentWillUnmount(): void {
    EventRegister.rm(this.#listener)
  }

  readonly #fetch = async (): Promise<void> => {
    this.setState({ error: true })
    if (this.#hasFetched) return
    this.#hasFetched = true
    try {
      await this.props.fallback()
      this.setState({ error: false })
    } catch {
      // The wheel goes on: the page can be opened all the same.
      this.#hasFailed = true
    }
  }

  override render() {
    const { fallback: _, spinnerColor, ...image } = this.props
    if (!this.state.error) return <ImageComponent {...image} onError={this.#fetch} />
    return <ProgressCircle spinnerColor={spinnerColor} spinnerStyle={image.style as object} />
  }
}
