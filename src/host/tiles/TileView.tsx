/**
 * One small picture of an enlarged page. It comes from the first place that has it: its own file, the archive of the
 * page's pictures, the paper's server.
 */
import { Component } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import { files } from '../files/Files.ts'
import { PagePicture } from '../images/PagePicture.tsx'
import { zip } from '../zip/Zip.ts'
import { tiles } from './Tiles.ts'

export type TileViewProps = {
  /** Where its file lies, or will once it has been fetched. */
  path: string
  zipPath: string
  url: string
  /** Its file should lie there: the picture is looked for only if that can't be shown. */
  isStored?: boolean
  /** Nothing is looked for while it is out of view. */
  visible?: boolean
  style?: StyleProp<ViewStyle>
  /** The file has come from the server. */
  onHrDownloaded?: () => void
  /** The picture can be seen. */
  onHrLoaded?: () => void
  onHrError?: () => void
}

type State = { path: string; uri: string } | { path?: undefined; uri?: undefined }

export class TileView extends Component<TileViewProps, State> {
  #isTrusted = (this.props.isStored ?? false) && (this.props.visible ?? true)
  override state: State = this.#isTrusted ? { path: this.props.path, uri: `file://${this.props.path}` } : {}
  #search?: { path: string }

  /** Looks for the picture again if it isn't there yet. */
  async refresh(): Promise<void> {
    const { path, visible = true } = this.props
    if (!visible || this.#search?.path === path || this.state.path === path) return
    const search = { path }
    this.#search = search
    const isWanted = () => this.#search === search
    try {
      const uri = (await storedPicture(this.props)) ?? (await this.#fetch(isWanted))
      if (!isWanted() || !uri) return release(uri)
      release(this.state.uri)
      this.setState({ path, uri })
    } catch {
      if (isWanted()) this.props.onHrError?.()
    } finally {
      if (isWanted()) this.#search = undefined
    }
  }

  async #fetch(isWanted: () => boolean): Promise<string | undefined> {
    const { path, url } = this.props
    // The queue is cleared for the sake of pages that the reader has left. Whoever is still in view asks again.
    while (isWanted()) {
      if (!(await download(url, path))) continue
      if (isWanted()) this.props.onHrDownloaded?.()
      return `file://${path}`
    }
    return undefined
  }

  override componentDidMount(): void {
    this.refresh()
  }

  override componentDidUpdate({ path, visible }: TileViewProps): void {
    if (path !== this.props.path || visible !== this.props.visible) this.refresh()
  }

  override componentWillUnmount(): void {
    this.#search = undefined
    release(this.state.uri)
  }

  readonly #onError = () => {
    if (!this.#isTrusted) return this.props.onHrError?.()
    this.#isTrusted = false
    this.setState({ path: undefined, uri: undefined }, () => this.refresh())
  }

  override render() {
    const { style, onHrLoaded } = this.props
    return <PagePicture uri={this.state.uri} style={style} onDrawn={onHrLoaded} onError={this.#onError} />
  }
}

async function storedPicture({ path, zipPath }: TileViewProps): Promise<string | undefined> {
  const [isThere, hasArchive] = await Promise.all([files.exists(path), files.exists(zipPath)])
  if (isThere) return `file://${path}`
  if (!hasArchive) return undefined
  const content = await zip.readEntry(zipPath, path.slice(path.lastIndexOf('/') + 1))
  return content && URL.createObjectURL(new Blob([content as Uint8Array<ArrayBuffer>]))
}

/** By path. */
const downloads = new Map<string, Promise<boolean>>()

/** Several views can show the same picture. */
function download(url: string, path: string): Promise<boolean> {
  const known = downloads.get(path)
  if (known) return known
  const answer = tiles.download(url, path).finally(() => downloads.delete(path))
  downloads.set(path, answer)
  return answer
}

function release(uri: string | undefined): void {
  if (uri?.startsWith('blob:')) URL.revokeObjectURL(uri)
}
