// node valley.mjs ART_DIR
// Writes icons/valley/: a still of each dragon, the rings around their nests, and the signs of a nest.
import fs from 'node:fs';
import path from 'node:path';
import { load, pose } from './rig.mjs';

const art = process.argv[2], out = path.join(art, 'icons/valley');
const { ramps, tiers } = JSON.parse(fs.readFileSync(path.join(art, 'palette.json'), 'utf8'));
const write = (name, [width, height], view, body) => fs.writeFileSync(path.join(out, name + '.svg'),
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view}">\n${body}\n</svg>\n`);

fs.mkdirSync(out, { recursive: true });
for (const name of fs.readdirSync(path.join(art, 'figures')).filter(each => each.startsWith('dragon_')))
  write(`valley_${name}`, [192, 192], '-320 -600 640 640', pose(load(path.join(art, 'figures', name)), 'idle', 0));

tiers.plain.slice(0, 5).forEach((ramp, index) => {
  const [light, face] = ramps[ramp];
  write(`valley_ring_${index + 1}`, [128, 64], '-64 -32 128 64',
    `<ellipse rx="60" ry="27" fill="${face}" stroke="${light}" stroke-width="5"/>`);
});

const [, , rim, line] = ramps.paper, plus = ramps.sky[2];
write('dargonactivity_icon_mark', [72, 76], '-36 -36 72 76',
  `<circle cy="4" r="34" fill="${line}"/><circle r="33" fill="#FFFFFF" stroke="${rim}" stroke-width="4"/>\n` +
  `<path d="M-15 0H15M0-15V15" stroke="${plus}" stroke-width="8" stroke-linecap="round"/>`);
fs.copyFileSync(path.join(art, 'icons/items/dragon_crystal.svg'), path.join(out, 'dargonactivity_icon_stone.svg'));
