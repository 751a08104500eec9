/** A server can refuse the app itself. Then only the screen that says so is left, until the app starts again. */
import { HttpError } from '../../host/http/Http'
import { API } from '../../lib/core/API'
import { app } from '../../lib/core/AppValues'
import { NavigationService } from '../../lib/navigation/NavigationService'

/** False for any other failure. */
export function showIfRefused(error: unknown): boolean {
  const isRefused = error instanceof HttpError && error.response?.status === API.HTTP_CODES.UNAUTHORIZED
  if (isRefused) {
    app.unauthorized = true
    NavigationService.main.navigate('UnauthorizedScreen')
  }
  return isRefused
}
