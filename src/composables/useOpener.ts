import { ownPage } from './ownPage'

interface OpenedPage {
  getOpenerEventChannel: () => { emit: (event: string, ...values: unknown[]) => void }
}

/** Tells the page that opened this one, which listens by the `events` that it gave to `navigateTo`. */
export function useOpener() {
  // Taken while the page opens: in a browser it is lost once this page has opened another one.
  const opener = (ownPage() as unknown as OpenedPage).getOpenerEventChannel()
  return (event: string, ...values: unknown[]) => opener.emit(event, ...values)
}
