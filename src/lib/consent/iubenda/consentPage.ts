/** Has the consent page shown over the app, in a place that the screens' root keeps for it. */

/** A first question, or one to a reader who wants to change his answer. */
export type ConsentPageMode = 'ask' | 'edit'

let show: ((mode?: ConsentPageMode) => void) | undefined

/** The place that has come last counts. */
export function setConsentPlace(place: (mode?: ConsentPageMode) => void): void {
  show = place
}

/** Without a mode the page goes. */
export function setShowConsentUI(mode?: ConsentPageMode): void {
  show?.(mode)
}
