import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig } from 'vite'
import app from './package.json' with { type: 'json' }

process.env.VITE_VERSION = app.version // for index.html

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: { target: 'es2022', assetsInlineLimit: 0 },
  server: { proxy: { '/web': 'http://localhost:8080', '/config': 'http://localhost:8080' } },
})
