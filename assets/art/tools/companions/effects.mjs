// Effects of fights and screens. Drawings stand in the order in which they are drawn.
import { GOLD, INK, SNOW, around, blade, blob, bolt, bubble, cloud, corner, dot, dots, drop, each, faded, featherWing,
  flame, flower, gem, glow, leaf, line, lock, oval, petal, polar, poly, put, ring, row, shard, shine, soft, spark,
  sparks, star, thorn, times, tube } from './pen.mjs';
import { elements } from './elements.mjs';
import { burst, effect, go, grow, life, orbit, rise, scatter, spring, swing, wrapped } from './stage.mjs';

// Soft things are drawn small and enlarged.
const light = (colour, alpha = 0.9) => glow(0, 0, 50, colour, alpha);
const wavefront = colour => [dot(0, 0, 100, `o${colour}/0 ${colour}/0 ${colour}/0 ${colour}/.15 ${colour}/.7`),
  ring(0, 0, 99, 99, colour, 4)];
const glint = (colour = 'FFF7B8') => [glow(0, 0, 26, colour, 0.6), spark(0, 0, 24, colour), spark(0, 0, 13)];
const streak = paint => blade(0, -36, 90, 72, 13, paint);
const jagged = (count, r, paint) => blob(times(count * 2, i => i % 2 ? polar(i * 180 / count, r * 0.44)
  : corner(polar(i * 180 / count, r * (0.72 + 0.28 * scatter(i / 2))))), paint);
const rays = colour => around(12, (a, i) => put(0, 0, 1, a)(poly(i % 2 ? '0,0 118,-9 118,9' : '0,0 150,-19 150,19',
  `>${colour}/.9 ${colour}/.7 ${colour}/.36 ${colour}/.1 ${colour}/0`)));
const beam = colour => blob('-46,0! 0,-7 46,0! 46,160! -46,160!', `${colour}/0 ${colour}/.16 ${colour}/.5`,
  oval(0, 0, 34, 160, `oFFFFFF/.75 ${colour}/.35 ${colour}/0`),
  each('-44,110 -26,150 14,130 32,90 44,140', (x, height) =>
    oval(x, 0, 2, height, `oFFFFFF/.9 ${colour}/.6 ${colour}/0`)));
const arrow = (paint, angle = 0) => put(0, 0, 1, angle)(soft('0,32 26,2 11,2 11,-28 -11,-28 -11,2 -26,2', paint, 8));
const billow = paint => [cloud(0, 0, 42, 32, 7, paint), shine('-34,12 -26,26 -12,32', 6)];
const seal = (colour, r = 190) => [dot(0, 0, r, `o${colour}/.1 ${colour}/.15 ${colour}/.5`), ring(0, 0, r, r, colour,
  7),
  ring(0, 0, r * 0.78, r * 0.78, colour, 4), around(12, a => spark(...polar(a, r * 0.89), r * 0.08)),
  spark(0, 0, r * 0.76, colour + '/.5')];
const once = (duration, fade, ...actors) => ({ duration, fade, actors });
const looping = (duration, ...actors) => ({ duration, loop: true, actors });
const flash = (from, to, size, more) => ({ draw: 'light', scale: life(from, to, size), ...more });
const shining = (scale, y = 0) => ({ draw: 'light', y, scale });
const ripple = (from, to, size, more) => ({ draw: 'wave', scale: grow(from, to, size, size * 0.2), ...more });
const groundRipple = (from, to, size, y = 0) =>
  ({ draw: 'wave', y, scaleX: grow(from, to, size), scaleY: grow(from, to, size * 0.26) });
const column = (from, to, width, height, y = 0) =>
  ({ draw: 'beam', y, scaleX: life(from, to, width, 0.2, 0.6), scaleY: grow(from, from + (to - from) * 0.4, height) });
const twinkling = (list, duration) => wrapped(duration, each(list, (x, y, size, i) =>
  ({ draw: 'glint', x, y, scale: life(scatter(i) * duration, scatter(i) * duration + 0.7, size, 0.4) })));

const blows = [
  effect('hit', { light: light('FFF7B8'), wave: wavefront('FFFFFF'), streak: streak('FFFFFF FFC536'),
    star: [jagged(7, 100, 'FFC536'), jagged(7, 68, 'FFFFFF')] },
  { animation: once(0.36, { wave: [0.14, 0.3] }, flash(0, 0.3, 2.4), ripple(0, 0.3, 1.15),
    burst('streak', 7, 0.02, 0.36, 150, { aim: true }), { draw: 'star', scale: life(0, 0.24), rotate: go(0, 0.24, -14,
      10) }) }),
  effect('crit', { light: light('FF8F3C'), wave: wavefront('FFE98F'), streak: streak('FFF7B8 F4553F'),
    star: [jagged(10, 160, 'F4553F'), jagged(10, 126, 'FFC536'), jagged(10, 80, 'FFFFFF')],
    cut: [blade(0, -200, 90, 400, 34, 'FFE98F'), blade(0, -180, 90, 360, 17, 'FFFFFF')], chip: star(0, 0, 22) },
  { animation: once(0.6, { wave: [0.24, 0.46] }, flash(0, 0.5, 4.4), ripple(0.04, 0.4, 2), ripple(0.12, 0.46, 1.4),
    burst('streak', 11, 0.06, 0.5, 250, { aim: true, size: 1.4 }), burst('chip', 6, 0.08, 0.6, 210,
      { turn: 140, fall: 50 }),
    { draw: 'star', scale: life(0.04, 0.4, 1, 0.2, 0.45), rotate: go(0, 0.4, 10, -10) },
    [-42, 48].map((rotate, i) => ({ draw: 'cut', rotate, scaleX: life(i * 0.06, 0.3 + i * 0.06),
      scaleY: grow(i * 0.06, 0.1 + i * 0.06, 1.1) }))) }),
  effect('thunder', { light: light('8FD3FF'), wave: wavefront('BDF1FF'), glint: glint(),
    fork: [['8FD3FF/.35', 30], ['FFE98F', 15], ['FFFFFF', 7]].map(([paint, width]) => [
      line('24,420! -26,300! 28,262! -28,140! 18,110! 0,0!', paint, width),
      line('-26,300! -66,256! -58,208!|18,110! 58,84! 66,46!', paint, width * 0.55)]) },
  { animation: { ...once(0.45, { fork: [0.2, 0.32], wave: [0.2, 0.42] }, flash(0, 0.36, 3), groundRipple(0.04, 0.42, 1.5),
    { draw: 'fork', scaleX: [[0, 0], [0.03, 1.1], [0.1, 1], [0.101, -1], [0.17, -0.9], [0.171, 0.9]] },
    burst('glint', 6, 0.05, 0.45, 120, { at: [0, 30] })), events: [[0.05, 'atk']] } }),
];

const blessing = (name, colour, token, heights) => effect(name,
  { wave: wavefront(colour), beam: beam(colour), token, glint: glint(colour) },
  { animation: once(1, { wave: [0.4, 0.8] }, groundRipple(0, 0.7, 1.6), groundRipple(0.16, 0.8, 1.1),
    column(0, 0.9, 2.6, 2.4),
    rise('token', 7, 0, 0.45, 0.55, 250, heights, 1.2), rise('glint', 6, 0.05, 0.5, 0.5, 290, heights, 0.9)) });

const states = [
  blessing('heal', 'B4EC7C', [glow(0, 0, 40, 'DDF9A0'), blob('0,14! -14,27 -29,14 -20,-10 0,-26! 20,-10 29,14 14,27',
    'DDF9A0 45B850'), shine('-22,10 -19,18 -13,20', 4)], [30, 380]),
  blessing('boost', 'FFE98F', arrow('FFF7B8 FF9F2C'), [30, 380]),
  blessing('weaken', 'B48CFF', arrow('6A44C0 D2B5FF', 180), [380, 30]),
  effect('stun', { light: light('FFF7B8', 0.5),
    path: put(0, 0, [0.5, 1])(ring(0, 0, 92, 24, 'FFF7B8/.75', 5), ring(0, 8, 62, 14, 'FFFFFF/.5', 3)),
    star: [star(0, -2, 28, 'C9701C'), star(0, 0, 26)] },
  { idle: looping(1, shining(1.6), { draw: 'path', scaleX: 2, rotate: swing(0, 5, 1, 1) },
    orbit('star', 3, 1, [92, 24], 0, 1)) }),
  effect('poison', { pool: [oval(0, 0, 62, 11, 'o7547CF/.8 9A6DF0/.7 9A6DF0/.3'), dots('-30,1,3.5 15,-2,4.5 38,2,2.5',
    'B4EC7C')],
    fume: faded(0.75, billow('F0B8FF A23CD8')),
    bead: [dot(0, 0, 20, 'C8F56C 6CB83C'), ring(0, 0, 20, 20, '7547CF', 3.5), shine('-12,3 -9,9 -4,12', 4)] },
  { idle: looping(1.6, { draw: 'pool', scale: swing(2, 0.1, 1.6, 1.6) },
    wrapped(1.6, [rise('fume', 4, 0, 1.6, 1.4, 200, [10, 220]), rise('bead', 8, 0, 1.6, 1.2, 240, [10, 360],
      1.25)])) }),
  effect('burn', { light: light('FF8F3C', 0.6), tongue: flame(0, 0, 110), ember: flame(0, -18, 40) },
    { skill_buff_fire: looping(1, shining(swing(3.2, 0.2, 0.5, 1), 70),
      each('-96,4,0.8 92,4,0.86 -52,-8,1.05 50,-8,0.95 0,-14,0.7', (x, y, size, i) =>
        ({ draw: 'tongue', x, y, scaleX: size,
        scaleY: swing(size, 0.16, 0.5, 1, scatter(i)), rotate: swing(-x / 10, 5, 1, 1, scatter(i, 2)) })),
      wrapped(1, rise('ember', 6, 0, 1, 0.8, 220, [70, 330]))) }),
  effect('frozen', { block: [soft('-118,0 -134,170 -76,290 30,316 122,232 128,0', 'BDF1FF/.32 5CB8F8/.4', 2),
    line('-118,0! -134,170! -76,290! 30,316! 122,232! 128,0!|-76,290! -56,214! -134,170!|122,232! 84,190! 94,40!',
      'FFFFFF/.7', 4),
    line('-104,70 -110,150|-40,272 10,286', 'FFFFFF/.8', 9),
    each('-100,128,92 104,54,104 -72,104,130 74,78,120 -30,98,62 34,84,70 0,90,44', (x, a, length) =>
      shard(x, -8, a, length, 42)),
    cloud(0, -4, 120, 6, 18, SNOW)], flake: put(0, 0, 0.34)(elements.frost.emblem), glint: glint('E6FFFF') },
  { skill_buff_ice: looping(2, { draw: 'block' }, wrapped(2, rise('flake', 5, 0, 2, 1.8, 280, [340, 40])),
    twinkling('-76,290,1.2 122,232,1 -96,110,0.9 90,110,0.8', 2)) }),
];

// For each element: the missile's head, flying to the right, what its blast scatters, and the blast.
const shots = {
  fire: [flame(44, 0, 136, 90), flame(0, -22, 50),
    [around(7, a => flame(...polar(a, 14), 112, a - 90)), glow(0, 0, 70, 'FFFDE8', 1)]],
  water: [drop(10, 0, 36, undefined, 90), drop(0, 0, 15, undefined, 180),
    [around(10, (a, i) => petal(0, 0, a, i % 2 ? 86 : 122, 36, 'BDF1FF 469DF5')), bubble(0, 0, 52)]],
  leaf: [[leaf(-36, 0, 150, 44, 24), leaf(-36, 0, 210, 44, 24), leaf(-48, 0, 0, 112, 54)], leaf(0, -26, 90, 52, 28),
    [around(7, a => leaf(0, 0, a, 122, 52)), flower(0, 0, 62)]],
  frost: [[shard(-60, 8, 18, 72, 26), shard(-60, -8, -18, 72, 26), shard(-66, 0, 0, 136, 44)],
    shard(0, -30, 90, 62, 26),
    [around(12, (a, i) => shard(0, 0, a, i % 2 ? 84 : 130, 36)), spark(0, 0, 50)]],
  storm: [[dot(0, 0, 38, 'o232A70 5567CC 8FD3FF'), put(0, 0, 1.25, 70)(elements.storm.emblem)], bolt(0, -26, 54),
    [jagged(9, 124, '5567CC'), around(5, a => bolt(...polar(a + 90, 30), 104, a)), jagged(7, 56, 'FFFFFF')]],
  light: [[elements.light.emblem, spark(0, 0, 26)], star(0, 0, 21),
    [put(0, 0, 1, 45)(spark(0, 0, 104, 'FFC536')), spark(0, 0, 150, 'FFF0A0'), spark(0, 0, 90)]],
  shade: [[dot(0, 0, 36, 'o1B1450 482888 B48CFF'), put(6, 0, [-0.92, 0.92])(elements.shade.emblem)],
    spark(0, 0, 26, 'E9D9FF B48CFF'),
    [around(7, a => lock(0, 0, a, 128, 60, 'E9B8FF 7547CF')), dot(0, 0, 48, 'o1B1450 2A1C70 B48CFF')]],
};
const elemental = Object.entries(shots).map(([name, [head, chip, splash]]) => {
  const { ramp: [pale, face], emblem } = elements[name];
  return effect(name, { light: light(face), wave: wavefront(pale), tail: petal(-170, 0, 0, 206, 66,
    `${pale} ${face}/.6 ${face}/0`),
    chip, splash, head, emblem, glint: glint(pale) }, {
    idle: looping(0.4, shining(swing(1.7, 0.15, 0.2, 0.4)),
      { draw: 'tail', scaleX: swing(1, 0.08, 0.2, 0.4) },
      { draw: 'head', scaleY: swing(1, 0.06, 0.2, 0.4) },
        wrapped(0.4, times(4, i => ({ draw: i % 2 ? 'chip' : 'glint', rotate: 90,
        y: (scatter(i) - 0.5) * 70, x: go(i * 0.1, i * 0.1 + 0.36, -30, -200, 'linear'),
          scale: life(i * 0.1, i * 0.1 + 0.36, 0.7) })))),
    animation: once(0.6, { wave: [0.2, 0.44] }, flash(0, 0.5, 3.6), ripple(0, 0.44, 1.6),
      { draw: 'splash', scale: life(0, 0.44, 1.1, 0.25, 0.55), rotate: go(0, 0.44, 0, 24) },
      burst('chip', 9, 0.03, 0.6, 190, { aim: true, size: 1.3, fall: name === 'water' ? 60 : 0 }),
        burst('glint', 5, 0.1, 0.6, 140)),
    cast: once(1, { wave: [0.6, 0.9] }, flash(0, 1, 3.4, { y: 200 }), burst('glint', 6, 0, 0.4, 190,
      { at: [0, 200], inwards: true }),
      { draw: 'emblem', y: 200, scale: [...spring(0.1, 1.4), [0.7, 1.5], [0.9, 0, 'in']] },
        ripple(0.36, 0.9, 2, { y: 200 }),
      burst('chip', 10, 0.36, 1, 220, { at: [0, 200], aim: true })),
  });
});

// The shields have the colours and signs of the six magic circles.
const blossom = { ramp: ['FFB0DF', 'F062B4'],
  emblem: [around(5, a => dot(...polar(a, 27), 21, 'FFD9F0 F062B4')), dot(0, 0, 14, GOLD)] };
const { fire, water, leaf: green, storm, shade } = elements;
const shields = [fire, water, green, storm, blossom, shade].map(({ ramp: [pale, face], emblem }, i) => {
  const count = 3 + i;
  return effect(`shield_${i + 1}`, {
    ball: [dot(0, 0, 200, `o${face}/.03 ${face}/.05 ${face}/.1 ${face}/.2 ${face}/.6`),
      ring(0, 0, 199, 199, pale + '/.9', 5),
      line([158, 140, 118].map(a => polar(a, 176)), 'FFFFFF/.75', 12), dot(...polar(107, 176), 6, 'FFFFFF/.75')],
    band: [ring(0, 0, 215, 215, face + '/.8', 3), around(count, a => [glow(...polar(a, 212), 36, face),
      put(...polar(a, 212), 0.52, a - 90)(emblem), spark(...polar(a + 180 / count, 215), 12, pale)])],
        glint: glint(pale) },
  { idle: looping(2, { draw: 'ball', scale: swing(1, 0.015, 2, 2) }, { draw: 'band', rotate: go(0, 2, 0, -360 / count,
    'linear') },
    twinkling('-120,130,1 140,60,0.8 -70,-140,0.7', 2)) });
});

const sword = (length, tip) => [poly(`-15,40 -15,${length} ${tip} 15,${length} 15,40`, '>FFFFFF B4C0E8',
  poly('0,0 0,400 20,400 20,0', '5567CC/.2')), tube('0,-14,15 0,36,15', 'B98558 7A4C34'),
    tube('-36,42,15 0,36,17 36,42,15', GOLD),
dot(0, -18, 12, GOLD)];
const SHIELD = '0,104! -44,88 -88,86! -84,0 -50,-66 0,-102! 50,-66 84,0 88,86! 44,88';
const crest = (rim, field, ...inner) => [blob(SHIELD, rim), put(0, 0, 0.82)(blob(SHIELD, field,
  poly('0,120 0,-120 100,-120 100,120', INK + '/.12'), inner)), shine('-76,72 -75,30 -68,-6', 6)];
const laurel = paint => [line('0,0 -80,24 -136,96 -144,170', 'D9800F', 6), row('0,0 -80,24 -136,96 -144,170', 6, 0,
  [0.2, 1],
  (x, y, a) => [leaf(x, y, a - 52, 54, 26, paint), leaf(x, y, a - 128, 46, 24, paint)])];
const wing = featherWing(['FFC536 FFE98F', 'FFF7B8 FFE070', 'FFFFFF FFF7DC']);
const pair = (draw, x, y, size, rotate) => [1, -1].map(side => ({ draw, x: -x * side, y, scaleY: size,
  scaleX: Array.isArray(size) ? size.map(([t, v, ...ease]) => [t, v * side, ...ease]) : size * side,
  rotate: rotate.map(([t, v, ...ease]) => [t, v * side, ...ease]) }));
const turning = (duration, size) => ({ draw: 'rays', scale: size, rotate: go(0, duration, 0, -18 * duration,
  'linear') });

const banners = [
  effect('victory', { light: light('FFE98F'), rays: rays('FFF0A0'), wing,
    swords: [-40, 40].map(a => put(...polar(a - 90, 150), 1.1, a)(sword(290, '0,320'))),
      laurel: laurel('B4EC7C 379A4C'),
    crest: crest(GOLD, '6CB8FF 2C5FD0', star(0, -2, 60, '1B4A9E/.5'), star(0, 6, 58)),
    crown: [soft('-44,0 -58,56 -26,34 0,72 26,34 58,56 44,0', GOLD), dots('-58,60,9 0,76,10 58,60,9', 'FF8F80 D5414D'),
      gem(0, 22, 12, '9FF5E4 27C4B6'), tube('-44,0,13 44,0,13', 'FFD24A E2891C')], glint: glint() },
  { idle: looping(3.333, shining(6), turning(3.333, 2.6), pair('wing', 70, -30, 1.2,
    swing(20, 4, 1.6665, 3.333)),
    { draw: 'swords' }, pair('laurel', 4, -128, 1, swing(0, 1.5, 1.6665, 3.333)),
      { draw: 'crest', scale: swing(1, 0.015, 1.6665, 3.333) },
    { draw: 'crown', y: swing(112, 5, 1.6665, 3.333) },
    twinkling('-250,170,1.3 230,190,1 -60,90,1 300,-40,1.2 -310,-50,0.9 90,220,0.9 170,-120,1', 3.333)) }),
  effect('defeat', { light: light('5567CC', 0.7), wing: featherWing(['6E7394 9EA3BF', '9EA3BF B9BDD3',
    'D8DAE8 B9BDD3']),
    swords: [put(...polar(-130, 150), 1.1, -40)(sword(232, '-4,246 3,228')), put(...polar(-50, 150), 1.1,
      40)(sword(290, '0,320'))],
    crest: crest('D8DAE8 8288A8', '7C84C0 454C90', star(0, 4, 54, 'B9BDD3 8288A8'),
      line('14,110! -8,56! 16,26! -6,-10!', '232860', 7), put(30, -36, 1, 36)(tube('-32,0,26 32,0,26',
        'FFE3C4 F0B888'),
        poly('-11,-12 11,-12 11,12 -11,12', 'FFF7E8'))), rain: drop(0, 0, 10),
    cloud: [cloud(0, 0, 84, 26, 10, 'B4BCE8 6A72B0'), shine('-70,14 -58,28 -40,32', 7)] },
  { idle: looping(2, shining(5.4), pair('wing', 60, 44, 0.92, swing(74, 2.5, 2, 2)),
    { draw: 'swords' },
    { draw: 'crest', rotate: swing(-7, 1.5, 2, 2) }, { draw: 'cloud', x: swing(0, 10, 2, 2), y: 190 },
    wrapped(2, rise('rain', 8, 0, 2, 0.7, 150, [176, 70]))) }),
];

const power = (name, [pale, face, deep], angle, heights) => effect(name, {
  light: light(face), band: [poly('-80,-26 80,-26 80,26 -80,26',
    '>1B2154/0 1B2154/.85 1B2154/.85 1B2154/.85 1B2154/0'),
    [-26, 26].map(y => poly([[-80, y - 1.2], [80, y - 1.2], [80, y + 1.2], [-80, y + 1.2]],
      `>${face}/0 ${pale} ${face}/0`))],
  gleam: oval(0, 0, 100, 8, `oFFFFFF ${pale}/.7 ${face}/0`), arrow: arrow(`${pale} ${deep}`, angle),
  swords: [-42, 42].map(a => put(...polar(a - 90, 52), 0.66, a)(sword(150, '0,176'))), glint: glint(pale) },
{ animation: { ...once(1.9, {}, { draw: 'band', scaleX: grow(0, 0.2, 5.4), scaleY: life(0, 1.88, 2.3, 0.08, 0.86) },
  flash(0, 0.7, 3.4, { x: -270 }), { draw: 'swords', x: -270, scale: [...spring(0.05), [1.6, 1], [1.8, 0, 'in']] },
  [58, -58].map(y => ({ draw: 'gleam', y, x: go(0.05, 0.8, -y * 5, y * 5), scale: life(0.05, 0.8, 1.8) })),
  rise('arrow', 6, 0.2, 1.2, 0.6, 110, heights, 0.9).map(a => ({ ...a, x: a.x + 290 })),
  burst('glint', angle ? 3 : 8, 0.1, 0.8, 130, { at: [-270, 0] })), events: [[0.15, 'come1'], [1.5, 'out0'],
    [1.9, 'out1']] } });

const sparkling = { light: light('FFE98F'), rays: rays('FFF0A0'), wave: wavefront('FFF7B8') };
const screens = [
  effect('summon', { ...sparkling, chip: star(0, 0, 16), glint: glint() }, {
    boxeffect: once(0.7, { wave: [0.24, 0.5] }, flash(0, 0.5, 2.8), ripple(0.04, 0.5, 1.4), burst('chip', 7, 0.06, 0.7,
      150, { turn: 160 }),
      { draw: 'rays', scale: life(0, 0.6, 1.15), rotate: go(0, 0.6, 0, -40) }, burst('glint', 5, 0.14, 0.7, 120)),
    tianfu_chuxian: once(0.5, { wave: [0.2, 0.44] }, flash(0, 0.45, 2), ripple(0, 0.44, 0.9), burst('glint', 5, 0, 0.5,
      90)) }),
  effect('summoning', { light: light('D2B5FF'), seal: put(0, 0, [1.4, 0.38])(seal('9FF5E4')), rays: rays('FFF0F8'),
    wave: wavefront('FFF7B8'), beam: beam('B48CFF'), chip: star(0, 0, 24), glint: glint(),
    orb: [glow(0, 0, 100, 'FFF7B8'), dot(0, 0, 56, 'FFFFFF FFB0DF B48CFF'), star(0, 0, 32),
      shine('-44,8 -36,28 -18,42', 8)] },
  { skill1: once(2.3, { wave: [1.9, 2.25] }, { draw: 'seal', scale: [...spring(0, 1, 0.4), [1.9, 1], [2.2, 0, 'in']] },
    column(0.25, 1.95, 4, 4), rise('glint', 9, 0.2, 1.3, 0.6, 440, [0, 460]), flash(1.45, 2.3, 10, { y: 320 }),
    { draw: 'orb', y: go(0.3, 1.1, 20, 320), rotate: go(0.3, 1.6, 0, -720, 'in'),
      scale: [[0.3, 0], [1.1, 1.2], [1.45, 0.8], [1.6, 1.9, 'out'], [1.75, 0, 'in']] },
    burst('glint', 8, 0.9, 1.55, 330, { at: [0, 320], inwards: true }), ripple(1.55, 2.25, 4.4, { y: 320 }),
    { draw: 'rays', y: 320, scale: life(1.5, 2.3, 3.4), rotate: go(1.5, 2.3, 0, -40) },
    burst('chip', 12, 1.58, 2.3, 440, { at: [0, 320], turn: 200, size: 1.4 })) }),
  effect('level_up', { ...sparkling, wing,
    medal: [around(16, a => thorn(...polar(a, 104), a, 24, 36, 'FFE98F F49B14')), dot(0, 0, 110, GOLD),
      dot(0, 0, 90, '~1B4A9E 469DF5'),
      ring(0, 0, 90, 90, 'C9701C', 4), shine([160, 136, 112].map(a => polar(a, 101)), 7)], chip: star(0, 0, 34),
        glint: glint() },
  { shengjifx: { ...once(6, { wave: [0.85, 1.2] }, shining(grow(0, 0.5, 6)),
    turning(6, grow(0.1, 0.7, 2.7)),
    { draw: 'medal', scale: [...spring(0), [0.55, 1], [0.66, 1.14, 'out'], [0.9, 1]] }, ripple(0.6, 1.2, 3.6),
    pair('wing', 76, -36, spring(0.15, 1.15, 0.4), [[0.15, -40], [0.6, 26, 'out'],
      ...times(6, i => [1.5 + i * 0.9, i % 2 ? 24 : 16])]),
    burst('glint', 12, 0.6, 1.4, 380, { size: 1.5 }),
    each('-84,142,0.8 0,172,1.15 84,142,0.8', (x, y, size, i) =>
      ({ draw: 'chip', x, y, rotate: -x / 5, scale: spring(0.65 + i * 0.1, size) })),
    rise('glint', 12, 1.2, 5.2, 1, 640, [-100, 240])), events: [[0.6, 'updata'], [1, 'shuxin']] } }),
  effect('dragon_up', { wave: sparkling.wave, beam: beam('FFE98F'), arrow: arrow('DDF9A0 45B850'), glint: glint() },
    { lvup: once(0.9, { wave: [0.4, 0.76] }, column(0, 0.8, 3.8, 3.4), groundRipple(0, 0.7, 2.5),
      { ...groundRipple(0.1, 0.5, 1.9), y: go(0.1, 0.76, 0, 380) }, rise('arrow', 6, 0, 0.36, 0.54, 380, [40, 500],
        1.5),
      rise('glint', 8, 0, 0.4, 0.5, 440, [20, 520], 1.2)) }),
  effect('card_swirl', { light: light('B48CFF'), wave: wavefront('E9D9FF'), glint: glint('E9D9FF'),
    whirl: [around(5, a => put(0, 0, 1, a)(tube('0,0,8 40,30,30 40,96,30 -20,146,16 -84,146,3', 'D2B5FF 7547CF'),
      line('30,14 48,62 26,110', 'FFFFFF/.7', 5))), glow(0, 0, 60, 'FFFFFF', 1)] },
  { buydargon: { ...once(1, { wave: [0.7, 0.96] }, flash(0, 0.9, 5), burst('glint', 8, 0, 0.5, 300, { inwards: true }),
    { draw: 'whirl', scale: life(0, 0.85, 1.2, 0.25, 0.7), rotate: go(0, 0.85, 0, -620, 'linear') },
      ripple(0.55, 0.96, 3),
    burst('glint', 9, 0.56, 1, 320, { size: 1.3 })), events: [[0.58, 'come0']] } }),
  power('power_up', ['FFF7B8', 'FFC536', 'FF8F3C'], 0, [-50, 90]),
  power('power_down', ['FFC4B8', 'F4655F', 'D5414D'], 180, [70, -70]),
];

const jolt = (list, lean = 0) => ({ scaleX: list.map(([t, v]) => [t, 1 - v * 0.8]), scaleY: list.map(([t, v]) =>
  [t, 1 + v]),
  rotate: list.map(([t], i) => [t, i && i < list.length - 1 ? lean * (i % 2 ? 1 : -1) : 0]) });
const embers = duration => each('-44,0.8 44,0.8 0,1', (x, size, i) =>
  ({ draw: 'fire', x, y: -4, scaleX: size, scaleY: swing(size, 0.12, 0.4, duration, scatter(i)) }));
const brewing = [
  effect('pot', { pot: [[-1, 1].map(side => [tube(`${side * 84},70,44 ${side * 104},14,28`, GOLD),
    ring(side * 156, 190, 26, 30, GOLD, 13)]),
    blob('-156,150 -116,236! 116,236! 156,150 104,56 0,34 -104,56', '7C84E0 343C98', line('-170,170 0,140 170,170',
      'FFC536', 15),
      sparks('-76,108,14 76,108,14', 'CDD6FB/.6')), shine('-136,140 -126,108 -104,84', 10), dot(0, 140, 32, GOLD),
        gem(0, 140, 19, 'FFB0DF F062B4'),
    oval(0, 240, 138, 34, GOLD), oval(0, 244, 116, 23, '~15938F 9FF5E4'), dots('-50,242,9 30,248,7 66,238,6',
      'E0FFF8')],
  fire: flame(0, 0, 84), bead: [dot(0, 0, 16, '9FF5E4 27C4B6'), dot(-5, 5, 4, 'FFFFFF')] }, {
    idle: looping(1.6, { draw: 'pot', scaleY: swing(1, 0.01, 1.6, 1.6) }, embers(1.6),
      wrapped(1.6, rise('bead', 5, 0, 1.6, 1, 170, [240, 350]))),
    hit: once(0.3, {}, { draw: 'pot', ...jolt([[0, 0], [0.08, -0.1], [0.19, 0.06], [0.3, 0]]) }, embers(0.3),
      burst('bead', 5, 0, 0.3, 110, { at: [0, 290] })),
    hit2: once(1.4, {}, { draw: 'pot', ...jolt([[0, 0], [0.1, -0.08], [0.22, 0.05], [0.34, -0.06], [0.46, 0.05],
      [0.58, -0.06], [0.76, -0.17],
      [0.9, 0.14], [1.1, -0.05], [1.4, 0]], 3) }, embers(1.4), rise('bead', 8, 0, 0.9, 0.45, 190, [240, 420], 1.2)) }),
  effect('vapour', { light: light('9FF5E4'), rays: rays('FFF7B8'), mist: billow('FFFFFF 9FF0E0'),
    blush: billow('FFFFFF FFC4E8'), glint: glint() }, {
    appear2: once(0.8, {}, rise('mist', 5, 0, 0.25, 0.55, 150, [0, 190], 1.2), rise('glint', 4, 0.05, 0.3, 0.5, 220,
      [20, 240])),
    appear4: { ...once(1.7, {}, rise('mist', 7, 0, 0.8, 0.6, 160, [0, 220], 1.2), flash(0.75, 1.6, 5, { y: 190 }),
      { draw: 'rays', y: 190, scale: life(0.85, 1.7, 1.9), rotate: go(0.85, 1.7, 0, -40) },
      burst('blush', 8, 0.8, 1.6, 190, { at: [0, 190], size: 1.4 }), burst('glint', 9, 0.9, 1.7, 270,
        { at: [0, 190], size: 1.2 })),
    events: [[0.95, 'come']] } }),
  effect('pill', { light: sparkling.light, rays: sparkling.rays, pill: [
    tube('0,10,34 0,56,32', 'FFFDE8/.9 FFF7B8/.9'), dot(0, -20, 50, 'FFFDE8/.9 FFF7B8/.9',
      blob('-60,-4! -24,4 20,-8 60,0! 60,-80! -60,-80!', 'FFB62E F0701C'), dots('14,-28,7 -10,-46,5 26,-46,4',
        'FFFFFF/.7')), tube('-20,62,14 20,62,14', 'D9925A 8E4A1F'), shine('-38,-14 -32,4 -18,17', 7)],
      glint: glint() },
  { idle2: looping(3.333, shining(swing(2.6, 0.25, 1.6665, 3.333)), turning(3.333, 1.15),
    { draw: 'pill', y: swing(0, 8, 1.6665, 3.333) }, twinkling('-76,60,1 80,40,0.8 50,-70,0.9 -70,-44,0.7 10,96,0.8',
      3.333)) }),
  effect('promotion', { ...sparkling, seal: put(0, 0, [1.3, 0.34])(seal('FFE98F')), wing, beam: beam('FFE98F'),
    feather: blade(0, -28, 90, 56, 22, 'FFFFFF FFE070', line('0,0 0,40', 'F4A51F/.5', 2)), glint: glint() },
  { animation: once(1.8, { wave: [1.3, 1.75] }, { draw: 'seal', scale: [...spring(0), [1.5, 1], [1.8, 0, 'in']] },
    column(0.2, 1.8, 3.6, 6),
    pair('wing', 40, 170, life(0.5, 1.75, 1.4, 0.3, 0.8), [[0.5, -40], [1, 24, 'out'], [1.75, -10]]),
      flash(0.9, 1.8, 8, { y: 220 }),
    { draw: 'rays', y: 220, scale: life(0.9, 1.8, 3), rotate: go(0.9, 1.8, 0, -30) }, ripple(1, 1.75, 4, { y: 220 }),
    rise('glint', 12, 0.1, 1.2, 0.6, 420, [0, 700], 1.2), burst('feather', 9, 1, 1.8, 380, { at: [0, 240], turn: 150,
      fall: 60, size: 1.3 })) }),
];

export const effects = [...blows, ...states, ...elemental, ...shields, ...banners, ...screens, ...brewing];
