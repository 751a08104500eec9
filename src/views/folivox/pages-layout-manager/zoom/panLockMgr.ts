/** While a page is not wider than the view, a drag can be held to the direction in which it begins. */
import { ZoomDevice } from './ZoomDevice'
import type { Value } from './ZoomGraph'

const Direction = { NotSet: -1, Enable: 0, EnableX: 1, EnableY: 2 } as const
type Direction = (typeof Direction)[keyof typeof Direction]

type LockInputs = {
  panActive: () => boolean
  panEnd: () => boolean
  isFitted: () => boolean
  dragX: Value
  dragY: Value
  velocityX: Value
  velocityY: Value
  /** In degrees: flatter drags move the page only sideways, steeper ones than the second only up and down. */
  degrees: readonly [number, number]
}

export function panLockMgr(inputs: LockInputs): () => void {
  const { panActive, panEnd, isFitted, dragX, dragY, velocityX, velocityY } = inputs
  const [horizontalLimit, verticalLimit] = inputs.degrees.map(degrees => (degrees * Math.PI) / 180) as [
    number,
    number,
  ]
  const { VIEW_PAGER_VELOCITY_1PAGE } = ZoomDevice.constants
  let direction: Direction = Direction.NotSet
  let fastest = 0
  let keptDrag = 0

  return () => {
    if (direction === Direction.NotSet) {
      fastest = 0
      keptDrag = 0
      if (!isFitted() && panActive()) {
        direction = directionOf(dragX.value, dragY.value, horizontalLimit, verticalLimit)
      }
    }
    if (direction === Direction.EnableX) {
      velocityY.value = 0
      dragY.value = 0
    }
    if (direction === Direction.EnableY) {
      if (panActive() && Math.abs(velocityX.value) > Math.abs(fastest)) fastest = velocityX.value
      // Who throws a page to the side means to turn it, however steeply he began.
      if (Math.abs(fastest) > VIEW_PAGER_VELOCITY_1PAGE) keptDrag = dragX.value
      dragX.value = panEnd() ? keptDrag : 0
    }
    if (panEnd()) direction = Direction.NotSet
  }
}

function directionOf(x: number, y: number, horizontalLimit: number, verticalLimit: number): Direction {
  const angle = Math.abs(Math.atan(y / x))
  if (angle > verticalLimit) return Direction.EnableY
  if (angle >= horizontalLimit) return Direction.Enable
  // Without a movement there is no angle.
  return angle < horizontalLimit ? Direction.EnableX : Direction.NotSet
}
