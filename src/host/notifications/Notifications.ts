/** Notices in the system's own list. */

export type Notice = { id?: string; title: string; body: string; data?: unknown; silent?: boolean }

export interface Notifications {
  display(notice: Notice): Promise<void>
  remove(id: string): Promise<void>
  onOpened(listener: (notice: Notice) => void): () => void
}
