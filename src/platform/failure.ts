/** A failure in the form in which the platform reports its own. */
export class PlatformFailure extends Error {
  constructor(readonly errMsg: string) {
    super(errMsg)
  }
}
