/** What a web document's bridge and the app say to each other. Any page can send such messages, so all are checked. */
import { isRecord } from '../isRecord.ts'

/** How the bridge presents itself. The port that comes along is the line between the two. */
export type Greeting = {
  bridge: string
  hasEarlyScripts: boolean
  /** By which a page of the app's own server is known, which has no origin. */
  pageKey?: string
}

export type Order =
  | { type: 'run'; script: string }
  /** Arrives as the document's own `message` event. */
  | { type: 'post'; data: unknown }
  /** What the browser itself may do with fingers, as a style's value. */
  | { type: 'setTouchRule'; touchAction: string }
  | { type: 'stop' }
  /** To the link that has led to another part of the document. */
  | { type: 'comeBack' }

type Check<T> = (value: unknown) => value is T

const isText: Check<string> = value => typeof value === 'string'
const isFlag: Check<boolean> = value => typeof value === 'boolean'
const isNumber: Check<number> = (value): value is number =>
  typeof value === 'number' && Number.isFinite(value)
const isOneOf =
  <T extends string>(...names: T[]): Check<T> =>
  (value): value is T =>
    names.includes(value as T)

/** Which finger or mouse it is, and what it presses. */
const isPointer: Check<PointerDetails> = (value): value is PointerDetails =>
  isRecord(value) &&
  isText(value.pointerType) &&
  isFlag(value.isPrimary) &&
  [value.pointerId, value.button, value.buttons].every(isNumber)

type PointerDetails = Required<
  Pick<PointerEventInit, 'pointerId' | 'pointerType' | 'isPrimary' | 'button' | 'buttons'>
>

const NEWS = {
  /** From the page for texts, before its text speaks. */
  received: {},
  ready: { title: isText },
  /** There is something to see, though not all has come. */
  readable: {},
  loaded: {},
  left: {},
  text: { text: isText },
  leave: { url: isText, cause: isOneOf('click', 'formsubmit', 'other') },
  /** A link has led to another part of the document. */
  jumped: {},
  /** By the reader himself, and not by a script. */
  touched: {},
  key: { name: isOneOf('down', 'up'), code: isText },
  /** The system's key. */
  back: {},
  pointer: {
    name: isOneOf('pointerdown', 'pointermove', 'pointerup', 'pointercancel'),
    x: isNumber,
    y: isNumber,
    /** Milliseconds since 1970. */
    time: isNumber,
    pointer: isPointer,
  },
  focus: {},
  blur: {},
}

type Details<Checks> = { [Name in keyof Checks]: Checks[Name] extends Check<infer T> ? T : never }
export type News = {
  [Type in keyof typeof NEWS]: { type: Type } & Details<(typeof NEWS)[Type]>
}[keyof typeof NEWS]

export function parseNews(data: unknown): News | undefined {
  if (!isRecord(data) || !isText(data.type) || !Object.hasOwn(NEWS, data.type)) return undefined
  const checks = Object.entries<Check<unknown>>(NEWS[data.type as keyof typeof NEWS])
  return checks.every(([name, check]) => check(data[name])) ? (data as News) : undefined
}

export function parseGreeting(data: unknown): Greeting | undefined {
  const isGreeting = isRecord(data) && isText(data.bridge) && isFlag(data.hasEarlyScripts)
  return isGreeting ? (data as Greeting) : undefined
}

/** What the page for texts asks for, and the key that it names. */
export type TextRequest = { wants: 'rights' | 'text'; key: string }

export function parseTextRequest(data: unknown): TextRequest | undefined {
  if (!isRecord(data)) return undefined
  if (isText(data.wantsRights)) return { wants: 'rights', key: data.wantsRights }
  return isText(data.wantsText) ? { wants: 'text', key: data.wantsText } : undefined
}
