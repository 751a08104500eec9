import { getRssIndex } from '../../../lib/core/Services'
import { colors } from '../../../lib/utils/colors'
import { StyleUtils } from '../../shared/screen/StyleUtils'

/** The colour behind an article's text. */
export const articleGround = (): string =>
  StyleUtils.fixColorForDarkTheme(getRssIndex().articleBgColor ?? colors.white)
