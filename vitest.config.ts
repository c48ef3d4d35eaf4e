/*
 * Runs the tests outside tests/browser in happy-dom, on top of the app's own Vite config, so the @
 * alias works here too.
 */
import { defineConfig, mergeConfig } from 'vitest/config'
import base from './vite.config.ts'

export default mergeConfig(
  base,
  defineConfig({
    test: {
      environment: 'happy-dom',
      include: ['tests/**/*.test.ts'],
      exclude: ['tests/browser/**'],
      testTimeout: 60_000,
      hookTimeout: 60_000,
      expect: { poll: { timeout: 15_000 } },
      server: { deps: { inline: ['vant'] } },
    },
  }),
)
