// The web server for the browser that runs tests and benchmarks. It serves a folder of built scripts, and a page for
// each script.
import { once } from 'node:events';
import fs from 'node:fs';
import http from 'node:http';
import path from 'node:path';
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
  const server = http.createServer((request, response) => {
    const url = decodeURIComponent(new URL(request.url ?? '/', 'http://x').pathname);
    if (url.startsWith('/run/')) {
      response.setHeader('content-type', 'text/html');
      const script = `<script type=module src="/${url.slice(5)}"></script>`;
      response.end(`<!doctype html><meta charset=utf-8><body style="margin:0">${script}`);
      return;
    }
    if (url.startsWith('/silence')) {
      silent.set(url.slice(9), response);
      return;
    }
    if (url.startsWith('/answer/')) {
      silent.get(url.slice(8))?.end();
      response.end();
      return;
    }
    if (url.startsWith('/slow/')) {
      // at least 1 KB at a time, because browsers collect smaller amounts before they report them
      const timer = setInterval(() => response.write('a little'.repeat(200)), 50);
      setTimeout(
        () => {
          clearInterval(timer);
          response.end();
        },
        Number(url.slice(6)),
      );
      return;
    }
    if (url.startsWith('/status/')) {
      response.writeHead(Number(url.slice(8)), { 'content-type': 'text/plain' }).end('answer');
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
