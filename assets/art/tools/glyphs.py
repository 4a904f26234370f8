"""Draws the characters of sprite numbers from the bold font, each also with a ring.

Usage: /usr/bin/python3 assets/art/tools/glyphs.py build/fonts/vale-bold.otf
"""
import sys
from pathlib import Path

from fontTools.pens.svgPathPen import SVGPathPen
from fontTools.pens.transformPen import TransformPen
from fontTools.ttLib import TTFont

SIZE, HEIGHT, BASELINE, RING = 80, 80, 68, 6
NAMES = {"-": "minus", "+": "plus"}
FOLDER = Path(__file__).parent.parent / "icons" / "battle"


def write(name, path, left, width, paint):
    (FOLDER / f"{name}.svg").write_text(
        f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{HEIGHT}" '
        f'viewBox="{left} 0 {width} {HEIGHT}"><path d="{path}" {paint}/></svg>\n')


font = TTFont(sys.argv[1])
glyphs, scale = font.getGlyphSet(), SIZE / font["head"].unitsPerEm
for character in "0123456789ABCDEKM-+":
    glyph = glyphs[font.getBestCmap()[ord(character)]]
    pen = SVGPathPen(glyphs, ntos=lambda number: f"{number:.1f}")
    glyph.draw(TransformPen(pen, (scale, 0, 0, -scale, 0, BASELINE)))
    name, width = "glyph_" + NAMES.get(character, character.lower()), round(glyph.width * scale)
    write(name, pen.getCommands(), 0, width, 'fill="#FFFFFF"')
    write(name + "_ring", pen.getCommands(), -RING, width + 2 * RING,
          f'fill="#8E2338" stroke="#8E2338" stroke-width="{2 * RING}" stroke-linejoin="round"')
