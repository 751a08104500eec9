/** The system's own question whether the app may follow its reader through other apps. Only iOS asks it, and only once. */
import { OptionalPackages } from '../utils/OptionalPackages'
import { ATT_VALUES, type ATTValue } from './consentState'

export async function getTrackingPermission(): Promise<ATTValue> {
  const { getTrackingStatus } = OptionalPackages.getTrackingTransparency()
  return getTrackingStatus ? getTrackingStatus() : ATT_VALUES.UNAVAILABLE
}

export async function askTrackingPermission(): Promise<ATTValue> {
  const { requestTrackingPermission } = OptionalPackages.getTrackingTransparency()
  return requestTrackingPermission ? requestTrackingPermission() : ATT_VALUES.UNAVAILABLE
}

export async function isTrackingPermissionDenied(): Promise<boolean> {
  return (await getTrackingPermission()) === ATT_VALUES.DENIED
}
