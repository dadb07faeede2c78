const channelsOf = word => [word & 255, word >> 8 & 255, word >> 16 & 255, word >>> 24]

/**
 * Finds the colours that stand best for an image (median cut).
 * Answers them as [red, green, blue, alpha] and, for each pixel, the index of its colour.
 */
export function reduceColours(pixels, limit) {
  const words = new Uint32Array(pixels.buffer, pixels.byteOffset, pixels.length / 4)
  const counts = new Map()
  for (const word of words)
    counts.set(word, (counts.get(word) ?? 0) + 1)

  const colours = [...counts].map(([word, count]) => ({ word, count, channels: channelsOf(word) }))
  const groups = [groupOf(colours)]
  while (groups.length < limit) {
    const widest = groups.reduce((best, group) => group.weight > best.weight ? group : best)
    if (!widest.weight)
      break
    groups.splice(groups.indexOf(widest), 1, ...halves(widest).map(groupOf))
  }

  const indexOf = new Map(groups.flatMap((group, index) => group.colours.map(({ word }) => [word, index])))
  return { palette: groups.map(mean), indexes: Uint8Array.from(words, word => indexOf.get(word)) }
}

const sum = (colours, value) => colours.reduce((total, colour) => total + value(colour), 0)

/** A group's weight says how much a division would help: it grows with the spread of its colours and the number of their pixels. */
function groupOf(colours) {
  const spreads = [0, 1, 2, 3].map((channel) => {
    const values = colours.map(({ channels }) => channels[channel])
    return values.reduce((a, b) => Math.max(a, b)) - values.reduce((a, b) => Math.min(a, b))
  })
  const spread = Math.max(...spreads)
  return { colours, channel: spreads.indexOf(spread), weight: spread * Math.sqrt(sum(colours, ({ count }) => count)) }
}

function halves({ colours, channel }) {
  const sorted = colours.toSorted((a, b) => a.channels[channel] - b.channels[channel] || a.word - b.word)
  const half = sum(sorted, ({ count }) => count) / 2
  let [cut, passed] = [0, 0]
  while (passed < half)
    passed += sorted[cut++].count
  cut = Math.min(Math.max(cut, 1), sorted.length - 1)
  return [sorted.slice(0, cut), sorted.slice(cut)]
}

function mean({ colours }) {
  const total = sum(colours, ({ count }) => count)
  return [0, 1, 2, 3].map(channel => Math.round(sum(colours, ({ channels, count }) => channels[channel] * count) / total))
}
