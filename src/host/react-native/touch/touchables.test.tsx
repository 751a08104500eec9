/*
 * Clicks at points beside and on a small button to see where its touch area ends on either side.
 */
import { Pressable, StyleSheet, Text, TouchableOpacity, View } from 'react-native'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'

test.each([
  ['TouchableOpacity', TouchableOpacity],
  ['Pressable', Pressable],
] as const)('%s takes touches as far around it as it says, and no further', async (_, Touchable) => {
  const onPress = vi.fn()
  await render(
    <View testID="place" style={styles.place}>
      <Touchable hitSlop={{ left: 12, right: 4 }} style={styles.button} onPress={onPress}>
        <Text>x</Text>
      </Touchable>
    </View>,
  )
  const press = async (x: number) => {
    onPress.mockClear()
    await page.getByTestId('place').click({ position: { x, y: 50 } })
    return onPress.mock.calls.length
  }
  // The button spans 40 to 60 across. With 12 more on the left and 4 on the right it takes 28 to
  // 64, so 29 and 63 press it while 26 and 66 miss.
  expect([await press(26), await press(29), await press(50), await press(63), await press(66)]).toEqual([
    0, 1, 1, 1, 0,
  ])
})

const styles = StyleSheet.create({
  place: { width: 100, height: 100 },
  button: { position: 'absolute', top: 40, left: 40, width: 20, height: 20 },
})
