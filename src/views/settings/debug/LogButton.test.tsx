import { View } from 'react-native'
import { expect, inject, test } from 'vitest'
import { page } from 'vitest/browser'
import { render } from 'vitest-browser-react'
import { openPaper } from '../../../lib/core/testPaper'
import { Logger } from '../../../lib/utils/Logger'
import { KitRoot } from '../../shared/KitRoot'
import { LogButton } from './LogButton'

test('tells whether the log has arrived: all that was logged since the last one', async () => {
  await openPaper(inject('paper'), 'sample')
  await render(
    <View style={{ height: 800 }}>
      <KitRoot>
        <LogButton />
      </KitRoot>
    </View>,
  )
  const send = () => page.getByRole('button', { name: 'Send LOG' }).click()
  await Logger.appendLogToFile('Something went wrong')
  await send()
  await expect.element(page.getByText('Uploading...')).toBeVisible()
  await expect.element(page.getByText('Sent')).toBeVisible()
  await send()
  await expect.element(page.getByText('Failed')).toBeVisible()
})
