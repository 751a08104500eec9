/** The system's own alert, in the browser's modal dialog. The app's alerts are components of their own. */
import type { AlertButton, AlertOptions } from 'react-native'
import { back } from '../../back/Back.ts'

type Buttons = readonly AlertButton[]

const STYLE = `
  max-width: 320px; padding: 20px; border: 0; border-radius: 16px; font: 16px system-ui; color-scheme: light dark;`
const BUTTON_STYLE =
  'min-width: 64px; min-height: 44px; margin-right: 8px; border: 0; border-radius: 22px; font: inherit;'

export const Alert = {
  alert(
    title?: string | null,
    message?: string | null,
    buttons: Buttons = [],
    options: AlertOptions = {},
  ): void {
    const dialog = document.createElement('dialog')
    dialog.role = 'alertdialog'
    dialog.style.cssText = STYLE
    dialog.append(text('strong', title), text('p', message), ...buttonsOf(buttons, dialog))
    // Without `cancelable` neither Escape nor a press beside the dialog closes it, and a button is
    // the only way out.
    dialog.setAttribute('closedby', options.cancelable ? 'any' : 'none')
    // `cancel` comes with Escape, a press outside and `requestClose`, but not with the `close`
    // that a button calls, so a button never counts as a dismissal.
    dialog.addEventListener('cancel', () => options.onDismiss?.())
    // Back is for the alert alone, not for the screen behind it.
    dialog.addEventListener('keydown', event => event.stopPropagation())
    const end = back.openOverlay(() => {
      if (options.cancelable) dialog.requestClose()
    })
    // However the dialog closes, it ends here, so the overlay is given back to `back` and the
    // element leaves the page.
    dialog.addEventListener('close', () => {
      end()
      dialog.remove()
    })
    document.body.append(dialog)
    dialog.showModal()
  },
}

function text(tag: string, content: string | null | undefined): HTMLElement {
  const element = document.createElement(tag)
  element.textContent = content ?? ''
  return element
}

function buttonsOf(buttons: Buttons, dialog: HTMLDialogElement): HTMLElement[] {
  // Without a button nobody could leave an alert that isn't cancelable, so an empty list gets an
  // "OK" that only closes.
  return (buttons.length > 0 ? buttons : [{ text: 'OK' }]).map(({ text: label, onPress }) => {
    const button = text('button', label)
    button.style.cssText = BUTTON_STYLE
    button.addEventListener('click', () => {
      // Closes first, so that `onPress` finds no open dialog. The `close` event, which removes the
      // element, follows later.
      dialog.close()
      onPress?.()
    })
    return button
  })
}
