/** Papers whose messages come from the service MAS, by way of Firebase. The device registers with both servers. */
import type { ParsedPushEvent } from '../../../host/push/pushMessages'
import { API } from '../../core/API'
import { app } from '../../core/AppValues'
import { isRecord, recordOf, textOf } from '../../utils/json'
import { messageOf } from '../../utils/messageOf'
import { PlatformUtils } from '../../utils/PlatformUtils'
import type { PushMessage } from '../../utils/packages/contracts'
import { ATTEMPTS } from './BaseCustomModulePush'
import { isNotAvailable, NOT_AVAILABLE } from './BasePush'
import { FirebasePush } from './FirebasePush'

/** The address of its server. */
const masServer = (): string => import.meta.env.VITE_MAS_SERVER ?? ''

export class MasPush extends FirebasePush {
  static override readonly NAME = 'mas'

  masAppId = ''

  constructor() {
    super(MasPush.NAME)
  }

  override async init(appId = ''): Promise<boolean> {
    // Kept before the start goes on, since sendRegistration gives up without it.
    this.masAppId = appId
    return super.init()
  }

  /** What a press opens is an address, unless that is the paper's own server. */
  override parsePushEvent(event: PushMessage): ParsedPushEvent {
    const parsed = super.parsePushEvent(event)
    const { title, body, click_action, ...data } = parsed.data ?? {}
    const address = textOf(click_action)
    // An address elsewhere replaces a `source` in the data, and parsePushData makes
    // openArticleBySource of it unless something earlier, such as a `feedId`, decides. One that
    // begins with app.server is dropped, and a `source` that came along stays.
    if (!address.startsWith(app.server)) data.source = address
    return {
      ...parsed,
      title: parsed.title || textOf(title),
      body: parsed.body || textOf(body),
      data,
    }
  }

  override async sendRegistration(token = this.token): Promise<boolean> {
    if (!this.isWanted) return false
    // The token is Firebase's, so the paper's own server hears 'fcm' and not 'mas'. Its answer
    // isn't looked at: a false there doesn't keep the device from MAS.
    await super.sendRegistration(token, FirebasePush.NAME)
    const { masAppId } = this
    if (!masAppId || !token || isNotAvailable(token)) {
      this.serverMessage = `missing required information, appId: ${masAppId}, token: ${token}`
      return false
    }
    if (!masServer()) {
      this.serverMessage = 'the app was built without the address of its server'
      return false
    }
    // A request that throws ends the attempts at once; the loop repeats only after an answer that
    // holds an error.
    return this.#register(token).catch(error => {
      this.serverMessage = messageOf(error)
      return false
    })
  }

  async #register(token: string): Promise<boolean> {
    const origin = PlatformUtils.isIOS() ? 'iosapp' : 'androidapp'
    // Escaped one by one, so that a '/' in a token can't add a step to the path: 'a/b' becomes
    // 'a%2Fb'.
    const path = [token, origin, this.masAppId].map(encodeURIComponent).join('/')
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      const { data } = await API.post(`${masServer()}/WebPushNotification/instance/${path}/`, {}, {}, true)
      const { error, token_id } = recordOf(data)
      if (!error) {
        this.lastSendRegistrationTime = Date.now()
        this.serverMessage = `id ${textOf(token_id) || NOT_AVAILABLE}`
        return true
      }
      // The next attempt follows without a pause, and the words of the last one remain.
      this.serverMessage = (isRecord(error) && textOf(error.detail)) || NOT_AVAILABLE
    }
    return false
  }
}
