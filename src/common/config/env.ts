interface EndpointSet {
  baseUrl: string
  manageUrl: string
  mqttUrl: string
  printUrl: string
  mallUrl: string
  h5Url: string
  payUrl: string
}

export type HostKey = keyof EndpointSet

const settings: Record<string, string | undefined> = import.meta.env

/** Hosts are settings of the deployment; without one the app talks to the address that served it. */
export function businessHost(environment: string): string {
  return settings[`VITE_${environment.toUpperCase().replace('PROD', 'PRO')}_HOST`] ?? ''
}

function endpoints(setting: string): EndpointSet {
  const business = businessHost(setting)
  const management = settings[`VITE_${setting}_MANAGE_HOST`] || business
  return {
    baseUrl: `${business}/api/v1/biz/`,
    manageUrl: `${management}/api/v1/biz/`,
    mqttUrl: `${business.replace(/^\w+:\/\//, '')}/mqtt`,
    printUrl: `${business}/api/v1/print/`,
    mallUrl: `${business}/prod-api/Api/Web/`,
    h5Url: `${business}/mbiz/`,
    payUrl: `${business}/mbiz/payment`,
  }
}

const production = endpoints('PRO')

export const ENDPOINTS: Record<string, EndpointSet> = {
  dev: endpoints('DEV'),
  sit: endpoints('SIT'),
  uat: endpoints('UAT'),
  pre: endpoints('PRE'),
  pro: production,
  prod: production,
}
