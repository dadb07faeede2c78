import type { Page } from '@playwright/test'
import { mapValues, round } from 'es-toolkit'
import { logIn, test, top } from '../support/app'
import { companyFigures, debtOf, receiveAll, salesOf, stockOf } from '../support/day/books'
import { addGoods, buy } from '../support/day/buying'
import { collect, driveOff, finishTrip, takeBack } from '../support/day/driving'
import { expect, passPhoneTo } from '../support/day/phone'
import { addCustomer, approveSale, sellFromOrder, takeOrder } from '../support/day/selling'
import { assignTask, bookDifference, count, pick, transfer } from '../support/day/warehouse'

const [OWNER, BUYER, KEEPER, SALESMAN, DRIVER, CASHIER] = ['王建国', '何静', '卫东', '吴桂兰', '沈磊', '施敏']

const tea = { name: '青梅绿茶', bottlesPerCase: 12, cost: 28.2, price: 42 }
const shop = { name: '桂花巷小卖部', paysPercent: 95 }

const cases = { bought: 20, moved: 8, ordered: 6, sold: 5 }
const bottles = { returned: 4, missing: 1 }
const atTheDoor = { cash: 100, letOff: 0.2 }

// What the books must show in the evening, worked out here without any code of the app or its back end.

const inBottles = (cases: number) => cases * tea.bottlesPerCase
const atCost = (bottles: number) => round(bottles * tea.cost / tea.bottlesPerCase, 2)
const forShop = (bottles: number) => round(bottles * tea.price / tea.bottlesPerCase * shop.paysPercent / 100, 2)

const kept = inBottles(cases.sold) - bottles.returned
const grossProfit = round(forShop(kept) - atCost(kept), 2)
const rest = round(forShop(kept) - atTheDoor.cash - atTheDoor.letOff, 2)
const onTheShelf = inBottles(cases.moved) - kept - bottles.missing
const inTheEast = inBottles(cases.bought - cases.moved)

function turnOf(page: Page, person: string, what: string, work: () => Promise<void>) {
  return test.step(`${person} ${what}`, async () => {
    await passPhoneTo(page, person)
    await work()
  })
}

test.use({ actionTimeout: 30_000 })

test('one day: goods come in, are sold, brought, paid and counted, and in the evening the books say so', async ({ page }) => {
  test.setTimeout(15 * 60_000)

  const morning = await test.step(`${OWNER} looks at the books`, async () => {
    await logIn(page, OWNER)
    return companyFigures(page)
  })

  await turnOf(page, BUYER, 'takes up a new tea, and buys it for the east warehouse', async () => {
    await addGoods(page, tea)
    await buy(page, tea.name, cases.bought, '城东仓')
  })

  await turnOf(page, KEEPER, 'fetches some of it to the main warehouse', async () => {
    await transfer(page, tea.name, cases.moved, '城东仓', '主仓库')
  })

  await turnOf(page, SALESMAN, 'wins a new shop, takes its order, and sells most of that', async () => {
    await addCustomer(page, shop)
    await takeOrder(page, shop.name, tea.name, cases.ordered)
    await sellFromOrder(page, shop.name, cases.sold)
  })

  await turnOf(page, OWNER, 'approves the sale', async () => {
    await approveSale(page, shop.name)
  })

  await turnOf(page, KEEPER, 'picks it', async () => {
    await assignTask(page, tea.name, KEEPER)
    await pick(page, tea.name, cases.sold)
  })

  await turnOf(page, DRIVER, 'brings it, takes some bottles back, and is paid in part', async () => {
    await driveOff(page, shop.name)
    await takeBack(page, tea.name, bottles.returned)
    await collect(page, atTheDoor.cash, atTheDoor.letOff)
    await finishTrip(page)
  })

  await turnOf(page, CASHIER, 'receives the rest', async () => {
    expect(await debtOf(page, shop.name)).toBe(rest)
    await receiveAll(page, shop.name)
  })

  await turnOf(page, KEEPER, 'counts the tea, and misses a bottle', async () => {
    await count(page, tea.name, onTheShelf)
    await expect(top(page)).toContainText(new RegExp(`盈亏数量\\s*-${bottles.missing}瓶`))
    await bookDifference(page)
  })

  await turnOf(page, OWNER, 'finds the day in the books', async () => {
    expect(await stockOf(page, tea.name)).toEqual({ bottles: { 主仓库: onTheShelf, 城东仓: inTheEast }, worth: atCost(onTheShelf + inTheEast) })
    expect(await debtOf(page, shop.name)).toBe(0)
    expect(await salesOf(page, '按商品', tea.name)).toEqual({ amount: forShop(kept), grossProfit })
    expect(await salesOf(page, '按客户', shop.name)).toEqual({ amount: forShop(kept), grossProfit })

    const evening = await companyFigures(page)
    expect(mapValues(evening, (figure, name) => round(figure - morning[name], 2))).toEqual({
      sales: forShop(kept),
      costOfSales: atCost(kept),
      letOff: atTheDoor.letOff,
      losses: atCost(bottles.missing),
      profit: round(grossProfit - atTheDoor.letOff - atCost(bottles.missing), 2),
      funds: atTheDoor.cash + rest,
      owedToUs: 0,
      owedByUs: atCost(inBottles(cases.bought)),
    })
  })
})
