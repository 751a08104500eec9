import react from '@vitejs/plugin-react'
import { defineConfig } from 'vite'
import { appResolution } from './tools/appResolution.ts'

export default defineConfig(({ command }) => ({
  plugins: [react()],
  ...appResolution(command === 'serve'),
  build: { target: 'es2023' },
}))
