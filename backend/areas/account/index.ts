import type { Area } from '../area'
import { company } from './company'
import { materials } from './materials'
import { notices } from './notices'
import { settings } from './settings'
import { setup } from './setup'
import { system } from './system'
import { toDos } from './toDos'
import { web } from './web'

export const account: Area = {
  routes: [company, setup, materials, settings, toDos, notices, system],
  openRoutes: [web],
}
