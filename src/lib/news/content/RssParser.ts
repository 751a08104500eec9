/** The galleries of the news feed. Not built yet: there are none. */
import type { GalleryItem } from '../../../views/folivox/article/gallery/GalleryItem'

export class RssParser {
  static getGallery(_json?: string): GalleryItem[] {
    return []
  }
}
