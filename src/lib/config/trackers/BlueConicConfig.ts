/** What the BlueConic tracker tells of a reader, once at the start and then with every screen. */
import { keys } from '../settings/keys'
import { type SettingsTable, text } from '../settings/rules'
import { subConfig } from '../subConfig'

const group = keys.blueconic

export class BlueConicConfig extends subConfig(group, {
  userProfileProperties: text(group.user_profile_properties),
  viewProfileProperties: text(group.view_profile_properties),
} satisfies SettingsTable) {}
