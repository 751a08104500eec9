/**
 * What the app and its packages get for `react-native`: the web's component library, with working versions in place of
 * the parts that it only pretends to do.
 */
export * from 'react-native-web'
export { Image } from './images/Image.tsx'
export { Keyboard } from './keyboard/Keyboard.ts'
export { KeyboardAvoidingView } from './keyboard/KeyboardAvoidingView.tsx'
export { Animated } from './motion/Animated.ts'
export { LayoutAnimation } from './motion/LayoutAnimation.ts'
export { FlatList, SectionList, VirtualizedList } from './scrolling/lists.tsx'
export { RefreshControl } from './scrolling/RefreshControl.tsx'
export { ScrollView } from './scrolling/ScrollView.tsx'
export { AccessibilityInfo } from './system/AccessibilityInfo.ts'
export { Alert } from './system/Alert.ts'
export { AppRegistry } from './system/AppRegistry.tsx'
export { AppState, useAppState } from './system/AppState.ts'
export { BackHandler } from './system/BackHandler.ts'
export { Dimensions, useWindowDimensions } from './system/Dimensions.ts'
export { I18nManager } from './system/I18nManager.ts'
export { Linking } from './system/Linking.ts'
export { StatusBar } from './system/StatusBar.ts'
export { Text } from './texts/Text.tsx'
export { TextInput } from './texts/TextInput.tsx'
