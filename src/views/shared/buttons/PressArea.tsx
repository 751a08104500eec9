/**
 * An area that can be pressed anywhere, with buttons of its own in it. For keys and screen readers no button lies in another:
 * there the area's title is its button.
 */
import { type ComponentProps, createContext, useContext } from 'react'
import { Pressable, View } from 'react-native'

type PressAreaProps = Omit<ComponentProps<typeof Pressable>, 'onPress' | 'role'> & {
  /** Without it nothing can be pressed. */
  onPress?: () => void
}

const AreaPress = createContext<(() => void) | undefined>(undefined)

export function PressArea({ onPress, ...props }: PressAreaProps) {
  return (
    <AreaPress value={onPress}>
      {onPress ? <Pressable {...props} tabIndex={-1} onPress={onPress} /> : <View {...(props as object)} />}
    </AreaPress>
  )
}

/** Goes around the text that says where the press leads. Outside such an area it is just a view. */
export function PressTitle(props: ComponentProps<typeof View>) {
  const onPress = useContext(AreaPress)
  return onPress ? <Pressable role="button" {...props} onPress={onPress} /> : <View {...props} />
}
