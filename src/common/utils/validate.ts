/** A mainland mobile number, as text or number. */
export function isMobile(value: unknown): boolean {
  return /^1\d{10}$/.test(String(value))
}
