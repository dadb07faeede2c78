import type { TodayFilter } from '@/api/visit'

export type VisitTab = 'today' | 'all' | 'filter'

export interface TodayChoice {
  text: string
  query: Pick<TodayFilter, 'isVisit' | 'isSkip'>
}

export const TODAY_CHOICES: TodayChoice[] = [
  { text: '今日需拜访', query: { isVisit: null, isSkip: null } },
  { text: '今日已拜访', query: { isVisit: true, isSkip: null } },
  { text: '今日未拜访', query: { isVisit: false, isSkip: null } },
  { text: '跳店', query: { isVisit: null, isSkip: true } },
]
