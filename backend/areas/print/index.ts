import type { Area } from '../area'
import { printServer, printSetup, sharedBills } from './billFiles'

export const print: Area = {
  routes: [printSetup],
  openRoutes: [printServer, sharedBills],
}
