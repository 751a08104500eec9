/** A window over the whole app. It slides up from the bottom edge, or fades in, while everything behind it is dimmed. */
import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal, flushSync } from 'react-dom'
import type { StyleProp, ViewStyle } from 'react-native'
import { transition } from '../animation/transition.ts'
import { back } from '../back/Back.ts'
import type { Dialog } from './dialogs.ts'
import { FocusScope } from './FocusScope.tsx'

export type ModalWindowProps = {
  /** The content is made anew at each opening, and dropped once the window is gone. */
  isOpen: boolean
  /** What screen readers read out. A new one makes a new dialog of the content. */
  'aria-label'?: string
  role?: 'dialog' | 'alertdialog'
  /** How it comes and goes. */
  way?: keyof typeof WAYS
  /** Of the way in and of the way out, in milliseconds. */
  duration?: number
  backdropColor?: string
  onBackdropPress?(): void
  /** Also Escape. The press goes nowhere else. */
  onBackButtonPress?(): void
  /** Also gets the keys that are pressed while the window is open. */
  owner?: Dialog
  /** For a window that Back doesn't close. */
  onEscape?(): void
  /** The window is gone. */
  onHide?(): void
  /** Of the area in which the content lies. */
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

const WAYS = {
  slide: { shown: { translate: '0 0' }, hidden: { translate: '0 100%' } },
  fade: { shown: { opacity: 1 }, hidden: { opacity: 0 } },
}

const FILLING = { position: 'absolute', inset: 0 } as const

const lessMotion = matchMedia('(prefers-reduced-motion: reduce)')

let openWindows = 0

/** What is drawn in the app's own root would lie beneath it. */
export const isWindowOpen = (): boolean => openWindows > 0

export function ModalWindow({ isOpen, onHide, ...props }: ModalWindowProps) {
  const [isPresent, setPresent] = useState(isOpen)
  if (isOpen && !isPresent) setPresent(true)
  if (!isPresent) return null

  const onGone = () => {
    flushSync(() => setPresent(false))
    onHide?.()
  }
  return createPortal(<OpenWindow {...props} isOpen={isOpen} onGone={onGone} />, document.body)
}

type OpenWindowProps = Omit<ModalWindowProps, 'onHide'> & { onGone(): void }

function OpenWindow({
  isOpen,
  role = 'dialog',
  way = 'slide',
  duration = 300,
  backdropColor = 'rgba(0, 0, 0, 0.5)',
  style,
  children,
  ...props
}: OpenWindowProps) {
  const backdrop = useRef<HTMLDivElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const onGone = useEffectEvent(() => props.onGone())
  const onBack = useEffectEvent(() => props.onBackButtonPress?.())

  useLayoutEffect(() => {
    const time = lessMotion.matches ? 0 : duration
    transition(backdrop.current, { opacity: isOpen ? 1 : 0 }, time)
    const { shown, hidden } = WAYS[way]
    if (isOpen) transition(panel.current, shown, time, 'ease-out')
    else transition(panel.current, hidden, time, 'ease-in', () => onGone())
  }, [isOpen, way, duration])

  useLayoutEffect(() => {
    if (!isOpen) return
    openWindows += 1
    return () => {
      openWindows -= 1
    }
  }, [isOpen])

  useEffect(() => {
    if (isOpen) return back.openOverlay(() => onBack())
  }, [isOpen])

  return (
    // Else React would hand clicks on to the view that the window was opened from.
    // biome-ignore lint/a11y: this is no control
    <div data-dialog="" style={{ position: 'fixed', inset: 0 }} onClick={event => event.stopPropagation()}>
      {/* biome-ignore lint/a11y: keyboards have Escape */}
      <div
        ref={backdrop}
        style={{ ...FILLING, opacity: 0, background: backdropColor }}
        onClick={() => isOpen && props.onBackdropPress?.()}
      />
      <div ref={panel} style={{ ...FILLING, ...WAYS[way].hidden, display: 'flex', pointerEvents: 'none' }}>
        <FocusScope
          isActive={isOpen}
          owner={props.owner}
          onEscape={props.onEscape}
          key={props['aria-label']}
          role={role}
          aria-label={props['aria-label']}
          pointerEvents={isOpen ? 'box-none' : 'none'}
          style={[{ flex: 1 }, style]}
        >
          {children}
        </FocusScope>
      </div>
    </div>
  )
}
