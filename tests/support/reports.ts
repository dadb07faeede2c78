const WARNING_LOG = '/anno/realm/record/log/warn'
const CAUGHT_BY_THE_APP = '全局捕获'

/**
 * What a component throws never gets as far as the browser or the engine: the app catches it and
 * posts it to its warning log. Tells the error if a request is such a report.
 */
export function reportedError(url: string, body?: string | null): string | undefined {
  if (!url.includes(WARNING_LOG))
    return
  const report = `${decodeURIComponent(url.slice(url.indexOf(WARNING_LOG) + WARNING_LOG.length))} ${body ?? ''}`
  return report.includes(CAUGHT_BY_THE_APP) ? `reported: ${report.replace(/\\+n/g, '\n')}` : undefined
}
