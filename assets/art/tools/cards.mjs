// node cards.mjs ART_DIR
// Writes icons/monstermanual/: the monsters as their cards show them, and the rare kinds of the collections.
import fs from 'node:fs';
import path from 'node:path';
import { onRamp } from './dye.mjs';
import { load, pose } from './rig.mjs';

const art = process.argv[2];
// The side of the square around each figure, and how far the figure stands right of its middle.
const squares = { thistle: [330, 0], lion: [350, -10], acorn: [420, 0], golem: [400, 0], bat: [440, 0], snail: [370, 0], frog: [370, 10], heron: [460, 25],
  penguin: [340, 0], yeti: [420, 0], crab: [450, 0], ram: [370, -10], treant: [730, 20], giant: [700, -25], serpent: [730, 20], demonking: [730, 0], dragonking: [840, 10], dragon: [430, 5] };
const rareKinds = {
  golden: [['#3A1500', '#8A4206', '#E08E12', '#FFD24A', '#FFFBE0'], ['lion', 'snail', 'frog']],
  frozen: [['#0E1F5C', '#1B4A9E', '#469DF5', '#A8E2FF', '#FFFFFF'], ['thistle', 'golem', 'crab']],
  moonlit: [['#0C0A2A', '#3F4480', '#AEB8E0', '#EEF2FF', '#FFFFFF'], ['bat', 'heron', 'acorn']],
  blazing: [['#3A0818', '#8E2338', '#EE4F3C', '#FFA24A', '#FFF3C4'], ['ram', 'penguin', 'yeti']],
};

function draw(name) {
  const [side, shift] = squares[name];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="216" height="216" viewBox="${shift - side / 2} ${20 - side} ${side} ${side}">${pose(load(path.join(art, 'figures', name)), 'idle', 0)}</svg>\n`;
}
const write = (name, text) => fs.writeFileSync(path.join(art, 'icons', 'monstermanual', `card_${name}.svg`), text);

for (const name of Object.keys(squares)) write(name, draw(name));
for (const [kind, [ramp, names]] of Object.entries(rareKinds))
  for (const name of names) write(`${kind}_${name}`, onRamp(draw(name), ramp));
