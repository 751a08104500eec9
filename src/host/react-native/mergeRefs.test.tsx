/*
 * Mounts and unmounts each component with a ref callback that returns a clean-up. React may then
 * call only that clean-up; a further call with null would add 'nothing' to the list.
 */
import { Animated, Pressable, ScrollView, Text, View } from 'react-native'
import { expect, test } from 'vitest'
import { render } from 'vitest-browser-react'

test.each(Object.entries({ View, Text, Pressable, ScrollView, 'Animated.View': Animated.View }))(
  'a %s that goes calls what its ref callback has returned',
  async (_, Component) => {
    const calls: string[] = []
    const attach = (view: unknown) => {
      calls.push(view ? 'there' : 'nothing')
      return () => void calls.push('gone')
    }
    const { unmount } = await render(<Component ref={attach} />)
    await unmount()
    expect(calls).toEqual(['there', 'gone'])
  },
)
