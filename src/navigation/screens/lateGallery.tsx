/** Pictures and films. Both sides have the screen, and no start waits for it. */
import { type ComponentProps, useLayoutEffect, useState } from 'react'
import { keepKeyFocus } from '../../host/keys/keepKeyFocus'
import { colors } from '../../lib/utils/colors'
import { ComingGallery } from '../../views/gallery/ComingGallery'
import { latePart } from '../../views/shared/late/latePart'

const LateGallery = latePart(
  async () => (await import('../../views/gallery/GalleryScreen')).GalleryScreen,
  false,
  ComingGallery,
  colors.white,
)

/** When the gallery comes, what has opened it is covered and has lost the focus: it is kept before. */
export function GalleryScreen(props: ComponentProps<typeof LateGallery>) {
  const [giveFocusBack] = useState(keepKeyFocus)
  useLayoutEffect(
    () => () => {
      // Once nothing of the gallery has it any more, and before an article takes it for its text.
      setTimeout(giveFocusBack)
    },
    [giveFocusBack],
  )
  // A restart would end a film.
  return <LateGallery {...props} enablePostponeAction />
}
