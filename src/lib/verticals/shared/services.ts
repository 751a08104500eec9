/** Where the listings come from. Outside services are settings of the build, read at each use. */
import { API } from '../../core/API'
import { getRSSActivePSetup, getRssIndex } from '../../core/Services'
import { ColorUtils } from '../../utils/ColorUtils'
import { colors } from '../../utils/colors'
import { StringUtils } from '../../utils/StringUtils'
import type { JobItem } from '../jobs/jobRecords'

const eventsService = (): string => import.meta.env.VITE_EVENTS_SERVICE ?? ''

export const getEventColor = (): string => paperColor() ?? colors.md_blue_800
export const getJobColor = (): string => paperColor() ?? colors.md_purple_800

/** The paper's own, if white texts can be read on it. */
function paperColor(): string | undefined {
  const { supportColor } = getRssIndex()
  if (!supportColor || ColorUtils.isClearColor(supportColor)) return undefined
  return ColorUtils.applyDarknessToHex(supportColor, 0, 255)
}

/** Not in every build. */
export const hasEventsService = (): boolean => eventsService() !== ''

export const getEventApi = (): string => `${eventsService()}/v1/events`
export const getFeaturedEventApi = (): string => `${eventsService()}/v1/Promotions/Flat`
export const getEventCategories = (): string => `${eventsService()}/v1/categories`
export const getEventById = (id: string | number): string =>
  `${eventsService()}/v1/event/${encodeURIComponent(id)}`

/** Pages and pictures of the service. */
export const getCitySparkUrl = (): string => import.meta.env.VITE_EVENTS_PAGE ?? ''
export const getNewEventUrl = (): string => import.meta.env.VITE_NEW_EVENT_PAGE ?? ''
export const getCitySparkLogo = (): string => import.meta.env.VITE_EVENTS_LOGO ?? ''
export const getEventBackground = (): string => import.meta.env.VITE_EVENTS_BACKGROUND ?? ''
export const getJobBackground = (): string => import.meta.env.VITE_JOBS_BACKGROUND ?? ''

/** Not in every build. */
export const getJobUrlPageById = (id: string | number): string => {
  const board = import.meta.env.VITE_JOB_BOARD
  return board ? `${board}/Job-US-${encodeURIComponent(id)}.aspx` : ''
}

/** Many jobs have one of their own, and some none at all. */
export const getJobPage = ({ id, url }: Pick<JobItem, 'id' | 'url'>): string => url || getJobUrlPageById(id)

/** Jobs and towns are those of the paper whose news the reader has open, from its own server. */
export function paperInUse() {
  const { machine, pSetup } = getRSSActivePSetup()
  return { machine, pSetup }
}

export function getJobLogo(): string {
  const { machine, pSetup } = paperInUse()
  return StringUtils.appendParams(API.baseUrl(machine), { pSetup, action: 'jobs', view: 'logo' })
}

/** What readers log in with, as the menu's entry has it. */
export type EventsAccount = { user: string; pass: string; portal: string }

export const loginOf = ({ user, pass }: EventsAccount) => ({ auth: { username: user, password: pass } })
