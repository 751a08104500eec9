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

/** Asks only a reader who has not been asked yet. */
export async function checkTrackingPermission(): Promise<ATTValue> {
  const status = await getTrackingPermission()
  return status === ATT_VALUES.NOT_DETERMINED ? askTrackingPermission() : status
}

/** Without a status the current one counts. */
export async function testTrackingPermissionValue(reference: ATTValue, status?: ATTValue): Promise<boolean> {
  return (status ?? (await getTrackingPermission())) === reference
}

export function isTrackingPermissionUnavailable(status?: ATTValue): Promise<boolean> {
  return testTrackingPermissionValue(ATT_VALUES.UNAVAILABLE, status)
}
export function isTrackingPermissionNotDetermined(status?: ATTValue): Promise<boolean> {
  return testTrackingPermissionValue(ATT_VALUES.NOT_DETERMINED, status)
}
export function isTrackingPermissionAuthorized(status?: ATTValue): Promise<boolean> {
  return testTrackingPermissionValue(ATT_VALUES.AUTHORIZED, status)
}
export function isTrackingPermissionDenied(status?: ATTValue): Promise<boolean> {
  return testTrackingPermissionValue(ATT_VALUES.DENIED, status)
}
