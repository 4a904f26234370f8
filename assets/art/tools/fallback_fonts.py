#!/usr/bin/env python3
"""fallback_fonts.py FOLDER: adds the fonts for characters that those of fonts.py lack.

Players write names in any script. FallbackFonts.txt says which font has which characters, so that
the game loads a font only when it needs one of them. A line is "FIRST LAST FONT SHAPED", the numbers
in hexadecimal; SHAPED is 1 if the font has rules by which its letters join, stack or change places.
noto-chinese.otf has everyday Chinese, which names and the chat need more often than all the others.
Needs the Debian packages fonts-noto-core, fonts-noto-cjk, fonts-unifont and python3-fonttools.
"""
import os
import sys

from fontTools.ttLib import TTFont

from fonts import cjk_font

PLAIN = ['', 'Armenian', 'Georgian']
SHAPED = ['Thai', 'Arabic', 'Hebrew', 'Devanagari', 'Bengali', 'Tamil', 'Khmer', 'Lao', 'Myanmar',
          'Telugu', 'Gujarati', 'Kannada', 'Malayalam', 'Gurmukhi', 'Sinhala', 'Oriya']
# Name, file and number in the file. The first font that has a character draws it. The last one is
# coarse, but has every character up to U+FFFF.
FONTS = [(f'noto-{script.lower() or "latin"}', f'truetype/noto/NotoSans{script}-Bold.ttf', 0)
         for script in PLAIN + SHAPED]
FONTS += [('noto-cjk', 'opentype/noto/NotoSansCJK-Bold.ttc', 2), ('unifont', 'opentype/unifont/unifont.otf', 0)]
PRIVATE_USE = range(0xE000, 0xF900)


def copy_fonts(folder):
    """Returns the name of the font for each character."""
    owners = {}
    for name, file, number in FONTS:
        font = TTFont('/usr/share/fonts/' + file, fontNumber=number, lazy=True, recalcTimestamp=False)
        font.save(os.path.join(folder, name + ('.ttf' if file.endswith('.ttf') else '.otf')))
        for code in font.getBestCmap():
            if code not in PRIVATE_USE:
                owners.setdefault(code, name)
    return owners


def everyday_chinese():
    """Returns the codes of the characters of GB 2312."""
    characters = {bytes((row, cell)).decode('gb2312', 'ignore') for row in range(0xA1, 0xF8) for cell in range(0xA1, 0xFF)}
    return {ord(character) for character in characters if character}


def ranges(owners):
    found = []
    for code, name in sorted(owners.items()):
        if found and found[-1][1:] == [code - 1, name]:
            found[-1][1] = code
        else:
            found.append([code, code, name])
    return found


if __name__ == '__main__':
    folder = sys.argv[1]
    os.makedirs(folder, exist_ok=True)
    cjk_font(everyday_chinese(), os.path.join(folder, 'noto-chinese.otf'))
    shaped = {f'noto-{script.lower()}' for script in SHAPED}
    lines = [f'{first:X} {last:X} {name} {int(name in shaped)}\n'
             for first, last, name in ranges(copy_fonts(folder))]
    with open(os.path.join(folder, 'FallbackFonts.txt'), 'w') as index:
        index.writelines(lines)
