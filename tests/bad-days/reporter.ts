import type { Reporter, TestCase, TestResult } from '@playwright/test/reporter'
import process from 'node:process'
import { stripVTControlCharacters } from 'node:util'

/** A line for each walk, and the whole story of one that failed. */
export default class implements Reporter {
  private failed = 0
  private count = 0

  onTestEnd({ title, annotations }: TestCase, { status, error, duration }: TestResult) {
    const [seed] = title.split(' ')
    this.count++
    const isFine = status === 'passed'
    this.failed += isFine ? 0 : 1
    const fault = stripVTControlCharacters(error?.message ?? status).replace(/^Error: /, '')
    console.log(isFine ? `ok      ${title}, ${Math.round(duration / 1000)} s` : `FAILED  ${title}: ${fault}`)
    const story = annotations.find(({ type }) => type === 'story')?.description ?? ''
    if (!isFine || process.env.TELL)
      console.log(`${story}\nTo play it again: npm run bad-days ${seed} 1\n`.replace(/^(?=.)/gm, '        '))
  }

  onError({ message }: { message?: string }) {
    console.log(message)
  }

  onEnd() {
    console.log(`${this.count - this.failed} of ${this.count} walks are fine`)
  }
}
