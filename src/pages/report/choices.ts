import type { SelectorOption } from '@/components/public/pub-selector/choice'

export const idsOf = (chosen?: Pick<SelectorOption, 'id'>[]) => chosen?.map(({ id }) => id)

export const namesOf = (chosen?: Pick<SelectorOption, 'name'>[]) => chosen?.map(({ name }) => name)

/** Asks by what a report is to be grouped. A sheet that is closed changes nothing. */
export function askDimension<Dimension extends { text: string }>(dimensions: Dimension[], take: (chosen: Dimension) => void): void {
  uni.showActionSheet({
    title: '统计维度',
    itemList: dimensions.map(({ text }) => text),
    success: ({ tapIndex }) => take(dimensions[tapIndex]),
    fail() {},
  })
}
