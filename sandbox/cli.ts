/*
 * Starts the sandbox from the command line, moving up from the wanted port until one is free, then
 * prints the addresses for this computer and for phones.
 */
import { networkInterfaces } from 'node:os'
import { parseArgs } from 'node:util'
import { startSandbox } from './index'
import { keepLogins } from './members'

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: '5173' },
    app: { type: 'string', default: 'dev' },
    logins: { type: 'string' },
  },
})
if (values.logins) keepLogins(values.logins)
const { app } = values

/** Starts on this port or, if it is in use, on the next free one. */
const start = (port: number): ReturnType<typeof startSandbox> =>
  startSandbox({ port, app, compress: true }).catch(error => {
    // With 5173 in use, the next try is 5174; any other error ends the start.
    if (error.code !== 'EADDRINUSE') throw error
    return start(port + 1)
  })

const { url } = await start(Number(values.port))

const addresses = Object.values(networkInterfaces()).flatMap(found => found ?? [])
/**
 * Leaves out loopback and IPv6. Each address that remains replaces `localhost` in a Phone line of
 * its own; with none, no such line appears.
 */
const outside = addresses.filter(({ family, internal }) => family === 'IPv4' && !internal)

console.info(`
  App       ${url}
${outside.map(({ address }) => `  Phone     ${url.replace('localhost', address)}\n`).join('')}\
  Sandbox   ${url}/sandbox
  Login     13800000001, password demo1234 or SMS code 123456
`)
