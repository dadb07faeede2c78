import type { Area } from '../area'
import { customerLists } from './customerLists'
import { notes } from './notes'
import { plans } from './plans'
import { dueRevisits, revisits } from './revisits'
import { signing } from './signing'
import { tracks } from './tracks'

export const visits: Area = {
  routes: [plans, customerLists, signing, tracks, notes, revisits],
  toDos: dueRevisits,
}
