import { AppRegistry, Text, View } from 'react-native'

function Root() {
  return (
    <View>
      <Text>Newspaper</Text>
    </View>
  )
}

AppRegistry.registerComponent('VelmoraApplication', () => Root)
AppRegistry.runApplication('VelmoraApplication', {
  initialProps: {},
  rootTag: document.getElementById('root') as never,
})
