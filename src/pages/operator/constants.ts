import type { Operator } from '@/api/operator'

export const LIST_PAGE = 'pages/operator/list/list'
export const EDIT_PAGE = '/pages/operator/edit/edit'
export const INFO_URL = '/pages/operator/info/info?strictMode=false'

/** Told when an operator has been added or changed, or may have been. */
export const OPERATOR_SAVED = 'operatorInfoGetData'
/** Tells the info page that the stored operator has changed. */
export const OPERATOR_UPDATED = 'operatorInfoUpdate'

export const isAdministrator = ({ userType }: Pick<Operator, 'userType'>) => String(userType) === '100'
