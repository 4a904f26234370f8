// The programs that the test starts.
import {execFileSync, spawn} from 'node:child_process';
import {mkdtempSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {dirname, join} from 'node:path';
import {fileURLToPath} from 'node:url';

export const root = join(dirname(fileURLToPath(import.meta.url)), '../..');

// They end with the test, also after an error that nothing has caught.
const started = [];
process.on('exit', () => {
  for (const program of started) {
    try { process.kill(-program.pid); } catch {}  // it may have ended by itself
  }
});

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

// Returns what the desktop has saved of a player of some days: pairs of a file's name and text.
export function makeVeteransSaves() {
  const folder = mkdtempSync(join(tmpdir(), 'vale-veteran-')), script = join(folder, 'script');
  writeFileSync(script, 'start veteran\nskip 5d\nwait 5');
  execFileSync('build/vale', ['--headless', '--save', folder, '--script', script], {cwd: root, stdio: 'ignore'});
  const saves = ['preferences.json', 'server.json'].map(name => [name, readFileSync(join(folder, name), 'utf8')]);
  rmSync(folder, {recursive: true});
  return saves;
}
