/** The settings of an app that has the sample's services for its events and jobs. */
import { SITE } from '../answers.ts'

export const listingsServices = {
  VITE_EVENTS_SERVICE: `${SITE}/events`,
  VITE_EVENTS_PAGE: `${SITE}/events/`,
  VITE_NEW_EVENT_PAGE: `${SITE}/events/new.html`,
  VITE_EVENTS_LOGO: `${SITE}/events/logo.png`,
  VITE_EVENTS_BACKGROUND: `${SITE}/news/pictures/lighthouse.jpg`,
  VITE_JOBS_BACKGROUND: `${SITE}/news/pictures/marketHall.jpg`,
  VITE_JOB_BOARD: `${SITE}/jobs`,
  VITE_MAP_PICTURES: SITE,
  VITE_MAP_TILES: `${SITE}/maps/{z}/{x}/{y}.svg`,
}
