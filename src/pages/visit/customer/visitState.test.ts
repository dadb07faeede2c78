import { expect, it } from 'vitest'
import { offeredActions } from './visitState'

it.each([
  ['not visited', {}, 'signIn skip', 'signIn skip'],
  ['signed in', { isCheckIn: true }, 'signOut', 'signOut'],
  ['signed out', { isCheckIn: true, isSignOut: true }, '', 'signIn'],
  ['skipped', { isSkip: true }, '', 'signIn'],
])('offers what is left to do at a customer who is %s', (_, state, once, severalTimes) => {
  const offered = (maySignAgain: boolean) => Object.entries(offeredActions(state, maySignAgain)).flatMap(([name, isOn]) => isOn ? name : []).join(' ')
  expect([offered(false), offered(true)]).toEqual([once, severalTimes])
})
