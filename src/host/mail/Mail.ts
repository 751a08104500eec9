/** The device's own mail app, with a message to finish and send. Nobody learns what becomes of it. */
import { links } from '../links/Links.ts'
import { share } from '../share/Share.ts'

export type Mail = {
  /** One address or several. */
  to: string | readonly string[]
  subject: string
  body: string
  /** Mail links carry no files: such a message goes through the share sheet, where the person adds who gets it. */
  attachment?: { path: string; type: string }
}

export async function composeMail({ to, subject, body, attachment }: Mail): Promise<void> {
  if (attachment) {
    await share.share({ title: subject, text: body, file: attachment })
    return
  }
  const encoded = (text: string) => encodeURIComponent(text.replace(/\r?\n/g, '\r\n'))
  const recipients = [to].flat().map(address => encodeURIComponent(address).replaceAll('%40', '@'))
  await links.open(`mailto:${recipients.join()}?subject=${encoded(subject)}&body=${encoded(body)}`)
}
