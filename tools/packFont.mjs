/** One font to WOFF2, in a thread of its own: the packer keeps its thread busy. */
import { parentPort, workerData } from 'node:worker_threads'
import { compress } from 'woff2-encoder'

parentPort?.postMessage(await compress(workerData))
