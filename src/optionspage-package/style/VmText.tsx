import { Text, type TextProps } from 'react-native'

/** All texts of the newsstand. They have no look but the one that they are given. */
export function VmText(props: TextProps) {
  return <Text {...props} />
}
