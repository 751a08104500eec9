/**
 * A frame that is moved in the page loads anew, and an advertisement in it counts once more, wherever it is by then. And lists move
 * their items past one another when one of them gets another place. So they are moved as they are, where browsers can do
 * that; elsewhere their frames go before, and the owner brings them back when it is time.
 */
import type { HostInstance } from 'react-native'

/** The owners of frames, by the views in which those lie. */
const owners = new Map<Element, () => void>()

/** Until the returned function is called. */
export function onFramesLost(view: HostInstance, tell: () => void): () => void {
  const element = view as unknown as Element
  owners.set(element, tell)
  return () => owners.delete(element)
}

const { insertBefore, appendChild } = Node.prototype

Node.prototype.insertBefore = function <T extends Node>(this: Node, node: T, next: Node | null): T {
  return moveAsItIs(this, node, next) ? node : (insertBefore.call(this, node, next) as T)
}
Node.prototype.appendChild = function <T extends Node>(this: Node, node: T): T {
  return moveAsItIs(this, node, null) ? node : (appendChild.call(this, node) as T)
}

/** Only among its neighbours: whatever goes elsewhere begins anew there. */
function moveAsItIs(parent: Node, node: Node, next: Node | null): boolean {
  const isMoved = node instanceof Element && node.parentNode === parent && node.isConnected
  if (!isMoved || !(parent instanceof Element)) return false
  if ('moveBefore' in parent) {
    parent.moveBefore(node, next)
    return true
  }
  for (const [view, tell] of owners) if (node.contains(view)) takeFramesFrom(view, tell)
  return false
}

function takeFramesFrom(view: Element, tell: () => void) {
  const frames = view.querySelectorAll('iframe')
  for (const frame of frames) frame.remove()
  if (frames.length > 0) tell()
}
