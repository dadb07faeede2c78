import config from '../../playwright.config'

export default {
  ...config,
  testDir: '.',
  timeout: 240_000,
  retries: 0,
  reporter: './reporter.ts',
  outputDir: '../../test-results/bad-days',
  projects: [{ name: 'web' }],
}
