// Short sounds, nearly all in the key of the music: C, D, E, G, A.
import { Mix, air, bell, chance, fade, flute, harp, kalimba, pitch, strings, thump } from './synth.mjs';

// Loud as it is rare: what is heard at every touch stays in the background.
const effect = (peak, seconds, room, fill) => () => {
  const mix = new Mix(seconds, { peak });
  fill((at, samples, level, pan) => mix.add(at, samples, level, pan));
  mix.reverberate(room, 0.35);
  mix.sides.forEach(side => fade(side, 0, seconds / 3));
  return mix;
};

const row = (add, notes, gap, instrument, level) =>
  notes.forEach((note, i) => add(i * gap, instrument(pitch(note)), level, (0.8 * i) / notes.length - 0.4));

// A blade on something soft, with a little metal in it.
const hit = (note, body, peak = 0.35, seconds = 0.4) => effect(peak, seconds, 0.12, add => {
  add(0, thump(body * 2.2, body, seconds * 0.4), 0.6);
  add(0, air(400, 2600, seconds * 0.3, seconds * 0.075), 0.55);
  add(0.002, bell(pitch(note), 0.25), 0.09, 0.15);
});

export const effects = {
  tap: effect(0.125, 0.3, 0.06, add => {
    add(0, kalimba(pitch('G5'), 0.16), 0.8);
    add(0, air(1200, 4000, 0.02, 0.006), 0.12);
  }),
  open: effect(0.14, 0.7, 0.15, add => {
    add(0, air(700, 4000, 0.26, 1, 0.12), 0.05);
    row(add, ['G4', 'C5', 'E5'], 0.055, kalimba, 0.5);
  }),
  close: effect(0.125, 0.6, 0.15, add => {
    add(0, air(500, 3000, 0.2, 0.08, 0.03), 0.05);
    row(add, ['E5', 'G4'], 0.06, kalimba, 0.45);
  }),
  refused: effect(0.135, 0.5, 0.1, add => {
    add(0, kalimba(pitch('D5'), 0.12), 0.8);
    add(0.11, kalimba(pitch('G4'), 0.3), 0.9);
  }),

  swing: effect(0.24, 0.3, 0.08, add => add(0, air(900, 5000, 0.22, 0.09, 0.08), 0.5, -0.1)),
  hit: hit('A5', 150),
  hit_2: hit('G5', 135),
  hit_3: hit('C6', 165),
  hit_heavy: hit('D5', 95, 0.3, 0.7),
  dig: effect(0.45, 0.6, 0.25, add => {
    add(0, thump(280, 90, 0.18), 0.7);
    add(0.002, bell(pitch('E6'), 0.2), 0.12, 0.1);
    [0, 0.07, 0.12, 0.2].forEach((at, i) => add(at, air(500, 3200, 0.09, 0.025), 0.5 / (i + 1), i % 2 ? 0.3 : -0.3));
  }),
  fall: effect(0.22, 0.7, 0.2, add => {
    add(0, thump(240, 80, 0.3), 0.6);
    add(0.03, air(300, 1800, 0.4, 0.12, 0.03), 0.3);
    row(add, ['E5', 'C5', 'A4'], 0.05, kalimba, 0.2);
  }),
  boss: effect(0.55, 2.6, 0.35, add => {
    [0, 0.32, 0.48].forEach(at => add(at, thump(190, 74, 0.5), 0.7));
    for (const note of ['A2', 'E3', 'A3', 'C4']) add(0.48, harp(pitch(note), 2), 0.3);
    for (const note of ['A2', 'E3']) add(0, strings(pitch(note), 1), 0.12);
  }),
  march: effect(0.42, 1.5, 0.22, add => {
    [0, 0.18, 0.27, 0.36].forEach(at => {
      add(at, thump(170, 70, 0.25), 0.55);
      add(at, air(2500, 8000, 0.1, 0.03), 0.12, 0.2);
    });
    add(0.18, flute(pitch('D4'), 0.12), 0.2);
    for (const note of ['G4', 'D5']) add(0.36, flute(pitch(note), 0.45), 0.18);
  }),

  crit: effect(0.62, 0.8, 0.16, add => {
    add(0, thump(260, 70, 0.32), 0.75);
    add(0, air(600, 6000, 0.2, 0.05), 0.55);
    row(add, ['D6', 'A6'], 0.02, note => bell(note, 0.5), 0.14);
  }),
  heal: effect(0.22, 0.8, 0.22, add => row(add, ['E5', 'G5', 'C6'], 0.05, note => bell(note, 0.5), 0.4)),
  stun: effect(0.24, 0.8, 0.18, add => row(add, ['A6', 'E6', 'A6', 'E6', 'G6'], 0.06, note => bell(note, 0.25), 0.3)),
  poison: effect(0.18, 0.5, 0.12, add => [180, 240, 150].forEach((f, i) => add(i * 0.09, thump(f, f * 2.6, 0.08), 0.5))),
  missile: effect(0.2, 0.45, 0.12, add => {
    add(0, air(500, 3200, 0.35, 0.14, 0.1), 0.5);
    add(0, thump(220, 520, 0.2), 0.15);
  }),
  blast: effect(0.4, 0.6, 0.2, add => {
    add(0, thump(180, 60, 0.3), 0.6);
    add(0, air(200, 2400, 0.4, 0.1), 0.5);
  }),
  spell: effect(0.24, 0.8, 0.25, add => {
    add(0, air(1500, 7000, 0.3, 0.12, 0.06), 0.08);
    row(add, ['G5', 'D6', 'A5', 'E6'], 0.035, note => kalimba(note, 0.4), 0.4);
  }),

  // A letter, or a word from a friend.
  news: effect(0.2, 1.1, 0.2, add => row(add, ['G5', 'C6', 'E6'], 0.09, note => bell(note, 0.8), 0.35)),
  forge: effect(0.36, 1.6, 0.25, add => {
    [0, 0.2, 0.4].forEach((at, i) => {
      add(at, thump(320, 130, 0.12), 0.5);
      add(at, bell(pitch(['C5', 'E5', 'G5'][i]), 1), 0.3, 0.2 * i - 0.2);
    });
  }),

  draw: effect(0.18, 1.1, 0.25, add => {
    add(0, air(2500, 9000, 0.05, 0.015), 0.12);
    add(0, bell(pitch('D5'), 0.8), 0.35);
    row(add, ['G5', 'A5', 'D6'], 0.06, bell, 0.2);
  }),
  wear: effect(0.34, 0.4, 0.08, add => {
    add(0, air(600, 3000, 0.12, 0.05, 0.02), 0.3);
    add(0.1, thump(420, 210, 0.08), 0.5);
    add(0.1, bell(pitch('E5'), 0.2), 0.15, 0.2);
  }),
  coins: effect(0.18, 0.95, 0.15, add => ['A6', 'E6', 'G6', 'D6', 'E6', 'C6'].forEach((note, i) => {
    const at = i * 0.055 + chance() * 0.01;
    add(at, bell(pitch(note) * (1 + 0.004 * chance()), 0.5), 0.5, chance() - 0.5);
    add(at, air(5000, 11000, 0.03, 0.008), 0.06);
  })),
  reward: effect(0.42, 1.9, 0.2, add => {
    row(add, ['C5', 'E5', 'G5', 'A5', 'C6'], 0.075, kalimba, 0.5);
    add(0.3, bell(pitch('E6'), 1.2), 0.16, 0.2);
    add(0.38, bell(pitch('G6'), 1.2), 0.1, -0.2);
  }),
  level: effect(0.5, 3, 0.25, add => {
    row(add, ['G4', 'A4', 'C5', 'D5', 'E5', 'G5', 'A5', 'C6'], 0.05, harp, 0.3);
    for (const note of ['C4', 'G4', 'C5', 'E5', 'G5']) add(0.42, harp(pitch(note), 2.2), 0.32);
    for (const note of ['C4', 'E4', 'G4']) add(0.1, strings(pitch(note), 0.8), 0.1);
    ['C6', 'E6', 'G6'].forEach((note, i) => add(0.46 + i * 0.16, bell(pitch(note)), 0.2 - i * 0.05, 0.3 - i * 0.3));
  }),
  win: effect(0.5, 2.8, 0.25, add => {
    [['G4', 0], ['C5', 0.16], ['E5', 0.32], ['G5', 0.48], ['E5', 0.72], ['G5', 0.88]].forEach(([note, at]) => {
      add(at, harp(pitch(note), 1.4), 0.4, -0.2);
      add(at, bell(pitch(note), 1), 0.14, 0.2);
    });
    for (const note of ['C3', 'G3', 'C4', 'E4']) add(0.88, harp(pitch(note), 1.8), 0.25);
  }),
  lose: effect(0.36, 2.2, 0.3, add => {
    row(add, ['E5', 'D5', 'C5', 'A4'], 0.24, kalimba, 0.5);
    for (const note of ['A3', 'C4', 'E4']) add(0.72, harp(pitch(note), 1.4), 0.16);
  }),
};
