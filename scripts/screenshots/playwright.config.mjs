import tests from '../../playwright.config'

// The phone of the browser tests, with a finer screen.
export default { ...tests, testDir: '.', projects: undefined, use: { ...tests.use, deviceScaleFactor: 2 } }
