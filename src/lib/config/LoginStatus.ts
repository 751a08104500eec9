/**
 * What the app knows of the reader's login to one paper. It lasts from start to start, and papers that share their
 * database of readers share it: there is one record for each such database, however often a setup is read.
 */
import { API } from '../core/API'
import { app } from '../core/AppValues'
import { secrets } from '../user/secrets'
import { isRecord, isYes, parseJson, parseRecord } from '../utils/json'
import { isSaneCredential } from '../utils/outsideTexts'
import { isTrustedServer, originOf } from '../utils/trustedServer'
import { LoginHelper } from './LoginHelper'
import { isLoginField } from './loginFields'
import { getPublicationsManager } from './PublicationsManager'

/** Whether the reader may read an issue, by edition and issue. */
type AccessFlags = Record<string, Record<string, '1' | '0'>>

export type LoginKey = (typeof LoginHelper.SP.keys)[keyof typeof LoginHelper.SP.keys]
export type LoginFields = Pick<LoginStatus, LoginKey>
export type LoginValue = NonNullable<LoginFields[LoginKey]>

const records = new Map<string, { status: LoginStatus; isRead: Promise<true> }>()

export class LoginStatus {
  /** The paper's database of readers. */
  udb?: string
  /** The servers that the login is for, when they aren't trusted. It is theirs alone, whatever `udb` they claim. */
  strangers?: string
  /** The reader's number on the paper's server; "-1" after a refused login. */
  VMUID?: string | number
  TOKEN?: string
  /** Of the last login by a link. */
  universalLinkToken?: string
  oneTimeToken?: string
  hasAccess?: AccessFlags
  /** Goes with the password. */
  challenge?: string
  username?: string
  password?: string
  /** The number of the subscription, from outside the paper's server. */
  extid?: string
  /** JSON of names and values, for the trackers. */
  extraUserInfo?: string
  /** Milliseconds since 1970. */
  last_login_time?: string
  /** "1" for readers who see no advertisements. */
  adFree?: string
  /** Logged in only because of the device's network address. */
  allowedIPUser?: boolean

  /**
   * The record of the paper that has this database of readers, by its own account. `servers` are the one that said so and
   * the one that gets the paper's requests.
   */
  static async ofPaper(udb: string, ...servers: string[]): Promise<LoginStatus> {
    await getPublicationsManager().whenLoaded()
    const addresses = servers.map(API.getServer)
    const strangers = addresses.every(isTrustedServer) ? '' : [...new Set(addresses.map(nameOf))].join(' ')
    const name = JSON.stringify([strangers, udb])
    let record = records.get(name)
    if (!record) {
      const status = new LoginStatus()
      record = { status, isRead: status.init(udb, strangers) }
      records.set(name, record)
    }
    await record.isRead
    return record.status
  }

  /** Ends the logins to all papers. */
  static async clearAll(): Promise<void> {
    await Promise.all([...records.values()].map(({ status }) => status.clear()))
    await LoginHelper.clearAll()
  }

  async init(udb: string, strangers?: string): Promise<true> {
    this.udb = udb
    if (strangers) this.strangers = strangers
    const keys = Object.values(LoginHelper.SP.keys)
    const values = await Promise.all(keys.map(async key => [key, await this.getValue(key)]))
    Object.assign(this, Object.fromEntries(values))
    return true
  }

  /** What the field holds, or else what is stored. */
  async getValue(key: string): Promise<LoginValue | undefined> {
    const held = new Map<string, LoginValue | undefined>(Object.entries(this)).get(key)
    return held ?? this.readStored(key)
  }

  /** The field has the value at once; resolves when the store has it. An overlong value changes nothing. */
  async setValue(key: LoginKey, value: LoginValue): Promise<void> {
    if (!isSane(key, value)) return
    Object.assign(this, { [key]: value })
    const storeKey = this.storeKey(key)
    if (isLoginField('secret', key)) return secrets.set(LoginHelper.SP.name, storeKey, String(value))
    return LoginHelper.setItem(storeKey, typeof value === 'boolean' ? Number(value) : value)
  }

  removeValue(key: LoginKey): Promise<void> {
    Object.assign(this, { [key]: undefined })
    const storeKey = this.storeKey(key)
    return isLoginField('secret', key)
      ? secrets.remove(LoginHelper.SP.name, storeKey)
      : LoginHelper.removeItem(storeKey)
  }

  updateValue(key: LoginKey, value?: LoginValue): Promise<void> {
    return value ? this.setValue(key, value) : this.removeValue(key)
  }

  /** The fields are empty at once. */
  async clear(): Promise<void> {
    await Promise.all(Object.values(LoginHelper.SP.keys).map(key => this.removeValue(key)))
  }

  // Without a value, `update...` removes what is there.

  updateVMUID(VMUID?: string | number): Promise<void> {
    return this.updateValue('VMUID', VMUID)
  }

  updateToken(token?: string): Promise<void> {
    return this.updateValue('TOKEN', token)
  }

  updateUniversalLinkToken(token?: string): Promise<void> {
    return this.updateValue('universalLinkToken', token)
  }

  /** Without one, nothing changes. */
  async setOneTimeToken(token?: string): Promise<void> {
    if (token) await this.setValue('oneTimeToken', token)
  }

  resetOneTimeToken(): Promise<void> {
    return this.removeValue('oneTimeToken')
  }

  updateUsername(username?: string): Promise<void> {
    return this.updateValue('username', username)
  }

  updatePassword(password?: string): Promise<void> {
    return this.updateValue('password', password)
  }

  updateChallenge(challenge?: string): Promise<void> {
    return this.updateValue('challenge', challenge)
  }

  updateExtId(extid?: string): Promise<void> {
    return this.updateValue('extid', extid)
  }

  updateExtraUserInfo(info?: object | ''): Promise<void> {
    return this.updateValue('extraUserInfo', info && JSON.stringify(info))
  }

  getExtraUserInfo(): Record<string, unknown> {
    return parseRecord(this.extraUserInfo)
  }

  /** As the server sends it; 0, false and null are values too. */
  updateAdFree(adFree: unknown = ''): Promise<void> {
    return this.updateValue('adFree', String(adFree))
  }

  isAdFree(): boolean {
    return isYes(this.adFree)
  }

  /** The time of a login that succeeded. */
  setLastModified(): void {
    this.setValue('last_login_time', String(Date.now()))
  }

  resetLastModified(): Promise<void> {
    return this.removeValue('last_login_time')
  }

  setIsAllowedIPUser(allowed: boolean): Promise<void> {
    return this.setValue('allowedIPUser', allowed)
  }

  isAllowedIPUser(): boolean {
    return this.allowedIPUser ?? false
  }

  /** Papers can log in the device itself, under its own number. */
  isAnonymousUser(): boolean {
    return Boolean(this.username) && this.username === app.machineId
  }

  isLoggedIn(): boolean {
    return LoginStatus.isValidVMUID(this.VMUID) && !this.isAnonymousUser()
  }

  isLoggedInAsAnonymous(): boolean {
    return LoginStatus.isValidVMUID(this.VMUID) && this.isAnonymousUser()
  }

  /** The number that it begins with counts. */
  static isValidVMUID(VMUID: unknown): boolean {
    return Boolean(VMUID) && Number.parseInt(String(VMUID), 10) > -1
  }

  private async readStored(key: string): Promise<LoginValue | undefined> {
    const storeKey = this.storeKey(key)
    const text = isLoginField('secret', key)
      ? await secrets.get(LoginHelper.SP.name, storeKey)
      : await LoginHelper.getItem(storeKey)
    if (key === LoginHelper.SP.keys.allowed_ip_user) return text === '1'
    if (text === undefined) return undefined
    if (key === LoginHelper.SP.keys.has_access) return text ? readAccess(text) : undefined
    return text
  }

  private storeKey(key: string): string {
    const owner = this.strangers ? `${encodeURIComponent(this.strangers)}_` : ''
    return `${owner}${this.udb ?? ''}_${key}`
  }
}

const nameOf = (address: string) => originOf(address) ?? address

function isSane(key: string, value: LoginValue): boolean {
  return isLoginField('unlimited', key) || isSaneCredential(String(value))
}

function readAccess(text: string): AccessFlags {
  const access = parseJson(text)
  return isAccess(access) ? access : {}
}

function isAccess(value: unknown): value is AccessFlags {
  return isRecord(value) && Object.values(value).every(isRecord)
}
