import { View } from 'react-native'

/** For a screen that shows no name: who can't see it finds it by its heading. */
export function ScreenHeading({ name }: { name: string }) {
  return (
    <View
      role="heading"
      aria-level={1}
      aria-label={name}
      style={{ position: 'absolute', width: 1, height: 1 }}
    />
  )
}
