/** The newest issue on the server, and how issues are listed and downloaded. */
import { ENCRYPT_FILENAME_TYPE, LATEST_AVAILABLE_EDITION_FORMAT } from '../paperSetupConstants'
import { keys } from './keys'
import {
  decimal,
  flag,
  flagOn,
  integer,
  integerFlag,
  integerOr,
  MINUTE,
  type SettingsTable,
  text,
} from './rules'

export const issueSettings = {
  /** The newest issue, its edition, and the setup that it belongs to. */
  lastIssue: text(keys.last_issue),
  lastEdition: text(keys.last_edition),
  lastPSetup: text(keys.last_pSetup),
  demoIssue: text(keys.demo_issue),
  /** Milliseconds without the reader after which the app looks for the newest issue again. */
  timeLimitCheckEdition: integerOr(keys.time_limit_check_edition, 10, MINUTE),
  latestEditionAvailableMessageFormat: text(
    keys.latest_edition_available_message_format,
    LATEST_AVAILABLE_EDITION_FORMAT.ISSUE_AND_EDITION,
  ),
  loadEditionsUrl: text(keys.load_editions_url),
  defaultMaxIssues: integerOr(keys.default_max_issues, 30),

  /** A `DownloadType`; readers' own choices from before the time don't count. */
  defaultConnectivity: text(keys.default_connectivity),
  defaultConnectivityTimestamp: text(keys.default_connectivity_timestamp),
  /** Several pages come in one archive. */
  downloadMultiZips: flag(keys.download_multi_zips),
  maxZipsToDownloadEachRequest: integerOr(keys.max_zips_to_download_per_request, 10),
  /** Below this speed and its multiples the download gets more patient. */
  lowSpeedLimit: integerOr(keys.low_speed_limit, 250),
  disableLowSpeedLimit: integerFlag(keys.disable_low_speed_limit),
  /** When more pages have changed, in percent, the whole edition is downloaded again. */
  updateDBPercentage: integerOr(keys.update_db_percentage, 50),
  /** The first pages' pictures come with the issue's database. */
  enableAppendFirstPages: integerFlag(keys.append_first_pages, 1),
  /** The server of pictures in high resolution. */
  machineForHR: texts => texts(keys.machine_for_hr) || texts(keys.machine),
  cdnEnabled: flagOn(keys.cdn_enabled),
  cdnServer: text(keys.cdn_server),
  cdnVersion: integer(keys.cdn_version, 0),
  encryptFilenames: integer(keys.use_cc, ENCRYPT_FILENAME_TYPE.NONE),
  /** Full pictures even where data is to be saved. */
  forcePdfInRoamingMode: flag(keys.force_pdf_in_roaming_mode),
  /** A page's PDF on the page's thumbnail. */
  downloadSinglePdf: flag(keys.download_single_pdf),
  subPath: text(keys.sub_path),

  // The picture made from the PDF of a page's text
  pngQualityFactor: decimal(keys.png_quality_factor, 1.8),
  generatePNGBasedOnScreenDimensions: flagOn(keys.generate_png_based_on_screen_dimensions),
  considerPixelRatioInPNGGeneration: flagOn(keys.consider_pixel_ratio_in_png_generation),
  /** In pixels. */
  pngWidthLimit: integer(keys.png_width_limit, 1080),
} satisfies SettingsTable
