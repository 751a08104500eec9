/**
 * The colours of the system's two bars: what the paper's classes say, else black beside the printed edition, and the
 * colours of the news feed's index beside the news.
 */
import { LiveConfig } from '../../../lib/core/LiveConfig'
import { getRssIndex } from '../../../lib/core/Services'
import { ColorUtils } from '../../../lib/utils/ColorUtils'
import { colors } from '../../../lib/utils/colors'
import { PlatformUtils } from '../../../lib/utils/PlatformUtils'
import { Css } from '../css/Css'

export type BarColors = {
  topBackgroundColor: string
  leftBackgroundColor: string
  rightBackgroundColor: string
  bottomBackgroundColor: string
}

type Classes = readonly string[]

/** The classes given by callers go over the app's own. */
export class StyleUtils {
  static getFolivoxStatusBarColor(classes: Classes = []): string {
    return colorOf(['system-status-bar', 'system-folivox-status-bar', ...classes]) ?? colors.black
  }

  static getFolivoxNavigationBarColor(classes: Classes = []): string {
    return colorOf(['system-navigation-bar', 'system-folivox-navigation-bar', ...classes]) ?? colors.black
  }

  static getFolivoxBarColors(statusBarClasses?: Classes, navigationBarClasses?: Classes): BarColors {
    return barColors(
      StyleUtils.getFolivoxStatusBarColor(statusBarClasses),
      StyleUtils.getFolivoxNavigationBarColor(navigationBarClasses),
    )
  }

  /** Light colours of an index were not chosen with a dark theme in mind. */
  static fixColorForDarkTheme(color: string): string {
    const dazzles = Css.isDarkTheme() && ColorUtils.isClearColor(color)
    return dazzles ? Css.getAlternateDefaultBackgroundColor() : color
  }

  static getRssStatusBarColor(classes: Classes = []): string {
    return (
      colorOf(['system-status-bar', 'system-rss-status-bar', ...classes]) ??
      StyleUtils.fixColorForDarkTheme(getRssIndex().actionBarBackgroundColor || colors.white)
    )
  }

  static getRssNavigationBarColor(classes: Classes = []): string {
    return (
      colorOf(['system-navigation-bar', 'system-rss-navigation-bar', ...classes]) ??
      StyleUtils.fixColorForDarkTheme(getRssIndex().supportColor || colors.black)
    )
  }

  // Of the side that is open

  static getStatusBarColor(classes?: Classes): string {
    return LiveConfig.isRssSide()
      ? StyleUtils.getRssStatusBarColor(classes)
      : StyleUtils.getFolivoxStatusBarColor(classes)
  }

  static getNavigationBarColor(classes?: Classes): string {
    return LiveConfig.isRssSide()
      ? StyleUtils.getRssNavigationBarColor(classes)
      : StyleUtils.getFolivoxNavigationBarColor(classes)
  }

  static colorStatusBar(): void {
    PlatformUtils.colorBars(StyleUtils.getStatusBarColor(), StyleUtils.getNavigationBarColor())
  }
}

function colorOf(classes: Classes): string | undefined {
  const { backgroundColor } = Css.getStyleByCssClasses([...classes])
  return typeof backgroundColor === 'string' && backgroundColor !== '' ? backgroundColor : undefined
}

/** The navigation bar's colour also lies at the sides. */
function barColors(statusBar: string, navigationBar: string): BarColors {
  return {
    topBackgroundColor: statusBar,
    leftBackgroundColor: navigationBar,
    rightBackgroundColor: navigationBar,
    bottomBackgroundColor: navigationBar,
  }
}
