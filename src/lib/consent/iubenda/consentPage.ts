/** Has the consent page shown over the app, in a place that the screens' root keeps for it. */

/** A first question, or one to a reader who wants to change his answer. */
export type ConsentPageMode = 'ask' | 'edit'

type Show = (mode?: ConsentPageMode, isWanted?: boolean) => void

let show: Show | undefined

/** The place that has come last counts. */
export function setConsentPlace(place: Show): void {
  show = place
}

/** Without a mode the page goes. One that the reader wants is seen while it loads. */
export function setShowConsentUI(mode?: ConsentPageMode, isWanted = false): void {
  show?.(mode, isWanted)
}
