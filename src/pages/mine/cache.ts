const KB = 1024

export function cacheText(bytes: number): string {
  if (bytes < KB)
    return `${bytes}B`
  if (bytes < KB * KB)
    return `${(bytes / KB).toFixed(1)}KB`
  return `${(bytes / KB / KB).toFixed(1)}M`
}
