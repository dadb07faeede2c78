export type HelpItem = [title: string, meaning: string]

export function helpItem([title, meaning]: HelpItem, number: number): string {
  return `<p><b>${number}、${title}：</b></p><p style="margin-bottom: 8px">${meaning}</p>`
}

export const numberedHelp = (items: HelpItem[]) => items.map((item, index) => helpItem(item, index + 1)).join('')
