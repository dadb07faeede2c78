/** The package's own types can't be reached through its exports. */
declare module 'solarlunar' {
  interface LunarDay {
    lMonth: number
    lDay: number
    monthCn: string
    dayCn: string
    isLeap: boolean
    /** The solar term that begins on the day, or an empty text. */
    term: string
  }

  const solarLunar: {
    solar2lunar: (year: number, month: number, day: number) => LunarDay | -1
  }
  export default solarLunar
}
