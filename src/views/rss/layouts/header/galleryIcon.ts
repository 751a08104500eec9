/** White pictures, one behind the other, for the corner of a photograph. */
import { lineDrawing, type PackagedPicture } from '../../../../lib/style/icons/drawn'

const drawn = lineDrawing([0, 0, 30, 30], '<path d="M4 9h17v14H4zM9 9V5h17v14h-5M4 20l5-5 4 4 3-3 5 5"/>')

export const galleryIcon: PackagedPicture = {
  ...drawn,
  uri: drawn.uri.replaceAll('%23000', '%23fff'),
}
