// What `web/serve` does for others in the network, and on a machine where its port is taken.
import assert from 'node:assert/strict';
import {execFileSync} from 'node:child_process';
import {once} from 'node:events';
import {get} from 'node:http';
import {connect} from 'node:net';
import {root, start} from './programs.js';

export async function answersOddRequests(address) {
  const {port} = new URL(address);
  for (const [path, range, status] of [
    ['/page.js', 'bytes=0-9', 206],
    ['/page.js', 'bytes=5-2', 416],
    ['/page.js', 'bytes=99999999-999999999', 416],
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

export async function staysAtItsPort(address) {
  const options = ['--port', new URL(address).port];
  assert(execFileSync('web/serve', options, {cwd: root, encoding: 'utf8', timeout: 20e3}).includes(address));
  const [, other] = await start('web/serve', [...options, '--account', address], /isn't here[^]*?(http:\S+)/);
  assert.notEqual(other, address);
}
