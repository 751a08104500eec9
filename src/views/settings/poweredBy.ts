/** The last line of the settings: who made the app. */
import { getMainPSetup, strings } from '../../lib/core/Services'
import { VelmoraPlatformUtils } from '../../lib/utils/VelmoraPlatformUtils'

const MAKER_SITE: string = import.meta.env.VITE_MAKER_SITE ?? 'https://www.velmora.example'

export const poweredByText = (): string => getMainPSetup().poweredBy || strings('powered_by')

export async function openPoweredByPage(): Promise<void> {
  await VelmoraPlatformUtils.openURL(getMainPSetup().poweredByURL || MAKER_SITE)
}
