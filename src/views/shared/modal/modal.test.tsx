import { type ComponentProps, createRef, type ReactNode, useState } from 'react'
import { TextInput, TouchableOpacity, View } from 'react-native'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { tap } from '../../../../tools/touch'
import { back } from '../../../host/back/Back'
import { CustomAlert } from '../../../lib/core/CustomAlert'
import { EventRegister } from '../../../lib/core/EventRegister'
import { getFolivoxConfig } from '../../../lib/core/Services'
import { DeviceUtils } from '../../../lib/utils/DeviceUtils'
import { Css } from '../css/Css'
import { FontText } from '../css/FontText'
import { ScreenHeading } from '../screen/ScreenHeading'
import { tellScreen } from '../screen/tellScreen'
import { followKeys } from '../shortcuts/followKeys'
import { ShortcutList } from '../shortcuts/ShortcutList'
import { ModalOverlay } from './ModalOverlay'
import { VmModal } from './VmModal'

/** Longer than a dialog takes to come or go. */
const MOVE = 400

const behind = vi.fn()
const alert = page.getByRole('alertdialog')
const button = (name: string) => page.getByRole('button', { name, exact: true })

beforeEach(() => {
  DeviceUtils.setScreenDimensions({})
  getFolivoxConfig().cssTheme = ''
  Css.applyCustomStyles()
  behind.mockClear()
})
afterEach(() => ModalOverlay.hide())

/** A button all over the screen, and the host above. */
const showScreen = (children?: ReactNode) =>
  render(
    <Css.Provider>
      <View style={{ height: innerHeight }}>
        <TouchableOpacity role="button" aria-label="Behind" style={{ flex: 1 }} onPress={behind} />
        {children}
        <ModalOverlay />
      </View>
    </Css.Provider>,
  )

test.each([true, false])(
  'a finger on a button answers the alert, and presses nothing behind it (in a panel: %s)',
  async dontUseModal => {
    const calls: string[] = []
    await showScreen()
    const buttons = [{ text: 'No' }, { text: 'Yes', onPress: () => calls.push('yes') }]
    CustomAlert.alert('Title', 'Message', buttons, { dontUseModal, onDismiss: () => calls.push('dismissed') })
    await expect.element(alert).toHaveAccessibleName('Title Message')
    await pause(MOVE)
    await tap(button('Yes').element())
    expect(calls).toEqual(['dismissed', 'yes'])
    await expect.element(alert).not.toBeInTheDocument()
    expect(behind).not.toHaveBeenCalled()
  },
)

test.each([
  ['a finger beside it', true, () => tap({ x: 5, y: 5 })],
  ['a finger beside it', false, () => tap({ x: 5, y: 5 })],
  ['Escape', true, () => userEvent.keyboard('{Escape}')],
  ['Escape', false, () => userEvent.keyboard('{Escape}')],
])('%s closes an alert, unless that is forbidden (in a panel: %s)', async (_, dontUseModal, close) => {
  await showScreen()
  const onDismiss = vi.fn()
  const choices = [{ text: 'One' }, { text: 'Two' }]
  CustomAlert.alert('Title', '', choices, { dontUseModal, cancelable: false })
  await pause(MOVE)
  await close()
  await expect.element(alert).toBeInTheDocument()

  CustomAlert.alert('Title', '', choices, { dontUseModal, onDismiss })
  await pause(MOVE)
  await close()
  await expect.element(alert).not.toBeInTheDocument()
  expect(onDismiss).toHaveBeenCalledOnce()
  expect(behind).not.toHaveBeenCalled()
})

test('the button of a very long message is in reach', async () => {
  const onPress = vi.fn()
  await showScreen()
  CustomAlert.alert('Title', 'A long story. '.repeat(900), [{ text: 'Enough', onPress }])
  const button = alert.getByText('Enough')
  await expect.element(button).toBeVisible()
  expect(button.element().getBoundingClientRect().bottom).toBeLessThan(innerHeight)
  await button.click()
  expect(onPress).toHaveBeenCalledOnce()
})

test('a press on an alert’s text closes it like one beside it', async () => {
  await showScreen()
  CustomAlert.alert('Title', 'Message')
  await pause(MOVE)
  await tap(page.getByText('Message').element())
  await expect.element(alert).not.toBeInTheDocument()
})

test('what is shown when an alert closes stays, and closing again in between does no harm', async () => {
  await showScreen()
  const onDismiss = vi.fn(() => {
    ModalOverlay.hide()
    CustomAlert.alert('Second', '')
  })
  CustomAlert.alert('First', '', [], { onDismiss })
  await button('OK').click()
  await expect.element(alert).toHaveAccessibleName('Second')
  expect(onDismiss).toHaveBeenCalledOnce()
  await button('OK').click()
  await expect.element(alert).not.toBeInTheDocument()
})

test('a later question about the same takes the place of the one before, shown or waiting', async () => {
  await showScreen()
  const answers: string[] = []
  const ask = (title: string, subject?: string) =>
    CustomAlert.alert(title, '', [{ text: 'Yes', onPress: () => answers.push(title) }], { subject })
  ask('Monday?', 'issue')
  ask('Another matter?')
  for (const day of ['Tuesday?', 'Wednesday?', 'Wednesday?']) ask(day, 'issue')
  await expect.element(alert).toHaveAccessibleName('Wednesday?')
  await button('Yes').click()
  await expect.element(alert).toHaveAccessibleName('Another matter?')
  for (const day of ['Thursday?', 'Friday?']) ask(day, 'issue')
  await button('Yes').click()
  await expect.element(alert).toHaveAccessibleName('Friday?')
  await button('Yes').click()
  await expect.element(alert).not.toBeInTheDocument()
  expect(answers).toEqual(['Wednesday?', 'Another matter?', 'Friday?'])
})

test('a notice of something that is over goes away, though nobody has to answer it', async () => {
  await showScreen()
  CustomAlert.alert('No network', '', undefined, { subject: 'network' })
  await expect.element(alert).toHaveAccessibleName('No network')
  EventRegister.emit('WITHDRAW_ALERT', { subject: 'network' })
  await expect.element(alert).not.toBeInTheDocument()
})

test('a question that has settled itself goes away, shown or waiting, and no other one with it', async () => {
  await showScreen()
  for (const subject of ['line', 'issue', 'room'])
    CustomAlert.alert(subject, '', [{ text: 'Yes', onPress: vi.fn() }], { subject })
  EventRegister.emit('WITHDRAW_ALERT', { subject: 'issue' })
  await expect.element(alert).toHaveAccessibleName('line')
  EventRegister.emit('WITHDRAW_ALERT', { subject: 'line' })
  await expect.element(alert).toHaveAccessibleName('room')
  await button('Yes').click()
  await expect.element(alert).not.toBeInTheDocument()

  // Two issues can fail with the same words.
  const onPress = vi.fn()
  for (const subject of ['Wednesday', 'Friday'])
    CustomAlert.alert('Again?', '', [{ text: 'Yes', onPress: () => onPress(subject) }], { subject })
  EventRegister.emit('WITHDRAW_ALERT', { subject: 'Wednesday' })
  await button('Yes').click()
  expect(onPress.mock.calls).toEqual([['Friday']])
})

test('a question waits until the one before is answered, and what that leads to; a mere notice gives way', async () => {
  await showScreen()
  const answers: string[] = []
  const ask = (title: string, then?: () => void) => {
    const onPress = () => {
      answers.push(title)
      then?.()
    }
    CustomAlert.alert(title, '', [{ text: 'No' }, { text: 'Maybe' }, { text: 'Yes', onPress }])
  }
  CustomAlert.alert('Notice', '')
  ask('First', () => ask('Second'))
  await expect.element(alert).toHaveAccessibleName('First')
  ask('Third')
  CustomAlert.alert('Later notice', '')
  // Whoever asks the same gets the same answer.
  ask('First')
  for (const title of ['First', 'Second', 'Third']) {
    await expect.element(alert).toHaveAccessibleName(title)
    await button('Yes').click()
  }
  await expect.element(alert).toHaveAccessibleName('Later notice')
  await button('OK').click()
  await expect.element(alert).not.toBeInTheDocument()
  expect(answers).toEqual(['First', 'First', 'Second', 'Third'])
})

test.each([
  [400, 800, 'below'],
  [568, 320, 'beside'],
])('on %s x %s the third button is in reach, %s the others', async (width, height, place) => {
  await page.viewport(width, height)
  await showScreen()
  CustomAlert.alert('Title', 'A long story. '.repeat(90), [
    { text: 'One' },
    { text: 'Two' },
    { text: 'Three' },
  ])
  await expect.element(alert).toBeVisible()
  const [one, , three] = ['One', 'Two', 'Three'].map(name => button(name).element().getBoundingClientRect())
  expect(three?.bottom).toBeLessThan(height)
  expect((three?.top ?? 0) > (one?.top ?? 0) ? 'below' : 'beside').toBe(place)
})

test.each(['Escape', 'Back'])(
  '%s presses the only button of a message that nothing else closes',
  async key => {
    await showScreen()
    const onPress = vi.fn()
    CustomAlert.alert('', 'Gone', [{ text: 'Restart', onPress }], { cancelable: false })
    await pause(MOVE)
    if (key === 'Escape') await userEvent.keyboard('{Escape}')
    else history.back()
    await expect.element(alert).not.toBeInTheDocument()
    expect(onPress).toHaveBeenCalledOnce()
  },
)

test('the focus goes into a dialog, stays there, and comes back through a chain of them', async () => {
  await showScreen()
  behind.mockImplementationOnce(() => {
    const next = () => ModalOverlay.alert({ title: 'Second', buttons: [{ text: 'Good' }] })
    CustomAlert.alert('First', '', [{ text: 'Stop' }, { text: 'Next', onPress: next }])
  })
  const opener = button('Behind')
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Tab}{Tab}')
  await expect.element(button('Stop')).toHaveFocus()
  await userEvent.keyboard('{Shift>}{Tab}{/Shift}')
  await expect.element(button('Next')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await expect.element(alert).toHaveAccessibleName('Second')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(opener).toHaveFocus()
})

test('a question that comes just after another has gone gives the focus back to where that one had it from', async () => {
  await showScreen()
  behind.mockImplementationOnce(() => CustomAlert.alert('First', ''))
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(alert).toHaveFocus()
  ModalOverlay.hide()
  await expect.element(alert).not.toBeInTheDocument()
  CustomAlert.alert('Second', '')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(button('Behind')).toHaveFocus()
})

test('who has left a button isn’t led back to it by a later question', async () => {
  await showScreen()
  behind.mockImplementationOnce(() => CustomAlert.alert('First', ''))
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(button('Behind')).toHaveFocus()
  ;(document.activeElement as HTMLElement).blur()
  CustomAlert.alert('Second', '')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Enter}')
  await pause(2 * MOVE)
  await expect.element(button('Behind')).not.toHaveFocus()
})

test('who holds the key with which he answers presses nothing behind the question', async () => {
  await showScreen()
  behind.mockImplementationOnce(() => CustomAlert.alert('Title', ''))
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(alert).toHaveFocus()
  await userEvent.keyboard('{Tab}{Enter>9/}')
  await expect.element(button('Behind')).toHaveFocus()
  expect(behind).toHaveBeenCalledOnce()
})

test('a question that comes while a sheet is open lies over it, and all else is out of reach', async () => {
  const [sheet, onYes] = [createRef<VmModal>(), vi.fn()]
  const isReachable = (name: string) => !page.getByLabelText(name).element().closest('[inert]')
  await showScreen(
    <VmModal ref={sheet} aria-label="Sheet">
      <TouchableOpacity role="button" aria-label="Option" />
    </VmModal>,
  )
  sheet.current?.expand()
  const reachable = () => [isReachable('Option'), isReachable('Behind')]
  await expect.poll(reachable).toEqual([true, false])
  CustomAlert.alert('Title', '', [{ text: 'No' }, { text: 'Yes', onPress: onYes }])
  await expect.poll(reachable).toEqual([false, false])
  await pause(MOVE)
  await tap(button('Yes').element())
  await vi.waitFor(() => expect(onYes).toHaveBeenCalledOnce())
  await expect.poll(reachable).toEqual([true, false])
  sheet.current?.collapse()
  await expect.poll(() => isReachable('Behind')).toBe(true)
})

test.each([true, false])(
  'keys answer an alert, not the list behind it (in a panel: %s)',
  async dontUseModal => {
    const onPress = vi.fn()
    const onYes = vi.fn()
    const stopKeys = followKeys()
    onTestFinished(stopKeys)
    const rows = ['One', 'Two']
    await showScreen(
      <ShortcutList data={rows} plainData={rows} onPress={onPress} renderItem={() => <View />} />,
    )
    await userEvent.keyboard('{ArrowDown}')
    CustomAlert.alert('Title', '', [{ text: 'No' }, { text: 'Yes', onPress: onYes }], { dontUseModal })
    await pause(MOVE)
    await userEvent.keyboard('{Tab}{Tab}{Enter}')
    await expect.element(alert).not.toBeInTheDocument()
    expect([onYes.mock.calls.length, onPress.mock.calls.length]).toEqual([1, 0])
    await userEvent.keyboard('{Enter}')
    expect(onPress).toHaveBeenCalledWith('One', 0)
  },
)

test.each([true, false])(
  'Escape cancels where only the buttons close, and does nothing else (in a panel: %s)',
  async dontUseModal => {
    await showScreen()
    const [onCancel, onRetry, onBack] = [vi.fn(), vi.fn(), vi.fn(() => true)]
    onTestFinished(back.onBack(onBack))
    const buttons = [
      { text: 'Cancel', onPress: onCancel },
      { text: 'Retry', onPress: onRetry },
    ]
    CustomAlert.alert('', 'Failed', buttons, { dontUseModal, cancelable: false })
    await pause(MOVE)
    await userEvent.keyboard('{Escape}')
    await expect.element(alert).not.toBeInTheDocument()
    expect([onCancel, onRetry, onBack].map(({ mock }) => mock.calls.length)).toEqual([1, 0, 0])
  },
)

test.each([true, false])(
  'Back ends at what is shown, also for screens that open under it (cancelable: %s)',
  async cancelable => {
    await showScreen()
    CustomAlert.alert('Title', '', [{ text: 'One' }, { text: 'Two' }], { cancelable })
    await pause(MOVE)
    const onBack = vi.fn(() => true)
    onTestFinished(back.onBack(onBack))
    await userEvent.keyboard('{Escape}')
    if (cancelable) await expect.element(alert).not.toBeInTheDocument()
    else await expect.element(alert).toBeInTheDocument()
    expect(onBack).not.toHaveBeenCalled()
  },
)

test('a change of the theme reaches the alert that is shown', async () => {
  await showScreen()
  CustomAlert.alert('Title', '')
  const color = () => getComputedStyle(page.getByText('Title').element()).color
  await expect.poll(color).toBe('rgb(0, 0, 0)')
  getFolivoxConfig().cssTheme = 'darkTheme'
  EventRegister.emit('ON_COLOR_THEME_CHANGE', { colorScheme: 'dark' })
  await expect.poll(color).not.toBe('rgb(0, 0, 0)')
})

function Dialog(props: ComponentProps<typeof VmModal>) {
  const [isOpen, setOpen] = useState(true)
  return (
    <>
      <TouchableOpacity role="button" aria-label="Toggle" onPress={() => setOpen(!isOpen)} />
      <VmModal aria-label="Size" hasFooter visible={isOpen} {...props}>
        <FontText>Content</FontText>
        <TextInput autoFocus aria-label="Number" />
      </VmModal>
    </>
  )
}

test('a dialog that takes its time to go has given the focus back', async () => {
  const dialog = createRef<VmModal>()
  await showScreen(
    <VmModal ref={dialog} aria-label="Size">
      <TouchableOpacity role="button" aria-label="Large" onPress={() => dialog.current?.collapse()} />
    </VmModal>,
  )
  behind.mockImplementationOnce(() => dialog.current?.expand())
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(page.getByRole('dialog')).toHaveFocus()
  await pause(MOVE)
  await userEvent.keyboard('{Tab}')
  await expect.element(button('Large')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  await pause(MOVE)
  await expect.element(button('Behind')).toHaveFocus()
})

test('a screen that a dialog leads to gets the focus, though it comes after the dialog has gone', async () => {
  const [dialog, heading] = [createRef<VmModal>(), page.getByRole('heading', { name: 'Results' })]
  await showScreen(<VmModal ref={dialog} aria-label="Search" duration={0} />)
  behind.mockImplementationOnce(() => dialog.current?.expand())
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.element(page.getByRole('dialog')).toHaveFocus()
  dialog.current?.collapse()
  tellScreen('Results')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  await render(<ScreenHeading name="Results" />)
  await expect.element(heading).toHaveFocus()
})

test('a dialog asks before it closes, and tells what becomes of it', async () => {
  const told: (string | boolean)[] = []
  const onConfirm = vi.fn(() => told.length < 3)
  await showScreen(
    <Dialog
      onConfirm={onConfirm}
      onHide={() => told.push('gone')}
      onStateChange={isOpen => told.push(isOpen)}
    />,
  )
  await expect.element(page.getByRole('dialog', { name: 'Size' })).toBeInTheDocument()
  await expect.element(page.getByLabelText('Number')).toHaveFocus()
  await pause(MOVE)
  await tap(button('Confirm').element())
  expect(told).toEqual([false, true])
  told.push('asked')
  await tap(button('Confirm').element())
  expect(told).toEqual([false, true, 'asked', false])
  // Two quick presses are one.
  await tap(page.getByText('Confirm').element())
  expect(onConfirm).toHaveBeenCalledTimes(2)
  await expect.poll(() => told.at(-1)).toBe('gone')
  await expect.element(page.getByText('Content')).not.toBeInTheDocument()
})

test('the way on stands first, and looks different', async () => {
  await showScreen()
  CustomAlert.alert('', 'The edition can’t be had', [
    { text: 'Cancel' },
    { text: 'Retry', isWayOn: true },
    { text: 'Reset' },
  ])
  await alert.getByText('Retry').click({ trial: true })
  const buttons = alert.getByRole('button').elements()
  expect(buttons.map(element => element.textContent)).toEqual(['Retry', 'Cancel', 'Reset'])
  const [first, second] = buttons.map(element => getComputedStyle(element).backgroundColor)
  expect(first).not.toBe(second)
})
