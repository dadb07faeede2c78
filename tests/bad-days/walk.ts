import type { Page } from '@playwright/test'
import type { Field, Stored } from './fields'
import type { Kind } from './kinds'
import type { Fate } from './network'
import { expect, logIn, openPage, pathOf, pressBack, restart, settled, text, top } from '../support/app'
import { cards } from '../support/records'
import { DOUBLE_TAP, tapFoot } from '../support/sale'
import { Colleague } from './colleague'
import { isNew } from './fields'
import { Network } from './network'

/** The app has done wrong. */
export class Fault extends Error {}

interface Road {
  /** What the user does while his bill is on its way. */
  meanwhile?: 'wait' | 'go back' | 'kill the app'
  goesDown?: boolean
}

interface Typed {
  value: string
  /** Where it was typed, until the server has it. */
  at: 'new bill' | 'saved bill' | 'server'
}

const IS_STORED = /\/(?:detail|info)\b/
const IS_DIALOG = /^pages\/(?:modal|message)/
/** How the user answers a dialog: with the first of these buttons that it has. */
const ANSWERS = ['仍然执行', '知道了', '继续录入', '继续', '查看单据', '确定']
/** Buttons that lead on from the page where a bill is taken up again. */
const ONWARDS = ['去下单', '选好了', '下一步']
const CHOSEN = /已选:|^收投入资本$/

const isSame = (stored: unknown, typed: string) => String(stored ?? '') === typed || Number(stored ?? 0) === Number(typed)

/** Somebody who enters one bill, and wants it saved. */
export class Walk {
  readonly story: string[] = []
  private colleague: Colleague
  private network: Network
  /** What the server must have in the end. */
  private typed = new Map<Field, Typed>()
  /** The last value of every field that was ever typed. */
  private lastValues = new Map<Field, string>()
  private givenUp?: Field
  private said: string[] = []
  /** He has seen that the bill is stored. */
  private isKnown = false
  /** What he had added has gone on to a new bill, and only that bill counts now. */
  private isAnew = false

  constructor(private page: Page, private kind: Kind, baseURL: string) {
    this.colleague = new Colleague(baseURL, kind)
    this.network = new Network(page, (fate, bill) => this.tell(`  → ${bill ? `${this.contentOf(bill)}: ` : ''}${fate}`))
  }

  private tell(words: string) {
    if (words !== this.story.at(-1))
      this.story.push(words)
  }

  private contentOf(bill: Stored) {
    return [...this.lastValues.keys()].filter(({ of }) => of(bill) !== undefined).map(({ name, of }) => `${name} ${of(bill)}`).join(', ')
  }

  // What he sees

  private async hear() {
    await this.page.exposeFunction('tellWalk', (words: string) => {
      this.said.push(words)
      this.tell(`  “${words}”`)
      if (/没有保存/.test(words) && !/继续编辑|录入/.test(words))
        this.forget(({ at }) => at !== 'server')
    })
    await this.page.addInitScript(() => {
      let last: string[] = []
      const read = () => {
        const places = [...document.querySelectorAll<HTMLElement>('.pub-modal--open, uni-toast')]
          .filter(place => place.getClientRects().length && !place.querySelector('input, .form-row'))
        // eslint-disable-next-line unicorn/prefer-dom-node-text-content -- each line by itself
        const now = places.map(({ innerText }) => innerText.trim().replace(/\s+/g, ' '))
        // "保存中" only says that it waits.
        now.filter(words => words && !last.includes(words) && !/中\W*$/.test(words))
          .forEach((window as unknown as { tellWalk: (words: string) => void }).tellWalk)
        last = now
      }
      new MutationObserver(read).observe(document, { subtree: true, childList: true, characterData: true, attributeFilter: ['class'] })
    })
  }

  private hearsSuccess = () => this.said.some(words => /成功/.test(words))

  private async rest() {
    const mask = this.page.locator('uni-toast .uni-mask').filter({ visible: true })
    await this.page.waitForTimeout(DOUBLE_TAP)
    // Without a mask the user has left the page whose request hangs, and doesn't wait for it.
    if (this.network.hanging && !await mask.count())
      return this.page.waitForTimeout(DOUBLE_TAP)
    await settled(this.page).catch(() => settled(this.page))
    await expect(mask).toHaveCount(0, { timeout: 30_000 }).catch(() => {
      throw new Fault('A mask stays on the page')
    })
  }

  /** Reads and answers all that the app has to say. `leaves`: he means to go, whatever isn't saved. */
  private async answer(leaves = false): Promise<string> {
    let answers = ''
    for (await this.rest(); IS_DIALOG.test(pathOf(this.page)); await this.rest()) {
      const words = await top(this.page).textContent() ?? ''
      if (/没有保存/.test(words))
        await this.checkDenial()
      const buttons = /是否离开/.test(words) && !leaves ? ['取消'] : ANSWERS
      const counts = await Promise.all(buttons.map(button => text(this.page, button).count()))
      const button = buttons.find((_, place) => counts[place])
      if (!button)
        continue
      this.tell(`  ${button}`)
      answers += button
      if (/录入/.test(words) && button.startsWith('继续'))
        await this.beginAnew()
      await text(this.page, button).last().tap()
    }
    await this.network.up()
    return answers
  }

  /** The server has this bill once, and on it all that he has typed. */
  private async check(after: string) {
    const bills = await this.colleague.read()
    this.tell(`  The server has ${bills.map(bill => this.contentOf(bill)).join(' and ') || 'nothing'}`)
    if (bills.length !== 1)
      throw new Fault(`${after} the server has ${bills.length} bills`)
    for (const [{ name, of }, typed] of this.typed) {
      const value = of(bills[0])
      if (!isSame(value, typed.value))
        throw new Fault(`${after} the server has ${name} ${value || 'empty'}; ${typed.value} was typed`)
      typed.at = 'server'
    }
  }

  /** When the app says that something isn't saved, the server must lack it: else the user would enter it once more. */
  private async checkDenial() {
    const [bill, another] = await this.colleague.read()
    if (bill && !another && [...this.lastValues].every(([{ of }, value]) => isSame(of(bill), value)))
      throw new Fault('He is told that something isn\'t saved, and the server has all of it')
  }

  private async checkPayment() {
    const [{ billPayment = [], receivableAmount, payableAmount }] = await this.colleague.read()
    const paid = billPayment.filter(({ fundAccountId }) => fundAccountId).reduce((sum, { paymentAmount }) => sum + Number(paymentAmount), 0)
    const due = Number(receivableAmount ?? payableAmount)
    if (Math.abs(paid) !== Math.abs(due))
      throw new Fault(`All was paid, and the server has ${paid} of ${due}`)
  }

  /** The app begins a new bill with what the first one lacks. From now on, only the new bill counts. */
  private async beginAnew() {
    const [first] = await this.colleague.turnFrom()
    this.forget(({ value }, { adds, of }) => !adds || isSame(of(first), value))
    this.givenUp = undefined
    this.isKnown = false
    this.isAnew = true
  }

  // What he does

  async begin() {
    const { page, kind, network, colleague } = this
    const { user, cat, figure, fields } = kind
    await colleague.logIn()
    await this.hear()
    await logIn(page, user)
    await network.watch(`${cat.baseUrl.slice(1)}/save`)
    await kind.enter(page)
    this.tell(`A new ${cat.name}: ${figure.name} ${figure.begun}`)
    for (const field of [figure, ...fields].filter(({ begun }) => begun))
      this.note(field, field.begun!)
  }

  private note(field: Field, value: string) {
    this.typed.set(field, { value, at: isNew(this.page) ? 'new bill' : 'saved bill' })
    this.lastValues.set(field, value)
  }

  private forget(isGone: (typed: Typed, field: Field) => boolean) {
    for (const [field, typed] of this.typed) {
      if (isGone(typed, field) && this.typed.delete(field))
        this.givenUp = field
    }
  }

  async change(field: Field, place = 0) {
    if (!await this.comeBack() || this.isAnew || (field.only && field.only !== (isNew(this.page) ? 'new' : 'saved')))
      return
    const values = field.values.filter(value => value !== this.lastValues.get(field))
    const value = values[place % values.length]
    this.tell(`${field.name} ${value}`)
    this.note(field, value)
    const { resets } = field
    if (resets)
      [...this.typed.keys()].filter(({ name }) => resets.includes(name)).forEach(other => this.typed.delete(other))
    await field.enter(this.page, value)
    await this.rest()
  }

  /** Taps a button that saves, or 保存 where the page lacks it. */
  async send(wanted: string, fates: Fate[] = [], { meanwhile = 'wait', ...road }: Road = {}) {
    const { page, kind, network } = this
    if (!await this.comeBack())
      return
    if (this.isAnew && !this.isKnown)
      await kind.payAnew?.(page)
    const button = await this.foot(wanted).count() ? wanted : '保存'
    const pays = button === '保存并结算'
    this.tell(button)
    this.said = []
    Object.assign(network, { fates: [...fates], patience: kind.canLeave && meanwhile === 'go back' ? 20 : 8, ...road })
    await tapFoot(page, button)
    if (pays) {
      await this.rest()
      this.tell('All in cash')
      await kind.pay!(page)
    }
    if (meanwhile !== 'wait')
      await page.waitForTimeout(DOUBLE_TAP)
    if (meanwhile === 'kill the app') {
      if (this.hearsSuccess())
        await this.check('After “…成功”')
      return this.kill()
    }
    if (meanwhile === 'go back')
      await this.back()
    await this.answer()
    // The app tells of a success before it leaves the page: wait until the page has gone.
    if (this.hearsSuccess())
      await expect(this.foot('保存')).toHaveCount(0, { timeout: 5000 }).catch(() => {})
    await this.rest()
    await this.judge(button, pays)
  }

  private async judge(button: string, pays: boolean) {
    if (this.hearsSuccess() || IS_STORED.test(pathOf(this.page))) {
      this.isKnown = true
      await this.check(this.hearsSuccess() ? 'After “…成功”' : `${button} led to the saved bill, and`)
      if (pays && !this.said.some(words => /没有保存/.test(words)))
        await this.checkPayment()
    }
    else if (this.said.length && await this.colleague.isClosed()) {
      this.tell('  He knows that it can\'t be changed any more')
      this.forget(({ at }) => at !== 'server')
    }
  }

  /** The phone keeps a new bill, but changes of a saved one are lost with the app. */
  async kill() {
    this.tell('The app is killed')
    await restart(this.page)
    this.forget(({ at }) => at === 'saved bill')
  }

  async back() {
    const isSaved = !isNew(this.page)
    this.tell('The back key')
    await pressBack(this.page)
    if (/确定/.test(await this.answer(true)) && isSaved)
      this.forget(({ at }) => at !== 'server')
  }

  async remark() {
    if (await this.colleague.remark())
      this.tell('A colleague saves a remark on it')
  }

  async sell() {
    if (await this.colleague.sell())
      this.tell('A colleague sells some of the same goods')
  }

  async approve() {
    if (await this.colleague.approve())
      this.tell('A colleague puts it into effect')
  }

  /** With a good network the user enters what he gave up last, and saves. Then the server must have everything. */
  async end() {
    this.tell('The network is well')
    if (this.givenUp)
      await this.change(this.givenUp)
    await this.send('保存')
    // What the first bill couldn't take has become a new one, which is still to be saved.
    if (this.isAnew && !this.isKnown)
      await this.send('保存')
    await settled(this.page).catch(() => settled(this.page))
    await this.check('In the end')
  }

  // How he finds back

  private foot = (button: string) => top(this.page).locator('.pub-suspend').getByText(button, { exact: true }).filter({ visible: true })

  private isListOpen = () => pathOf(this.page).split('?')[0] === this.kind.list.split('?')[0]

  /** Leads the user back to the page on which he can save his bill. Answers whether the bill can still be changed. */
  private async comeBack(): Promise<boolean> {
    const { page } = this
    for (let step = 0; step < 12; step++) {
      await this.answer()
      const path = pathOf(page)
      if (/settlement/.test(path) && !await this.foot('下一步').count()) {
        await pressBack(page)
        await this.answer(true)
      }
      else if (await this.foot('修改').count() && !await this.colleague.isClosed()) {
        await tapFoot(page, '修改')
      }
      else if (IS_STORED.test(path)) {
        this.isKnown = true
        return false
      }
      else if (await this.foot('保存').count()) {
        return true
      }
      else if (path && !(this.isKnown && this.isListOpen())) {
        await this.goOn()
      }
      else {
        await this.find()
      }
    }
    throw new Error(`He can't find back to his bill from ${pathOf(page).split('?')[0]}`)
  }

  private async goOn() {
    for (const button of ONWARDS) {
      if (await this.foot(button).count())
        return tapFoot(this.page, button)
    }
    const chosen = top(this.page).getByText(CHOSEN).filter({ visible: true })
    if (await chosen.count())
      return chosen.first().tap()
    await pressBack(this.page)
  }

  /** Where a new bill is begun, the one in progress is offered. If it isn't, it must be in the list. */
  private async find() {
    const { page, kind } = this
    if (!this.isKnown) {
      this.tell('He begins a new one')
      await openPage(page, kind.start)
      if (/继续/.test(await this.answer()))
        return
      // If the browser is at this address already, it may just show the page as it was left.
      await page.reload()
      if (/继续/.test(await this.answer()))
        return
    }
    this.isKnown = true
    const [bill] = await this.colleague.listed()
    if (!bill)
      throw new Fault('He comes back, and nothing is left of his bill')
    this.tell('He opens it from the list')
    if (!this.isListOpen())
      await openPage(page, kind.list)
    const box = top(page).locator('.pub-search input').first()
    await box.fill(bill.billNo)
    await box.press('Enter')
    await cards(page).filter({ hasText: bill.billNo }).tap()
  }
}
