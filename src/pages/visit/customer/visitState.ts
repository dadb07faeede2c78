import type { VisitState } from '@/api/visit'

/** Told when the user has signed in or out, or passed a customer by. */
export const VISIT_CHANGED = 'updateCustomerList'

export const isOpen = ({ isCheckIn, isSignOut }: VisitState) => Boolean(isCheckIn && !isSignOut)

/** What can be done at a customer's today. */
export function offeredActions(state: VisitState, maySignAgain = false) {
  const isUntouched = !state.isCheckIn && !state.isSkip
  return { signIn: maySignAgain ? !isOpen(state) : isUntouched, signOut: isOpen(state), skip: isUntouched }
}
