import { app } from '../../../lib/core/AppValues'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../../shared/css/Css'

export function getSourceByOrientation(orientation: string | undefined) {
  return { uri: DeviceUtils.isPortrait(orientation) ? '/default_portrait.svg' : '/default_landscape.svg' }
}

/** The whole picture shows, whatever the screen's shape. */
export function getStyleByOrientation(_orientation?: string, _ignoreSafeArea?: boolean) {
  return { resizeMode: 'contain' } as const
}

/** Behind the picture: the publisher's colour, or else the theme's. */
export function getGround(): string {
  return app.splashBgColor || String(Css.getDefaultBackgroundColor())
}
