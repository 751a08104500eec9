/** Parts of the app that come in files of their own, once somebody asks for them: a start doesn't wait for them. */
import { type ComponentType, type ReactNode, useEffect, useState } from 'react'
import { strings } from '../../../lib/core/Services'
import { Logger } from '../../../lib/utils/Logger'
import { Css } from '../css/Css'
import { EmptyComponent } from '../input/EmptyComponent'
import { ProgressCircle } from '../progress/ProgressCircle'

type Part<Props> = {
  load: () => Promise<ComponentType<Props>>
  /** Nobody waits for it: there is nothing to see until it comes. */
  isQuiet: boolean
  /** Around the wait, with the props of the part: it can have the way out, or the room that the part will take. */
  Frame?: ComponentType<Props & { children: ReactNode }>
  /** Of what the reader is told within it. */
  color?: string
  component?: ComponentType<Props>
}

/** Can be used like the component that `load` brings. Before the app is kept on the device, a bad line can cut it off. */
export function latePart<Props extends object>(
  load: Part<Props>['load'],
  isQuiet = false,
  Frame?: Part<Props>['Frame'],
  color?: string,
): ComponentType<Props> {
  const part: Part<Props> = { load, isQuiet, Frame, color }
  return props => <LatePart part={part as Part<object>} props={props} />
}

function LatePart({ part, props }: { part: Part<object>; props: object }) {
  const [hasFailed, setHasFailed] = useState(false)
  const [, setHasCome] = useState(part.component !== undefined)
  useEffect(() => {
    // Perhaps for another place, just after this one was drawn.
    if (part.component) setHasCome(true)
    if (part.component || hasFailed) return
    part.load().then(
      component => {
        part.component = component
        setHasCome(true)
      },
      error => {
        Logger.warn('A part of the app did not come:', error)
        setHasFailed(true)
      },
    )
  }, [part, hasFailed])

  if (part.component) return <part.component {...props} />
  if (part.isQuiet) return part.Frame ? <part.Frame {...props}>{null}</part.Frame> : null
  const wait = hasFailed ? (
    <EmptyComponent
      message={`${strings('err_internet_connection')}\n\n${strings('retry')}`}
      color={part.color ?? Css.getDefaultForegroundColor()}
      onPress={() => setHasFailed(false)}
    />
  ) : (
    <ProgressCircle spinnerColor={part.color} />
  )
  return part.Frame ? <part.Frame {...props}>{wait}</part.Frame> : wait
}
