import type { Area } from '../area'
import { currentViews } from './current'
import { home } from './home'
import { tasks } from './tasks'

export const reports: Area = {
  routes: [tasks, home],
  reports: currentViews,
}
