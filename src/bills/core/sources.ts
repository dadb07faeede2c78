/** `dataSourceType` of a bill that somebody has entered. Any other was made from a document. */
export const ENTERED = { PC: 20, APP: 25, CAR: 26, VISIT: 27 } as const

/** How the header of a bill says that it was entered in the app. */
export const FROM_APP = { dataSourceType: ENTERED.APP, dataSourceTypeName: 'APP录入' }
