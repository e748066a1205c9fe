import { networkInterfaces } from 'node:os'
import { parseArgs } from 'node:util'
import { startSandbox } from './index'

const { values } = parseArgs({
  options: { port: { type: 'string', default: '5173' }, app: { type: 'string', default: 'dev' } },
})
const { url } = await startSandbox({ port: Number(values.port), app: values.app as 'dev' | 'dist' | 'none' })

const addresses = Object.values(networkInterfaces()).flatMap(found => found ?? [])
const outside = addresses.filter(({ family, internal }) => family === 'IPv4' && !internal)

console.info(`
  App       ${url}
${outside.map(({ address }) => `  Phone     ${url.replace('localhost', address)}\n`).join('')}\
  Sandbox   ${url}/sandbox
  Login     13800000001, password demo1234 or SMS code 123456
`)
