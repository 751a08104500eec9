/** The consent service Iubenda for one paper. */

import { keys } from '../config/settings/keys'
import { subConfig } from '../config/subConfig'

export class IubendaConfig extends subConfig(keys.iubenda, {}) {}
