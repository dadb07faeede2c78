interface Greeting {
  /** From the first time of day to just before the second. */
  times: string
  title: string
  content: string
  /** Its picture in static/img/home. */
  img: string
}

export const GREETINGS: Greeting[] = [
  { times: '06:00-09:30', title: '早安!', content: '清晨的问候，送给最勤奋的你，愿你拥有美好的一天。', img: 'morning' },
  { times: '09:30-12:00', title: '上午好!', content: '祝你心情如诗，生活如画，工作如歌。', img: 'forenoon' },
  { times: '12:00-14:00', title: '中午好!', content: '忙了一上午，吃顿好饭，歇一会儿再出发。', img: 'noon' },
  { times: '14:00-18:00', title: '下午好!', content: '每一单都算数，喝口水，继续加油。', img: 'afternoon' },
  { times: '18:00-24:00', title: '晚上好!', content: '今天辛苦了，早点收工，好好休息。', img: 'evening' },
]

/** The greeting for a time of day such as "09:30"; none in the small hours. */
export function greetingAt(time: string): Greeting | undefined {
  return GREETINGS.find(({ times }) => {
    const [start, end] = times.split('-')
    return start <= time && time < end
  })
}
