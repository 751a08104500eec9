/**
 * Hands keys and spoken sentences to the components that act on them: those with a higher priority are asked first, and
 * of each the first entry that matches runs.
 */
import { dialogs } from '../../host/modal/dialogs'
import { LiveConfig } from '../core/LiveConfig'
import { JSUtils } from '../utils/JSUtils'
import { ANY_KEY } from './keyGroups'

/** Without arguments. One that answers `false` had nothing to do: the view with the focus gets the key as well. */
type Action = () => unknown

export type ShortcutEntry = {
  /** Names of keys or combinations of them, or spoken words. */
  keys: readonly string[]
  callback?: Action
  /** In place of `callback`: when it answers a promise, a key still held by its end acts again. Not for words. */
  callbackRepeat?: Action
  /** Nobody else is asked. */
  stopPropagation?: boolean
}

export type ShortcutListener = {
  props: { shortcutEnabled?: boolean; shortcutPriority?: number }
  /** The dialog that it lies in. */
  context?: unknown
  /** What the component does at the moment. */
  handleShortcut(combo: string, comboNoRL: string): readonly ShortcutEntry[]
}

/** The keys held together, with and without the sides of the keyboard that they lie on. */
export type HeldKeys = { combo: string; comboNoRL: string }

/** Milliseconds between two actions of a key that is held. */
export const SHORTCUT_TIMEOUT_REPEAT = 300

const listeners = new Map<string, ShortcutListener>()
let enabled = true

export const ShortcutManager = {
  register(listener: ShortcutListener): string {
    const id = JSUtils.generateId()
    listeners.set(id, listener)
    return id
  },
  unregister: (id: string | undefined): void => void listeners.delete(id ?? ''),

  /** For diagnostics. */
  getName: (listener?: ShortcutListener): string => listener?.constructor?.name ?? '',

  enable(): void {
    enabled = true
  },
  disable(): void {
    enabled = false
  },

  /** In the order in which they are asked: of equal ones, the first that was registered. An open dialog keeps the others out. */
  getListeners: (): ShortcutListener[] =>
    [...listeners.values()]
      .filter(listener => listener.props.shortcutEnabled && isInFront(listener))
      .sort((a, b) => priorityOf(b) - priorityOf(a) || 0),

  /** Whether the key was used up. */
  onKeyDown({ combo, comboNoRL }: HeldKeys): boolean {
    let isUsed = false
    for (const listener of enabled ? ShortcutManager.getListeners() : []) {
      const entry = listener
        .handleShortcut(combo, comboNoRL)
        .find(
          ({ keys, callback, callbackRepeat }) =>
            (callback || callbackRepeat) && [combo, comboNoRL, ANY_KEY].some(name => keys.includes(name)),
        )
      if (!entry) continue
      const result = entry.callback ? entry.callback() : repeatWhileHeld(entry)
      if (result !== false) isUsed = true
      if (entry.stopPropagation) break
    }
    return isUsed
  },

  /** Takes what somebody may have said, best guess first, and gives the words that were understood. */
  onVoiceRecognized({ value: sentences = [] }: { value?: readonly string[] }): readonly string[] {
    let understood = sentences
    for (const listener of enabled ? ShortcutManager.getListeners() : []) {
      const entry = findSpoken(listener, sentences)
      if (!entry) continue
      understood = entry.keys
      entry.callback?.()
      if (entry.stopPropagation) break
    }
    return understood
  },

  getCallbackRepeatPromise: (duration = SHORTCUT_TIMEOUT_REPEAT): Promise<void> =>
    new Promise(resolve => setTimeout(resolve, duration)),
}

function isInFront(listener: ShortcutListener): boolean {
  const dialog = dialogs.top()
  return dialog === undefined || dialog === listener || dialog === listener.context
}

function priorityOf({ props }: ShortcutListener): number {
  return props.shortcutPriority ?? Number.NEGATIVE_INFINITY
}

function repeatWhileHeld({ callbackRepeat }: ShortcutEntry): unknown {
  const lastKey = () => LiveConfig.getSortedKeys().at(-1)
  const key = lastKey()
  const result = callbackRepeat?.()
  if (result instanceof Promise) {
    result.then(
      () => {
        // One that was pressed since has acted by itself.
        if (!key || lastKey() !== key) return
        ShortcutManager.onKeyDown({
          combo: LiveConfig.getKeysCombo(),
          comboNoRL: LiveConfig.getKeysComboNoRL(),
        })
      },
      // The action can't go on.
      () => {},
    )
  }
  return result
}

function findSpoken(listener: ShortcutListener, sentences: readonly string[]): ShortcutEntry | undefined {
  for (const sentence of sentences) {
    const words = sentence.toLowerCase()
    const isSaid = (key: string) => withoutMarks(key) === withoutMarks(words)
    const entry =
      words &&
      listener.handleShortcut(words, words).find(({ keys, callback }) => callback && keys.some(isSaid))
    if (entry) return entry
  }
  return undefined
}

/** Recognisers write the marks over and under letters that people, and our texts, leave out. */
const withoutMarks = (words: string) => words.normalize('NFD').replace(/\p{M}/gu, '')
