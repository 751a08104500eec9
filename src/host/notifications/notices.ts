/** A notice in the system's own list, as the app and its service worker show it. */

export type Notice = { id?: string; title: string; body: string; data?: unknown; silent?: boolean }

/** Of the paper; publishers put their own in its place. */
export const ICON = '/icon.png'

/** A later notice with the same id takes the place of the earlier one. */
export function noticeOptions(notice: Notice): NotificationOptions {
  const { id, body, silent } = notice
  return { body, silent, icon: ICON, tag: id, data: notice }
}

// Between the app and the worker

/** To a window that is open: the reader has pressed a notice. */
export const NOTICE_OPENED = 'notice opened'
/** From the app, as soon as it can listen: which one? The answer comes once. */
export const TAKE_OPENED_NOTICE = 'take opened notice'

/** Where the app keeps the one that it has taken, for a page that makes way for a new build. */
export const TAKEN_NOTICE = 'taken notice'
