import { ActivityIndicator } from 'react-native'

/** The system's own sign that something is going on. */
export const VelmoraSpinner = ActivityIndicator
