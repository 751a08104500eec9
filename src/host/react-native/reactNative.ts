/**
 * What the app gets for `react-native`: the web's component library, with working versions in place of the parts
 * that it only pretends to do.
 */
export * from 'react-native-web'
