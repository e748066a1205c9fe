/*
 * Starts the link service as an HTTP server that takes its settings from environment variables.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { linkService } from './service'

const {
  MINI_PROGRAMS,
  ORIGINS,
  PORT = '8080',
  ADDRESS = '127.0.0.1',
  WECHAT_URL = 'https://api.weixin.qq.com',
} = process.env

const words = (text = '') => text.match(/\S+/g) ?? []

/**
 * `wx-a:s1 wx-b:s2` becomes `{ 'wx-a': 's1', 'wx-b': 's2' }`.
 */
const secrets = Object.fromEntries(words(MINI_PROGRAMS).map(pair => pair.split(':')))
const service = linkService({
  secrets,
  origins: words(ORIGINS).map(origin => origin.replace(/\/+$/, '')),
  wechat: WECHAT_URL,
  log: console.info,
})

/**
 * With `PORT=0` the system picks a free port, so the message takes the real one from the server.
 */
const server = createServer(service).listen(Number(PORT), ADDRESS, () => {
  const { port } = server.address() as AddressInfo
  console.info(`Port ${port} makes links to ${Object.keys(secrets).join(', ') || 'no mini program'}`)
})
