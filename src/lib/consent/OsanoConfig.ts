/** The consent service Osano for one paper. */

import { keys } from '../config/settings/keys'
import { subConfig } from '../config/subConfig'

export class OsanoConfig extends subConfig(keys.osano, {}) {}
