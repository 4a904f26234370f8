// node heads.mjs ART_DIR
// Writes icons/head_*.svg: the faces of figures, for tabs and portraits.
import fs from 'node:fs';
import path from 'node:path';
import { load, pose } from './rig.mjs';

const art = process.argv[2];
const HERO = [/^(hair|head|eyes)/, '-116 -386 226 226'];
const heads = { hero: ['hero', ...HERO], heroine: ['hero', ...HERO, { skin: 'girl_traveller' }], dragon: ['dragon', /^(head|horns|eyes)/, '-104 -398 226 226'] };
for (const [name, [figure, parts, box, look]] of Object.entries(heads))
  fs.writeFileSync(path.join(art, 'icons', `head_${name}.svg`),
    `<svg xmlns="http://www.w3.org/2000/svg" width="128" height="128" viewBox="${box}">${pose(load(path.join(art, 'figures', figure)), 'idle', 0, parts, look)}</svg>\n`);
