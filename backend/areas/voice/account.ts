/** Made up: only the development back end knows it. */
export const SAMPLE_ACCOUNT = {
  appId: '0a1b2c3d',
  apiKey: '00112233445566778899aabbccddeeff',
  apiSecret: 'SampleSecretForDevelopmentOnly00',
}
