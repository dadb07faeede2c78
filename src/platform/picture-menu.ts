export interface PictureMenu {
  items: string[]
  color: string
  /** Gets the chosen entry, and the index of the picture on which the menu was opened. */
  choose: (item: string, index: number) => void
}
