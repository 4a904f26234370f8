// node looks.mjs ART_DIR
// Writes icons/appearance/: the hero in each outfit on a cell of its colour, and the weapons.
import fs from 'node:fs';
import path from 'node:path';
import { load, pose } from './rig.mjs';
import { inline } from './svg.mjs';

const art = process.argv[2], hero = load(path.join(art, 'figures', 'hero'));
const read = (...file) => fs.readFileSync(path.join(art, ...file), 'utf8');
const write = (name, side, drawing) => fs.writeFileSync(path.join(art, 'icons', 'appearance', name + '.svg'),
  `<svg xmlns="http://www.w3.org/2000/svg" width="${side}" height="${side}" viewBox="0 0 ${side} ${side}">${drawing}</svg>\n`);

const cells = { traveller: 'stone', squire: 'leaf', ranger: 'sky', knight: 'iris', stargazer: 'orange', wyvern: 'coral', paladin: 'rose', legend: 'lagoon',
  frost: 'silver_iris', blossom: 'silver_leaf', ember: 'silver_sky' };
for (const [outfit, cell] of Object.entries(cells))
  for (const [who, weapon] of [['boy', 'sword'], ['girl', 'staff']])
    write(`outfit_${who}_${outfit}`, 208, inline(read('kit', `cell_${cell}.svg`), 0, 0, 208, 208) +
      `<g transform="translate(100 184) scale(0.395)">${pose(hero, 'idle', 0, /./, { skin: `${who}_${outfit}`, weapon })}</g>`);

for (const [name, drawing] of Object.entries(hero.attachments.weapon)) {
  const text = read('figures', 'hero', drawing + '.svg');
  const [width, height] = /viewBox="([^"]+)"/.exec(text)[1].split(' ').slice(2).map(Number);
  const scale = (205 / (height + width * 0.45)).toFixed(3);
  write(`arms_${name}`, 160, `<g transform="translate(80 80) rotate(40) scale(${scale})">${inline(text, -width / 2, -height / 2, width, height)}</g>`);
}
