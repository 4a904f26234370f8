// Finds where to tap by the names of the buttons, which the desktop's game lists.
import {execFileSync} from 'node:child_process';
import {mkdtempSync, readFileSync, rmSync, writeFileSync} from 'node:fs';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {root} from './programs.js';

// Returns the middle of a node in such a list.
export function placeOf(nodes, name) {
  const [x, y, width, height] = new RegExp(`/${name} .*?(\\d+),(\\d+) (\\d+)x(\\d+)`).exec(nodes).slice(1).map(Number);
  return [x + width / 2, y + height / 2];
}

// Plays the first minutes of a new player without a window, and returns the places of what is tapped in them.
export function findFirstPlaces() {
  const folder = mkdtempSync(join(tmpdir(), 'vale-places-'));
  const play = steps => {
    writeFileSync(`${folder}/script`, steps);
    execFileSync('build/vale', ['--headless', '--size', '412x892', '--save', folder, '--script', `${folder}/script`],
      {cwd: root, stdio: 'ignore'});
  };
  const find = (list, name) => placeOf(readFileSync(`${folder}/${list}`, 'utf8'), name);
  try {
    play(`until AccountInput
          set COMPLETE_MOVIE 1
          tap AgreeCheckbox
          type AccountInput "rowan"
          tap LoginBtn
          until RoleNameInputField
          wait 0.5
          tree ${folder}/character
          tap LoginBtn
          until MainScene
          wait 1
          tree ${folder}/field`);
    play(`until ServerMessageBtn
          wait 0.5
          tree ${folder}/login`);
    return {
      confirmCharacter: find('character', 'LoginBtn'),
      egg: find('field', 'Egg'),
      quest: find('field', 'goLabel'),
      play: find('login', 'ServerMessageBtn'),
    };
  } finally {
    rmSync(folder, {recursive: true, force: true});
  }
}
