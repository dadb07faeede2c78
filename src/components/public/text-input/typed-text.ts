/** What an input holds at the moment of its event: its model follows a moment later. */
export function typedText(event: Event): string {
  return (event as unknown as { detail: { value: string } }).detail.value
}
