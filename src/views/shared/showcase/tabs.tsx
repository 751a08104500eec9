/*
 * Shows the tab navigator with the colours of the current theme, inside a navigation container of
 * its own, which a navigator needs around it. The colours are worked out at each drawing and
 * handed over as props and style functions.
 */
import { NavigationContainer } from '@react-navigation/native'
import { Button, View } from 'react-native'
import { colors } from '../../../lib/utils/colors'
import { Css } from '../css/Css'
import { TabNavigator } from '../tabs/TabNavigator'

/**
 * The label is also the route, so the labels must differ from one another. Weather alone gets an
 * icon, which shows tabs with and without one in the same row.
 */
const TABS = ['News', 'Sports', 'Culture', 'Weather', 'Opinion', 'Business'].map(label => ({
  route: label,
  label,
  icon: label === 'Weather' ? '/icon.svg' : undefined,
}))

/** The bar is white unless its screen gives it the theme's colours. */
export function TabsShowcase() {
  const backgroundColor = Css.getDefaultBackgroundColor()
  const supportColor = Css.isDarkTheme() ? colors.md_light_blue_300 : colors.md_blue_800
  const color = Css.getDefaultForegroundColor()
  return (
    <View style={{ height: 200 }}>
      <NavigationContainer>
        <TabNavigator
          tabs={TABS}
          primaryColor={backgroundColor}
          supportColor={supportColor}
          screenOptions={{ sceneStyle: { backgroundColor } }}
          tabStyles={{
            tabBarItemStyle: () => ({ backgroundColor }),
            // The focused tab takes the same colour as the line under it, the others the normal
            // text colour.
            tabBarLabelStyle: (_, focused) => ({ color: focused ? supportColor : color }),
          }}
          tabScreen={({ label }) => (
            <View style={{ padding: 40 }}>
              <Button color={colors.md_blue_800} title={`More ${label}`} onPress={() => {}} />
            </View>
          )}
        />
      </NavigationContainer>
    </View>
  )
}
