import { back } from '../../../host/back/Back'
import { LoadingOverlay } from './LoadingOverlay'

/**
 * For work under the loading overlay, which keeps all touches from the app: over a silent line that is long, so Back ends the
 * wait, and what was asked for.
 */
export function beginWait(id: string) {
  let isOver = false
  let isGivenUp = false
  const end = () => {
    // The reader may have begun another one since.
    if (isOver) return
    isOver = true
    endBack()
    LoadingOverlay.hide({ id })
  }
  const endBack = back.openOverlay(() => {
    isGivenUp = true
    end()
  })
  const check = () => {
    if (isGivenUp) throw new Error('The reader has gone back')
  }
  return { id, end, check }
}
