// What `web/serve` does for others in the network, and on a machine where its port is taken.
import assert from 'node:assert/strict';
import {execFileSync, spawnSync} from 'node:child_process';
import {once} from 'node:events';
import {cpSync, mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync} from 'node:fs';
import {get} from 'node:http';
import {connect, createServer} from 'node:net';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {setTimeout as wait} from 'node:timers/promises';
import {root, start} from './programs.js';

export async function answersOddRequests(address) {
  const {port} = new URL(address);
  for (const [path, range, status] of [
    ['/index.html', 'bytes=0-9', 206],
    ['/index.html', 'bytes=5-2', 416],
    ['/index.html', 'bytes=99999999-999999999', 416],
    ['/a%00b', '', 404],
    ['/' + 'a'.repeat(300), '', 404],
    ['/..%2fserve', '', 404],
  ]) {
    const [reply] = await once(get({port, path, headers: {range}}), 'response');
    assert.equal(reply.resume().statusCode, status, `${path} ${range}`);
  }
}

export async function endsSilentConnections(address) {
  const connection = connect(new URL(address).port);
  await once(connection.resume(), 'close', {signal: AbortSignal.timeout(20e3)});
}

// A phone's line may rest in the middle of a file.
export async function waitsForSilentLine(address) {
  const program = readdirSync(join(root, 'build/web')).find(name => /^vale-.*\.wasm$/.test(name));
  const [reply] = await once(get(new URL(program, address)), 'response');
  await wait(13e3);
  let received = 0;
  for await (const piece of reply) received += piece.length;
  assert.equal(received, Number(reply.headers['content-length']));
}

// A neighbour may open more connections than the host can have.
export async function leavesRoomBesideNeighbour(address) {
  const {port} = new URL(address), neighbour = {host: '127.0.0.1', port, localAddress: '127.0.0.2', agent: false};
  const open = () => connect(neighbour).on('error', () => {}).resume();
  const connections = Array.from({length: 1300}, open);
  for (const each of connections) each.write('G');
  await once(get({port}), 'response', {signal: AbortSignal.timeout(5e3)});

  const countOpen = () => connections.filter(each => !each.destroyed).length;
  for (let i = 0; i < 50 && countOpen() > 40; ++i) await wait(100);
  assert.equal(countOpen(), 40);
  for (const each of connections) each.resetAndDestroy();
  await wait(1e3);
  await once(get(neighbour), 'response');
}

export async function staysAtItsPort(address) {
  const options = ['--port', new URL(address).port];
  assert(execFileSync('web/serve', options, {cwd: root, encoding: 'utf8', timeout: 20e3}).includes(address));
  const [, other] = await start('web/serve', [...options, '--account', address], /isn't here[^]*?(http:\S+)/);
  assert.notEqual(other, address);
}

// The host notes its port beside the page, so this one has a page of its own.
export async function returnsToItsFirstPort() {
  const folder = mkdtempSync(join(tmpdir(), 'vale-host-')), program = join(folder, 'web/serve');
  cpSync(join(root, 'web/serve'), program);
  mkdirSync(join(folder, 'build/web'), {recursive: true});
  writeFileSync(join(folder, 'build/web/index.html'), folder);
  const other = createServer(connection => connection.destroy()).on('error', () => {}).listen(8080, '127.0.0.1');
  const [address] = await start(program, [], /http:\S+/);
  other.close();
  const printed = execFileSync(program, {encoding: 'utf8', timeout: 20e3});
  assert(printed.startsWith(`On this machine: ${address}\n`), printed);
  rmSync(folder, {recursive: true});
}

export function refusesOddOptions() {
  for (const [option, value, advice] of [
    ['--port', '-1', 'from 0 to 65535'],
    ['--port', '65536', 'from 0 to 65535'],
    ['--account', 'localhost:8080', 'like http://'],
  ]) {
    const {status, stderr} = spawnSync('web/serve', [option, value], {cwd: root, encoding: 'utf8', timeout: 20e3});
    assert.equal(status, 2);
    assert(stderr.includes(advice), stderr);
  }
}
