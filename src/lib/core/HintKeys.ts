/** What a hint says, and the hints that the app itself has. */
import { strings } from '../../locale/strings'
import type { AppEventName, AppEvents } from './AppEvents'

export type ProgressEventName = {
  [Name in AppEventName]: AppEvents[Name] extends { progress: number } ? Name : never
}[AppEventName]

export type HintConfig = {
  /** Under this the hint is remembered as shown. */
  key: string
  /** Without a text there is no hint. */
  hint?: string
  /** The label of the one thing that the hint offers to do. */
  hintAction?: string
  /** Also after it was closed once. */
  showAlways?: boolean
  /** Milliseconds after which it closes by itself, counting down. */
  autoHideTime?: number
  /** For hints with a progress: where it comes from. */
  event?: ProgressEventName
}

type Params = Parameters<typeof strings>[1]

export const HintKeys = {
  rssDbDownloadProgress: (): HintConfig => ({
    key: 'rss_db_download_progress',
    hint: strings('msg_download_rss'),
    showAlways: true,
    event: 'ON_RSS_DB_DOWNLOAD',
  }),
  myHomeScreenConfig: (params: Params = {}): HintConfig => ({
    key: 'my_home_screen_config',
    hint: strings('hint_my_home_screen_config', params),
    hintAction: strings('action_go_to_settings', params),
  }),
  voiceRecognitionNoServices: (): HintConfig => ({
    key: 'voice_recognition_no_services',
    hint: strings('err_voice_recognition_no_services'),
    hintAction: strings('action_go_to_settings'),
    showAlways: true,
  }),
  voiceRecognitionSomethingWrong: (): HintConfig => ({
    key: 'voice_recognition_something_wrong',
    hint: strings('err_voice_recognition_generic'),
    showAlways: true,
  }),
  voiceRecognitionError: (params?: Params): HintConfig => ({
    key: 'voice_recognition_error',
    hint: strings('err_voice_recognition', params),
    showAlways: true,
  }),
}
