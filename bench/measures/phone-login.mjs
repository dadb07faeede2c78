import { loadWords } from '../phone.mjs'

export const name = 'Phone: sent from the login to the home tab at rest, against an empty page'
export const unit = 'B'

async function end(phone, before = 0) {
  const { bytesSent } = phone.windows
  await phone.putAway()
  await phone.page.context().close()
  return bytesSent - before
}

async function homeTab(bench) {
  const { expect, openPage, settled, text } = await loadWords()
  const phone = await bench.phone('app')
  await openPage(phone.page, 'pages/system/login/login')
  const before = phone.windows.bytesSent
  await text(phone.page, '王建国').tap()
  await expect(phone.page).toHaveURL(/home\/index/)
  await settled(phone.page)
  return end(phone, before)
}

async function emptyPage(bench) {
  const phone = await bench.phone('plain')
  await phone.start()
  return end(phone)
}

export function sides(bench) {
  return { app: () => homeTab(bench), plain: () => emptyPage(bench) }
}
