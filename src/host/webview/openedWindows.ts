/**
 * Windows that advertisements and players have opened. They reach the app around the frame that has opened them, and can send it
 * so much that it does nothing else: such a one has to go. Nothing of what they send means anything here.
 */
import { MessageLimit } from './MessageLimit.ts'

/** Within the time of the limit. Some also say there how they are. */
const LIMIT = 500

const limits = new WeakMap<Window, MessageLimit>()

export function closeFloodingWindows(): void {
  window.addEventListener('message', event => {
    // A frame can't be closed, and a window can have any number of them.
    const sender = (event.source as Window | null)?.top
    if (!sender || sender === window.top) return
    event.stopImmediatePropagation()
    const limit = limits.get(sender) ?? new MessageLimit(LIMIT)
    limits.set(sender, limit)
    if (!limit.allowsNext()) sender.close()
  })
}
