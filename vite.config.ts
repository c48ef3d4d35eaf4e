import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, type Plugin } from 'vite'
import app from './package.json' with { type: 'json' }

process.env.VITE_VERSION = app.version // for index.html

/** Lists the files of all screens, for the phone that keeps them. */
const fileList: Plugin = {
  name: 'file-list',
  generateBundle: {
    order: 'post', // some files are dropped at the end
    handler(_, files) {
      const names = Object.keys(files).filter(name => name.startsWith('assets/'))
      const source = JSON.stringify(names)
      this.emitFile({ type: 'asset', fileName: 'files.json', source })
    },
  },
}

export default defineConfig({
  plugins: [vue(), fileList],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  build: {
    target: 'es2022',
    assetsInlineLimit: 0,
    rolldownOptions: {
      output: {
        codeSplitting: {
          groups: [
            // One file holds what every start needs, another what several screens share.
            // A large library belongs in neither: it is imported when it is shown.
            { name: 'start', tags: ['$initial'] },
            { name: 'parts', test: /\/src\/(?!pages)|lucide/, minShareCount: 2 },
          ],
        },
      },
    },
  },
  // The server names the address that it is asked under.
  server: {
    proxy: {
      '^/(web|config)/': {
        target: `http://localhost:${process.env.PORT ?? 8080}`,
        changeOrigin: false,
      },
    },
  },
})
