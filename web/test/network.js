// The way from the page to a server in another process. That server refuses web pages, so requests
// go on without the page's name. The way can be cut.
import {createServer, request} from 'node:http';
import {connect} from 'node:net';

export class Network {
  // `server` is the port that the server listens on.
  static async to(server) {
    const network = new Network();
    network.server = server;
    network.sockets = new Set();
    network.isCut = false;
    network.http = createServer((asked, reply) => network.forward(asked, reply));
    network.http.on('upgrade', (asked, socket, head) => network.join(asked, socket, head));
    network.http.on('connection', socket => {
      if (network.isCut) return socket.destroy();
      network.sockets.add(socket);
      socket.on('close', () => network.sockets.delete(socket));
      socket.on('error', () => {});
    });
    await new Promise(done => network.http.listen(0, '127.0.0.1', done));
    network.port = network.http.address().port;
    return network;
  }

  forward(asked, reply) {
    const allowed = {'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*'};
    if (asked.method === 'OPTIONS') return reply.writeHead(204, allowed).end();
    const {origin, referer, ...headers} = asked.headers;
    const forwarded = request({port: this.server, method: asked.method, path: asked.url, headers}, async answer => {
      let text = '';
      for await (const piece of answer.setEncoding('utf8')) text += piece;
      // The list of servers names the game server's port.
      reply.writeHead(answer.statusCode, allowed).end(text.replaceAll(String(this.server), String(this.port)));
    });
    forwarded.on('error', () => reply.destroy());
    asked.pipe(forwarded);
  }

  join(asked, socket, head) {
    const server = connect(this.server, '127.0.0.1');
    const lines = [`GET ${asked.url} HTTP/1.1`];
    for (const [name, value] of Object.entries(asked.headers)) if (name !== 'origin') lines.push(`${name}: ${value}`);
    server.write(lines.join('\r\n') + '\r\n\r\n');
    server.write(head);
    server.pipe(socket).pipe(server);
    for (const end of [server, socket]) {
      end.on('error', () => {});
      end.on('close', () => { server.destroy(); socket.destroy(); });
    }
  }

  cut() {
    this.isCut = true;
    for (const socket of this.sockets) socket.destroy();
  }
  restore() { this.isCut = false; }
  close() {
    this.cut();
    this.http.close();
  }
}
