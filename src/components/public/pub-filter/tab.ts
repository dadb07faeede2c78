/** A tab of a filter bar. Its label is `text`, or the field that the bar's `fields` name. */
export interface FilterTab {
  text?: string
  disabled?: boolean
  /** A filter of this tab is in effect. */
  active?: boolean
  /** false: the panel has no "清空" and "确定". */
  showFoot?: boolean
  /** false: the panel has no "确定". */
  showFootConfirm?: boolean
}

/** The tab that an event is about. On `hide`, `index` is -1 and `item` is missing. */
export interface TabEvent {
  index: number
  item?: FilterTab
}
