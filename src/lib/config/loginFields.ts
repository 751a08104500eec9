/** What the fields of a login are, by the names that they have on the paper's server and in the store. */
import { pick } from 'es-toolkit'
import type { LoginFields, LoginKey } from './LoginStatus'

type Trait =
  /** With each login, to the server. */
  | 'sent'
  /** Never stored in the clear. */
  | 'secret'
  /** Lists and records, which grow with time and travel in no address. */
  | 'unlimited'

const FIELDS = {
  VMUID: ['sent'],
  TOKEN: ['sent', 'secret'],
  universalLinkToken: ['secret'],
  oneTimeToken: ['secret'],
  hasAccess: ['unlimited'],
  challenge: ['sent'],
  username: ['sent'],
  password: ['sent', 'secret'],
  extid: [],
  extraUserInfo: ['unlimited'],
  last_login_time: [],
  adFree: [],
  allowedIPUser: [],
} as const satisfies Record<LoginKey, readonly Trait[]>

type SentKey = {
  [Key in LoginKey]: 'sent' extends (typeof FIELDS)[Key][number] ? Key : never
}[LoginKey]

export type SentFields = Pick<LoginFields, SentKey>

const traits = new Map<string, readonly Trait[]>(Object.entries(FIELDS))

export const isLoginField = (trait: Trait, key: string): boolean => traits.get(key)?.includes(trait) ?? false

export const SENT_KEYS = [...traits.keys()].filter(key => isLoginField('sent', key)) as SentKey[]

/** Leaves out what else there is. */
export const sentFields = (record: SentFields): SentFields => pick(record, SENT_KEYS)
