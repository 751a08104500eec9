import { DeviceUtils } from '../../../lib/utils/DeviceUtils'

export function getSourceByOrientation(orientation: string | undefined) {
  return { uri: DeviceUtils.isPortrait(orientation) ? '/default_portrait.svg' : '/default_landscape.svg' }
}

/** The whole picture shows, whatever the screen's shape. */
export function getStyleByOrientation(_orientation?: string, _ignoreSafeArea?: boolean) {
  return { resizeMode: 'contain' } as const
}
