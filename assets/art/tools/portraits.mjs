// node portraits.mjs ART_DIR
// Writes icons/opening/portrait_*.svg: the speakers of the opening, as their figures stand.
import fs from 'node:fs';
import path from 'node:path';
import { load, pose } from './rig.mjs';

const art = process.argv[2], folder = path.join(art, 'icons', 'opening');
const HERO = [-190, -470, 380, 480];
// Name: figure, animation, box around it, height of the picture, parts, look.
const portraits = {
  lark: ['prop_guide', 'idle', [-260, -560, 560, 570], 440],
  gloam: ['prop_villain', 'idle1', [-260, -540, 520, 550], 480],
  gloam_ablaze: ['prop_villain', 'idle2', [-440, -740, 880, 750], 400],
};
for (const who of ['boy', 'girl'])
  for (const outfit of ['legend', 'traveller'])
    portraits[`${who}_${outfit}`] = ['hero', 'idle', HERO, 480, /^(?!weapon)/, { skin: `${who}_${outfit}` }];

fs.mkdirSync(folder, { recursive: true });
for (const [name, [figure, animation, box, height, parts, look]] of Object.entries(portraits))
  fs.writeFileSync(path.join(folder, `portrait_${name}.svg`),
    `<svg xmlns="http://www.w3.org/2000/svg" width="${Math.round(height * box[2] / box[3])}" height="${height}" viewBox="${box.join(' ')}">` +
    `${pose(load(path.join(art, 'figures', figure)), animation, 0, parts, look)}</svg>\n`);
