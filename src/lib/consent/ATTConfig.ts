/** How the system's question about tracking is asked. */

import { keys } from '../config/settings/keys'
import { subConfig } from '../config/subConfig'

export class ATTConfig extends subConfig(keys.app_tracking_transparency, {}) {}
