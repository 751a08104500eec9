/** The least that can be drawn with the app's component library. */
import { AppRegistry, Text, View } from 'react-native'

function Root() {
  return (
    <View>
      <Text>Nothing</Text>
    </View>
  )
}

AppRegistry.registerComponent('Empty', () => Root)
AppRegistry.runApplication('Empty', { initialProps: {}, rootTag: document.getElementById('root') as never })
