// The programs that the test starts.
import {spawn} from 'node:child_process';
import {dirname, join} from 'node:path';
import {fileURLToPath} from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '../..');
const started = [];

// Starts a program, and returns what of its output fits the pattern.
export async function start(command, options, pattern) {
  const program = spawn(command, options, {cwd: root, detached: true, stdio: ['ignore', 'pipe', 'pipe'],
    env: {...process.env, SDL_VIDEODRIVER: 'x11', SDL_AUDIODRIVER: 'dummy'}});
  started.push(program);
  let printed = '';
  return new Promise((found, failed) => {
    const read = text => {
      const match = pattern.exec(printed += text);
      if (match) found(match);
    };
    program.stdout.on('data', read);
    program.stderr.on('data', read);
    program.on('exit', () => failed(new Error(`${command} ended early: ${printed}`)));
  });
}

export async function servePage(...options) {
  return (await start('web/serve', ['--port', '0', ...options], /http:\S+/))[0];
}

export function endPrograms() {
  for (const program of started) {
    program.removeAllListeners('exit');
    try { process.kill(-program.pid); } catch {}  // it may have ended by itself
  }
}
