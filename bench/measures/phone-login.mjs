export const name = 'Phone: sent from the login to the home tab at rest, against an empty page'
export const unit = 'B'

async function homeTab(bench) {
  const phone = await bench.phone('app')
  await phone.start()
  await phone.at('login/login')
  const before = phone.windows.bytesSent
  await phone.tap('王建国')
  await phone.at('home/index')
  const sent = phone.windows.bytesSent - before
  await phone.stop()
  return sent
}

async function emptyPage(bench) {
  const phone = await bench.phone('plain')
  await phone.boot()
  phone.runApp()
  await phone.settled()
  const sent = phone.windows.bytesSent
  await phone.stop()
  return sent
}

export function sides(bench) {
  return { app: () => homeTab(bench), plain: () => emptyPage(bench) }
}
