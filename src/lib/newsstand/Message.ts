/** What a web page has posted, as it stands. */
export class Message {
  private data?: string

  constructor(event?: { data: string }) {
    this.data = event?.data
  }

  getData(): string | undefined {
    return this.data
  }
  setData(data: string): void {
    this.data = data
  }
}
