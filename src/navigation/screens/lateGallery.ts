/** Pictures and films. Both sides have the screen, and no start waits for it. */
import { latePart } from '../../views/shared/late/latePart'

export const GalleryScreen = latePart(
  async () => (await import('../../views/gallery/GalleryScreen')).GalleryScreen,
)
