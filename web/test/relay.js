// A host between the browser and the page's own, which may answer in another way.
import {createServer, request} from 'node:http';

export function pass(answer, reply) {
  reply.writeHead(answer.statusCode, answer.headers);
  answer.pipe(reply);
}

// Returns the address of such a host. `respond` gets each answer, the reply that it becomes, and the file's address.
export async function relay(page, respond) {
  const server = createServer((asked, reply) => {
    request(new URL(asked.url, page), {headers: asked.headers}, answer => respond(answer, reply, asked.url)).end();
  });
  await new Promise(done => server.listen(0, '127.0.0.1', done));
  return `http://localhost:${server.address().port}/`;
}

async function sendHalf(answer, reply, whenSent) {
  const body = Buffer.concat(await answer.toArray());
  reply.writeHead(answer.statusCode, answer.headers);
  reply.write(body.subarray(0, body.length >> 1), whenSent);
}

// What may happen to an answer on its way.
export const faults = {
  'a break': (answer, reply) => sendHalf(answer, reply, () => reply.destroy()),
  'a silence': (answer, reply) => sendHalf(answer, reply),
  'a 503': (answer, reply) => {
    answer.resume();
    reply.writeHead(503).end('busy');
  },
  'a login page': (answer, reply) => {
    answer.resume();
    reply.writeHead(200, {'Content-Type': 'text/html'}).end('<title>Free Wi-Fi</title>');
  },
};
