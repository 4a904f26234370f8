// node portraits.mjs ART_DIR
// Writes icons/dungeons/lair_*.svg: the devil lair's monsters, small enough for a list.
import fs from 'node:fs';
import path from 'node:path';
import { load, pose } from './rig.mjs';

const art = process.argv[2];
// The side of the square around each figure.
const sides = { bat: 400, crab: 380, golem: 380, ram: 350, dragon: 420, yeti: 400, serpent: 680, demonking: 680 };
for (const [name, side] of Object.entries(sides))
  fs.writeFileSync(path.join(art, 'icons', 'dungeons', `lair_${name}.svg`),
    `<svg xmlns="http://www.w3.org/2000/svg" width="160" height="160" viewBox="${-side / 2} ${20 - side} ${side} ${side}">${pose(load(path.join(art, 'figures', name)), 'idle', 0)}</svg>\n`);
