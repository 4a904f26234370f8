// node packs.mjs ART_DIR
// Writes the pictures of the offers (scenes/packs/), their ribbons, seals and tabs (icons/packs/),
// and the showcase of the first packs' weapons (figures/prop_first_weapon/).
import fs from 'node:fs';
import path from 'node:path';
import { inline } from './svg.mjs';

const art = process.argv[2];
const read = file => fs.readFileSync(path.join(art, file), 'utf8');
const { ramps } = JSON.parse(read('palette.json'));
function save(file, text) {
  fs.mkdirSync(path.dirname(path.join(art, file)), { recursive: true });
  fs.writeFileSync(path.join(art, file), text + '\n');
}
const write = (name, width, height, body, view = `0 0 ${width} ${height}`) => save(name + '.svg',
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view}">${body}</svg>`);

const fade = (id, from, to) =>
  `<linearGradient id="${id}" x2="0" y2="1"><stop stop-color="${from}"/><stop offset="1" stop-color="${to}"/></linearGradient>`;
const rect = (x, y, w, h, r, fill) => `<rect x="${x}" y="${y}" width="${w}" height="${h}" rx="${r}" fill="${fill}"/>`;
const icon = (file, x, y, side, turn = 0) =>
  `<g transform="translate(${x} ${y}) rotate(${turn})">${inline(read(file + '.svg'), -side / 2, -side / 2, side, side)}</g>`;
const polar = (radius, turns) => [Math.sin, Math.cos].map(f => (radius * f(turns * 2 * Math.PI)).toFixed(1)).join(' ');

// A box with what it holds spilling out on both sides, 640 x 480.
function heap(box, [main, second, third]) {
  const item = (name, ...place) => icon(`icons/items/${name}`, ...place);
  return item(main, 150, 210, 170, -24) + item(main, 492, 196, 170, 20) + icon(box, 320, 250, 420) +
    item(second, 96, 372, 150, -10) + item(third, 548, 376, 144, 12) + item(main, 190, 410, 120, -6) + item(second, 456, 418, 104, 8) +
    [[70, 110, 64], [566, 80, 80], [600, 270, 44]].map(place => icon('kit/spark', ...place)).join('');
}

// A thick tile with rays behind its content.
function tile(ramp, width, height, content = '') {
  const [light, face, lip, line] = ramps[ramp];
  const rays = Array.from({ length: 14 }, (_, i) => `M0 0L${polar(width, i / 14)}L${polar(width, (i + 0.45) / 14)}Z`).join('');
  return `<defs>${fade('face', face, lip)}<clipPath id="inside">${rect(6, 6, width - 12, height - 22, 38, '#000')}</clipPath></defs>` +
    rect(0, 0, width, height, 44, line) + rect(6, 6, width - 12, height - 22, 38, 'url(#face)') +
    `<g clip-path="url(#inside)"><path transform="translate(${width / 2} ${height / 2})" d="${rays}" fill="${light}" opacity=".22"/></g>` + content;
}

const heaps = {
  treasure: ['icons/shop/shop_pack_treasure', 'special_key', 'gem', 'key_fragment'],
  forge: ['icons/shop/shop_pack_limited', 'hourglass', 'gold', 'gem'],
  dragons: ['icons/shop/shop_pack_limited', 'dragon_material', 'dragon_honey', 'gem'],
  souls: ['icons/shop/shop_pack_limited', 'soul_ember', 'soul_spark', 'gem'],
  bundle: ['icons/shop/shop_pack_choice', 'enhance_stone', 'breakthrough_stone', 'gem'],
};
for (const [name, [box, ...items]] of Object.entries(heaps)) write(`scenes/packs/${name}`, 640, 480, heap(box, items));

const upgrades = { sky: ['stamina', 'hourglass', 'gem'], iris: ['feather', 'dragon_material', 'gem'], coral: ['gem', 'gift_3', 'gold'] };
for (const [ramp, items] of Object.entries(upgrades)) {
  write(`scenes/packs/poster_${ramp}`, 640, 520,
    tile(ramp, 640, 520, `<g transform="translate(32 36) scale(.9)">${heap('icons/shop/shop_pack_upgrade', items)}</g>`));
  write(`scenes/packs/tray_${ramp}`, 936, 264, tile(ramp, 936, 264));
}

['sky', 'iris', 'rose'].forEach((ramp, index) => {
  const [light, face] = ramps[ramp];
  write(`icons/packs/firstrecharge_skin_0${index + 1}`, 256, 256,
    `<defs><radialGradient id="a"><stop stop-color="${light}"/><stop offset=".45" stop-color="${face}" stop-opacity=".55"/>` +
    `<stop offset="1" stop-color="${face}" stop-opacity="0"/></radialGradient></defs><circle cx="128" cy="128" r="128" fill="url(#a)"/>`);
});

for (const ramp of ['sky', 'iris', 'leaf', 'lagoon', 'coral']) {
  const [light, face, lip, line] = ramps[ramp];
  write(`icons/packs/pack_title_${ramp}`, 760, 132, `<defs>${fade('a', light, face)}</defs>` +
    `<path d="M4 36H96V116H4L30 76ZM756 36H664V116H756L730 76Z" fill="${lip}" stroke="${line}" stroke-width="4" stroke-linejoin="round"/>` +
    `<path d="M62 96L96 116V96ZM698 96L664 116V96Z" fill="${line}"/>` +
    rect(58, 2, 644, 98, 26, line) + rect(62, 6, 636, 90, 22, lip) + rect(62, 6, 636, 82, 22, 'url(#a)'));
}

// The seals on which an offer's worth is written, from the smallest pack to the largest.
['orange', 'coral', 'rose'].forEach((ramp, index) => {
  const [, face, lip, line] = ramps[ramp], [light, honey, , honeyLine] = ramps.honey;
  const edge = Array.from({ length: 32 }, (_, i) => polar(i % 2 ? 98 : 112, i / 32)).join('L');
  write(`icons/packs/firstrecharge_text_0${index + 2}`, 240, 240, `<defs>${fade('a', light, honey)}${fade('b', face, lip)}</defs>` +
    `<path d="M${edge}Z" fill="url(#a)" stroke="${honeyLine}" stroke-width="5" stroke-linejoin="round"/>` +
    `<circle r="88" fill="url(#b)" stroke="${line}" stroke-width="4"/>`, '-120 -120 240 240');
});

write('icons/packs/recharge_btn_switch_00', 304, 100, `<defs>${fade('a', '#FFFBE6', '#FFEFB4')}</defs>` +
  rect(0, 0, 304, 100, 32, ramps.honey[2]) + rect(0, 0, 304, 93, 32, ramps.honey[1]) + rect(5, 5, 294, 83, 27, 'url(#a)'));
write('icons/packs/recharge_btn_switch_01', 304, 100, rect(0, 0, 304, 100, 32, '#E3CFA6') + rect(0, 4, 304, 96, 30, '#F4E6CA'));

const showcase = 'figures/prop_first_weapon', weapons = ['dawnblade', 'moonglaive', 'dragonfang'], zoom = 2.3;
for (const name of weapons) {
  const drawing = read(`figures/hero/weapons/${name}.svg`);
  const [x, , width, height] = /viewBox="([^"]+)"/.exec(drawing)[1].split(' ').map(side => Math.round(side * zoom));
  const top = -Math.round(height / 2);
  write(`${showcase}/${name}`, width, height, inline(drawing, x, top, width, height), `${x} ${top} ${width} ${height}`);
}
write(`${showcase}/glint`, 96, 96, icon('kit/spark', 0, 0, 96), '-48 -48 96 96');
const glints = [[150, -280], [-140, -120], [140, 110]];
const twinkle = i => [[0, 0.4], [0.6 + 0.4 * i, 1 - 0.15 * i], [2, 0.4]];
save(`${showcase}/rig.json`, JSON.stringify({
  name: 'prop_first_weapon',
  look: { wuqi_no_02: `effect/${weapons[0]}` },
  bones: [{ name: 'root', x: 0, y: 0 }, { name: 'weapon', parent: 'root', x: 0, y: 0, rotate: 22 },
    ...glints.map(([x, y], i) => ({ name: `glint_${i}`, parent: 'root', x, y }))],
  slots: [{ part: 'wuqi_no_02', bone: 'weapon' }, ...glints.map((_, i) => ({ part: 'glint', bone: `glint_${i}` }))],
  attachments: { wuqi_no_02: Object.fromEntries(weapons.map(name => [`effect/${name}`, name])) },
  animations: { firstrechaarge: { duration: 2, loop: true, tracks: {
    weapon: { y: [[0, 0], [1, -20], [2, 0]] },
    ...Object.fromEntries(glints.map((_, i) => [`glint_${i}`, { scaleX: twinkle(i), scaleY: twinkle(i) }])) } } },
}));
