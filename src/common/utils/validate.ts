/** A mainland mobile number, as text or number. */
export function isMobile(value: unknown): boolean {
  return /^1\d{10}$/.test(String(value))
}

/** Neither missing nor left empty; 0 is a value too. */
export function isPresent<Value>(value: Value): value is NonNullable<Value> {
  return value !== undefined && value !== null && value !== ''
}
