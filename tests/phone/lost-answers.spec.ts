import { idOf } from '../../backend/kit/make'
import { CATS } from '../../src/common/config/bills'
import { expect, test } from './rig'

const ADVANCE = idOf(CATS.ADVANCE_PAYMENT.code, '东桥食品批发', '下月货款')

for (const [lost, reaches] of [['answer', true], ['request', false]] as const) {
  test(`an advance takes effect once, though its ${lost} is lost`, async ({ phone }) => {
    await phone.logIn()
    await phone.open(`/pages/collection/info/info?strictMode=false&id=${ADVANCE}`)
    const restore = phone.network.intercept('receipts/active', async (_, pass) => {
      restore()
      if (reaches)
        await pass()
      throw new Error('no network')
    })
    await phone.tapFoot('生效')
    if (!reaches) {
      await phone.tap('知道了')
      await phone.tapFoot('生效')
    }
    await phone.see('取消生效')
    expect(phone.network.requests.filter(({ url }) => url.includes('receipts/active'))).toHaveLength(reaches ? 1 : 2)
  })
}
