// The web server for the browser that runs tests and benchmarks. It serves a folder of built scripts, and a page for
// each script.
import { once } from 'node:events';
import fs from 'node:fs';
import http from 'node:http';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { WebSocketServer } from 'ws';

/**
 * Starts the server. Besides files, it has these paths:
 * `/run/a/b.js`: a page that only runs this script.
 * `/status/500`: a response with this status.
 * `/silence`: no response. `/silence/name` responds when `/answer/name` is requested.
 * `/slow/500`: a little data again and again, for 500 ms.
 * Sockets: `/echo` returns each message. `/echo/500` breaks the connection after 500 bytes.
 */
export async function serve(root) {
  const silent = new Map();
  /** The responses to all paths that aren't files, by the path's first part. They receive its other parts. */
  const responses = {
    run(response, script) {
      response.setHeader('content-type', 'text/html');
      const tag = `<script type=module src="/${script}"></script>`;
      response.end(`<!doctype html><meta charset=utf-8><body style="margin:0">${tag}`);
    },
    status: (response, code) => response.writeHead(Number(code), { 'content-type': 'text/plain' }).end('answer'),
    silence: (response, name) => silent.set(name, response),
    answer(response, name) {
      silent.get(name)?.end();
      response.end();
    },
    async slow(response, duration) {
      // at least 1 KB at a time, because browsers collect smaller amounts before they report them
      const timer = setInterval(() => response.write('a little'.repeat(200)), 50);
      await setTimeout(Number(duration));
      clearInterval(timer);
      response.end();
    },
  };
  const server = http.createServer((request, response) => {
    const url = decodeURIComponent(new URL(request.url ?? '/', 'http://x').pathname);
    const [, first, others = ''] = /^\/(\w+)(?:\/(.*))?$/.exec(url) ?? [];
    if (Object.hasOwn(responses, first ?? '')) {
      responses[first](response, others);
      return;
    }
    const file = path.join(root, url);
    if (!file.startsWith(root + path.sep) || !fs.existsSync(file)) {
      response.writeHead(404).end();
      return;
    }
    response.writeHead(200, {
      'content-type': file.endsWith('.js') ? 'text/javascript' : 'application/octet-stream',
      'cache-control': 'max-age=600',
    });
    fs.createReadStream(file).pipe(response);
  });
  new WebSocketServer({ server }).on('connection', (socket, { url }) => {
    let left = Number(url.split('/')[2] ?? Number.POSITIVE_INFINITY);
    socket.on('message', (data, binary) => {
      left -= data.length;
      if (left < 0) socket.terminate();
      else socket.send(data, { binary });
    });
  });
  await once(server.listen(0, '127.0.0.1'), 'listening');
  const { port } = /** @type {import('node:net').AddressInfo} */ (server.address());
  return { base: `http://127.0.0.1:${port}`, close: () => server.close() };
}
