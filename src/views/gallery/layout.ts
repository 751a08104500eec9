/** Of the gallery's toolbar, which its films keep clear of. */
export const GALLERY_ITEM_HEIGHT = 50
