/**
 * The line between a reader and the paper. On the same machine answers come within a millisecond, which no reader has:
 * here they take their time, overtake each other, share what the line carries, and stay away in a tunnel.
 */
import type { Server as HttpServer } from 'node:http'
import { createServer, type Server, type Socket } from 'node:net'
import { Duplex } from 'node:stream'

type LineKind = {
  does: string
  /** Milliseconds until an answer begins: half as many to half more, so that answers overtake each other. */
  delay: number
  /** Bytes a second, for all answers together. */
  speed: number
  /** Milliseconds from one silence to the next, and how long each lasts. */
  silence?: { every: number; lasts: number }
}

export const lines = {
  near: { does: 'answers at once', delay: 0, speed: Number.POSITIVE_INFINITY },
  wifi: { does: 'answers after 40 ms and carries 40 Mbit/s', delay: 40, speed: 5_000_000 },
  '4g': { does: 'answers after 120 ms and carries 8 Mbit/s', delay: 120, speed: 1_000_000 },
  train: {
    does: 'answers after 500 ms, carries 1 Mbit/s, and falls silent for 3 s in every 15',
    delay: 500,
    speed: 125_000,
    silence: { every: 15_000, lasts: 3_000 },
  },
  silent: { does: 'takes every question and brings no answer', delay: 0, speed: 0 },
} as const satisfies Record<string, LineKind>

export type LineName = keyof typeof lines

export function isLine(name: string): name is LineName {
  return Object.hasOwn(lines, name)
}

/** What one answer may send before the next one has its turn. */
const PIECE = 8_192

/** Milliseconds between two looks at what can go on, and as many may each one be late or send ahead. */
const TICK = 10

export class Line {
  /** Bytes since the beginning, for all answers together. */
  carried = 0
  /** The connections with something to send, in the order of their turns. */
  private sending: Connection[] = []
  private kind: LineKind
  private since = Date.now()
  /** When all that was sent so far has gone through. */
  private free = 0
  private timer?: NodeJS.Timeout

  constructor(name: LineName) {
    this.kind = lines[name]
  }

  /** What is on its way comes as the new line carries it. */
  become(name: LineName): void {
    this.kind = lines[name]
    this.since = this.free = Date.now()
    this.carry()
  }

  /** Takes the place of a server that doesn't listen itself. */
  before(server: HttpServer): Server {
    return createServer({ noDelay: true }, socket => {
      server.emit('connection', new Connection(socket, this))
    })
  }

  answerDue(): number {
    return Date.now() + this.kind.delay * (0.5 + Math.random())
  }

  send(connection: Connection): void {
    this.sending.push(connection)
    this.carry()
  }

  private carry(): void {
    clearTimeout(this.timer)
    const now = Date.now()
    let next = this.sending.findIndex(({ due }) => due <= now)
    while (next >= 0 && this.isOpen(now)) {
      const [connection] = this.sending.splice(next, 1) as [Connection]
      const length = connection.sendPiece(PIECE)
      this.carried += length
      this.free = Math.max(this.free, now - TICK) + (length * 1000) / this.kind.speed
      if (connection.hasMore) this.sending.push(connection)
      next = this.sending.findIndex(({ due }) => due <= now)
    }
    if (this.sending.length > 0) this.timer = setTimeout(() => this.carry(), TICK).unref()
  }

  private isOpen(now: number): boolean {
    const { speed, silence } = this.kind
    const isSilent = silence && (now - this.since) % silence.every > silence.every - silence.lasts
    return speed > 0 && !isSilent && this.free < now + TICK
  }
}

/** The server's end of a connection. */
class Connection extends Duplex {
  /** When the answer to the last question may begin. */
  due = 0
  /** By which the server knows the reader. */
  readonly remoteAddress: string | undefined
  private unsent: Buffer = Buffer.alloc(0)
  private whenSent?: () => void

  constructor(
    private readonly socket: Socket,
    private readonly line: Line,
  ) {
    super()
    this.remoteAddress = socket.remoteAddress
    socket.on('data', question => {
      this.due = line.answerDue()
      if (!this.push(question)) socket.pause()
    })
    socket.on('end', () => this.push(null))
    socket.on('error', error => this.destroy(error))
    socket.on('close', () => this.destroy())
  }

  get hasMore(): boolean {
    return this.unsent.length > 0
  }

  /** Tells its length. */
  sendPiece(length: number): number {
    const piece = this.unsent.subarray(0, length)
    this.unsent = this.unsent.subarray(length)
    if (!this.socket.destroyed) this.socket.write(piece)
    // What follows sends itself, and only one may do so at a time.
    if (!this.hasMore && this.whenSent) process.nextTick(this.whenSent)
    return piece.length
  }

  override _read(): void {
    this.socket.resume()
  }

  override _write(chunk: Buffer, _encoding: BufferEncoding, done: () => void): void {
    this.unsent = chunk
    this.whenSent = done
    this.line.send(this)
  }

  override _final(done: () => void): void {
    this.socket.end(done)
  }

  override _destroy(error: Error | null, done: (error: Error | null) => void): void {
    this.unsent = Buffer.alloc(0)
    this.socket.destroy()
    done(error)
  }
}
