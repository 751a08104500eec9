/** A picture from the device that is fetched once when it isn't there. */
import { Component } from 'react'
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

  readonly #fetch = async (): Promise<void> => {
    this.setState({ error: true })
    if (this.#hasFetched) return
    this.#hasFetched = true
    try {
      await this.props.fallback()
      this.setState({ error: false })
    } catch {
      // The wheel goes on: the page can be opened all the same.
    }
  }

  override render() {
    const { fallback: _, spinnerColor, ...image } = this.props
    if (!this.state.error) return <ImageComponent {...image} onError={this.#fetch} />
    return <ProgressCircle spinnerColor={spinnerColor} spinnerStyle={image.style as object} />
  }
}
