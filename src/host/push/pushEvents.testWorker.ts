/** A service worker for tests, which only shows push messages. */
import './pushEvents.ts'
