// Serves a folder of built scripts, and for each script a page that runs it, to the browser that tests and benchmarks drive.
import fs from 'node:fs';
import http from 'node:http';
import path from 'node:path';
import { WebSocketServer } from 'ws';

/** `/run/a/b.js` is a page with nothing but that script, `/status/500` an answer with that status, `/silence` never answers,
 *  `/silence/name` once somebody asks for `/answer/name`, `/slow/500` a little all the time for so many ms.
 *  Sockets: `/echo` sends each message back, `/echo/500` so many bytes; what comes after them breaks the connection. */
export async function serve(root) {
  const silent = new Map();
  const server = http.createServer((request, response) => {
    const url = decodeURIComponent(new URL(request.url, 'http://x').pathname);
    if (url.startsWith('/run/')) {
      response.setHeader('content-type', 'text/html');
      response.end(
        `<!doctype html><meta charset=utf-8><body style="margin:0"><script type=module src="/${url.slice(5)}"></script>`,
      );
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
      const timer = setInterval(() => response.write('a little'.repeat(200)), 50); // browsers keep back less than 1 KB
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
  await new Promise((ok) => server.listen(0, '127.0.0.1', ok));
  return { base: `http://127.0.0.1:${server.address().port}`, close: () => server.close() };
}
