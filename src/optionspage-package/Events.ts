/** What the newsstand's parts tell its host, and the other way round, over the app's event bus. */
import type { AppEventName } from '../lib/core/AppEvents'

export const Events = {
  JS_INJECTION: 'js_injection',
  ON_CLOSE: 'on_close',
  ON_ERROR: 'on_error',
  IFRAME_JS_INJECTION: 'iframe_js_injection',
  WEBVIEW_ON_MESSAGE: 'webview_on_message',
  WEBVIEW_ON_LOCAL: 'webview_on_local',
  ON_EXTERNAL_LINK_CLICK: 'on_external_link_click',
  ON_ACTION_CLICK: 'on_action_click',
} as const satisfies Record<string, AppEventName>
