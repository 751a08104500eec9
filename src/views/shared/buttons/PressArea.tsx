/**
 * An area that can be pressed anywhere, with buttons of its own in it. For keys and screen readers no button lies in another:
 * there the area's title is its button.
 */
import { type ComponentProps, createContext, useContext, useMemo } from 'react'
import { Pressable, View } from 'react-native'
import { answerTouch } from '../../../host/touch/answerTouch'
import { Heading } from '../screen/Heading'

type PressAreaProps = Omit<ComponentProps<typeof Pressable>, 'onPress' | 'role'> & {
  /** Without it nothing can be pressed. */
  onPress?: () => void
}

const AreaPress = createContext<ComponentProps<typeof Pressable>['onPress']>(undefined)

export function PressArea({ onPress, ...props }: PressAreaProps) {
  const press = useMemo(() => onPress && answerTouch(() => onPress()), [onPress])
  return (
    <AreaPress value={press}>
      {press ? <Pressable {...props} tabIndex={-1} onPress={press} /> : <View {...(props as object)} />}
    </AreaPress>
  )
}

/** Goes around the text that says where the press leads. Outside such an area it is just a view. */
export function PressTitle(props: ComponentProps<typeof View>) {
  const onPress = useContext(AreaPress)
  if (!onPress) return <View {...props} />
  return (
    <Heading level={2}>
      <Pressable role="button" {...props} onPress={onPress} />
    </Heading>
  )
}
