import { View } from 'react-native'

/** The first in a text that gets the focus: screen readers take the line there for read, and go on with the next one. */
export const TextStart = () => <View style={{ position: 'absolute', width: 1, height: 1 }} />
