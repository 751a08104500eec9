/** Downloads that stream into a file, and uploads of one file part. */

export type DownloadRequest = {
  url: string
  /** The file that takes the answer's body, whatever its status. */
  target: string
  headers?: Record<string, string>
  /** Milliseconds until the answer's head, and between two pieces of its body. 0 = no limit. */
  connectTimeout?: number
  readTimeout?: number
  signal?: AbortSignal
  /** At the answer's head; the announced length is -1 when none was announced. */
  onStart?: (length: number) => void
  onProgress?: (received: number, length: number) => void
}

export type DownloadResult = { status: number; headers: Headers }

export type UploadRequest = {
  url: string
  part: { name: string; filename: string; type: string; data: string | Uint8Array }
  headers?: Record<string, string>
  timeout?: number
}

export interface Transfer {
  /** Rejects when the transfer itself fails or breaks off, never for a status; then no target file is left. */
  download(request: DownloadRequest): Promise<DownloadResult>
  upload(request: UploadRequest): Promise<{ status: number; body: string }>
}
