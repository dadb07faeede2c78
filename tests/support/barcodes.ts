import { barcodeOf } from '../../backend/master/goods'

/** Of the big warehouse's numbered goods. */
export const bottleCode = (number: number) => `690${String(number).padStart(10, '0')}`

/** On the case of every flavour of one juice. */
export const SHARED_CODE = barcodeOf('蜜语果汁【】', '250ml', 1)

/** What a count lays over its scan box after the `first` codes, what is tapped there, and the line that comes of it. */
export const COVERS = [
  { cover: 'a question', first: [bottleCode(907), bottleCode(907)], answer: '确定', line: /907号.*数量:2瓶/ },
  { cover: 'the match page', first: [SHARED_CODE], answer: '葡萄味', line: /葡萄味.*数量:1箱/ },
]
