/**
 * The packages that draw the app. They need to know nothing of the device: a start gets them ready while it still waits for
 * its settings.
 */
export { createRoot } from 'react-dom/client'
export { Text, View } from 'react-native-web'
