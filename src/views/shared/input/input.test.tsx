/*
 * Draws the empty list's message and the search field in a real browser, and checks presses,
 * focus, typing and colours as a user meets them. Steps are noted as text or by mocks, so that
 * their order and arguments can be compared in one go. Failures are provoked through a ref, as
 * only the handlers' promises show them. The test of colours changes styles that `Css` holds for
 * everybody, and sets them back at its end.
 */
import { createRef } from 'react'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { pause } from '../../../../tools/pause'
import { Css } from '../css/Css'
import { EmptyComponent } from './EmptyComponent'
import { SearchInput } from './SearchInput'

test('an empty list tells why, and its whole area can be pressed', async () => {
  const onPress = vi.fn()
  const screen = await render(
    <>
      <EmptyComponent message="No article found" />
      <EmptyComponent message="Tap to retry" enableIcon color="red" onPress={onPress} />
    </>,
  )
  // This one has no `onPress`: the click must simply do no harm, and the query for a button below
  // finds only the other.
  await screen.getByText('No article found').click()
  await screen.getByRole('button', { name: 'Tap to retry' }).click()
  // One call with an empty list of arguments: the press event is not handed on.
  expect(onPress.mock.calls).toEqual([[]])
  // A single icon, since the first component didn't ask for one.
  const icons = [...screen.container.querySelectorAll('[aria-hidden]')]
  expect(icons.map(icon => getComputedStyle(icon).fontSize)).toEqual(['70px'])
  expect(icons[0]).toHaveStyle({ color: 'rgb(255, 0, 0)' })
})

test.each([[false], [true]])(
  'the typed text goes through the steps of a search, to the letter; the keyboard stays: %s',
  async keyboardShouldPersist => {
    const steps: string[] = []
    // The keyboard counts as open while an input has the focus.
    const hasFocus = () => document.activeElement instanceof HTMLInputElement
    // The pause comes before the note, so a keyboard that closed without waiting for
    // `beforeSearch` would show up as "before  Rome , closed". A step without an argument leaves
    // its name and a space.
    const step = (name: string) => async (text?: string) => {
      await pause(5)
      steps.push(`${name} ${text ?? ''}${hasFocus() ? '' : ', closed'}`)
    }
    const screen = await render(
      <SearchInput
        keyboardShouldPersist={keyboardShouldPersist}
        beforeFocus={step('before focus')}
        onFocus={step('focus')}
        afterFocus={step('after focus')}
        beforeSearch={step('before')}
        onSearch={step('search')}
        afterSearch={step('after')}
      />,
    )
    const field = screen.getByPlaceholder('Search')
    await field.click()
    await vi.waitFor(() => expect(steps).toEqual(['before focus ', 'focus ', 'after focus ']))
    // Only after the focus steps have ended, or late ones would land among those of the search.
    steps.length = 0
    await userEvent.keyboard(' Rome {Enter}')
    const closed = keyboardShouldPersist ? '' : ', closed'
    // Two spaces after the name: one from the note, one typed. Nothing was trimmed.
    await vi.waitFor(() =>
      expect(steps).toEqual(['before  Rome ', `search  Rome ${closed}`, `after  Rome ${closed}`]),
    )
  },
)

test('a change waits for the caller, and a failed step ends the chain', async () => {
  const input = createRef<SearchInput>()
  const afterSearch = vi.fn()
  // Accepts the first change and refuses each later one.
  const onChangeText = vi.fn().mockResolvedValueOnce(undefined).mockRejectedValue(new Error('Refused'))
  const onSearch = () => Promise.reject(new Error('Offline'))
  const screen = await render(
    <SearchInput ref={input} {...{ onChangeText, onSearch, afterSearch }} placeholder="Article" />,
  )
  await input.current?._onChangeText('Rome')
  await expect(input.current?._onChangeText('Rome, Milan')).rejects.toThrow('Refused')
  expect(onChangeText.mock.calls).toEqual([['Rome'], ['Rome, Milan']])
  await expect.element(screen.getByPlaceholder('Article')).toHaveValue('Rome')
  await expect(input.current?._onSearch()).rejects.toThrow('Offline')
  expect(afterSearch).not.toHaveBeenCalled()
})

// Each colour is won by another layer: the text by the class, the background by `style`, the
// border by `mainColor`.
test('classes colour the field before its style and properties do', async () => {
  const onAdvancePress = vi.fn()
  Css.applyCustomStyles({ base: { styles: { 'search-input': { color: '#ff0000' } } } })
  const screen = await render(
    <SearchInput
      style={{ color: 'blue', backgroundColor: 'yellow' }}
      textColor="green"
      textBackgroundColor="white"
      mainColor="#00ff00"
      onAdvancePress={onAdvancePress}
    />,
  )
  const field = screen.getByPlaceholder('Search').element()
  expect(field).toHaveStyle({
    color: 'rgb(255, 0, 0)',
    backgroundColor: 'rgb(255, 255, 0)',
    borderColor: 'rgb(0, 255, 0)',
  })
  expect(getComputedStyle(field, '::placeholder').color).toBe('rgb(255, 0, 0)')
  const advanced = screen.getByRole('button', { name: 'Advance filters' })
  await advanced.click()
  expect(onAdvancePress).toHaveBeenCalledOnce()
  expect(advanced.element().firstElementChild).toHaveStyle({ color: 'rgb(255, 0, 0)' })
  // Otherwise the red would still be there for whatever is drawn next.
  Css.applyCustomStyles()
})
