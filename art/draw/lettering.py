"""The alphabet of the praise: the logo's letters, one drawing each, which the game sets into words of any language.
Only those that the present texts need are drawn: run it after changing one.

Letters that stand as far apart as the game sets them only cover each other's dark rims.
"""

import csv
import os

from svg import *
from title import LETTERS

SIZE = 0.8
MARGIN = 36  # Around the brush, whose dark rim reaches 33 from its middle.
TOP, BOTTOM = 238, 96  # From the base line.

RING = "A45,49 0 1 1 90,-49A45,49 0 1 1 0,-49"
ARCH = "M0,-54Q0,-98 42,-98Q84,-98 84,-54V0"
O = "M47,-98A47,49 0 1 0 47,0A47,49 0 1 0 47,-98"

ALPHABET = LETTERS | {
    "b": (f"M0,-150V0M0,-49{RING}", 90),
    "c": ("M82,-80Q70,-98 47,-98Q0,-98 0,-49Q0,0 47,0Q70,0 82,-18", 82),
    "d": (f"M90,-150V0M0,-49{RING}", 90),
    "f": ("M68,-144Q28,-158 28,-108V0M0,-92H62", 68),
    "g": (f"M90,-96V4Q90,50 44,50Q18,50 6,36M0,-49{RING}", 90),
    "h": (f"M0,-150V0{ARCH}", 84),
    "i": ("M0,-96V0M0,-146h.1", 0),
    "j": ("M26,-96V14Q26,48 0,46M26,-146h.1", 26),
    "k": ("M0,-150V0M66,-96L4,-42M24,-58L72,0", 72),
    "n": (f"M0,-96V0{ARCH}", 84),
    "o": (O, 94),
    "q": (f"M90,-96V50M0,-49{RING}", 90),
    "r": ("M0,-96V0M0,-46Q2,-98 50,-95", 50),
    "s": ("M68,-82Q56,-98 36,-98Q3,-98 3,-73Q3,-54 36,-50Q71,-46 71,-24Q71,0 36,0Q12,0 0,-17", 71),
    "t": ("M28,-138V-34Q28,0 66,-3M0,-94H62", 66),
    "v": ("M0,-96L43,-4L86,-96", 86),
    "w": ("M0,-96L33,-4L66,-82L99,-4L132,-96", 132),
    "z": ("M2,-96H70L0,-2H74", 74),
    "B": ("M0,-78V-146H42Q80,-146 80,-112Q80,-78 42,-78H0V0H46Q92,0 92,-39Q92,-78 46,-78", 92),
    "D": ("M0,-146V0H36Q104,0 104,-73Q104,-146 36,-146H0", 104),
    "G": ("M106,-116Q90,-148 58,-148Q0,-148 0,-73Q0,0 58,0Q108,0 108,-64H66", 108),
    "J": ("M66,-146V-44Q66,0 30,0Q4,0 0,-28", 66),
    "M": ("M0,0V-146L60,-46L120,-146V0", 120),
    "N": ("M0,0V-146L96,0V-146", 96),
    "O": ("M62,-148A62,74 0 1 0 62,0A62,74 0 1 0 62,-148", 124),
    "P": ("M0,0V-146H46Q92,-146 92,-102Q92,-58 46,-58H0", 92),
    "S": ("M84,-122Q70,-148 43,-148Q3,-148 3,-112Q3,-80 44,-75Q88,-70 88,-36Q88,0 44,0Q13,0 0,-25", 88),
    "!": ("M0,-148V-52M0,0h.1", 0),
    "¡": ("M0,-98h.1M0,-46V50", 0),
}

DOTS = "M{0},-146h.1M{1},-146h.1"
ACUTE = "M{0},-138L{1},-156"
TILDE = "M{0},-140q12,-16 24,-5t24,-6"
MARKS = {
    "á": ("a", ACUTE.format(38, 60)),
    "ã": ("a", TILDE.format(21)),
    "ä": ("a", DOTS.format(18, 72)),
    "é": ("e", ACUTE.format(38, 60)),
    "ó": ("o", ACUTE.format(40, 62)),
    "ö": ("o", DOTS.format(20, 74)),
    "Ó": ("O", "M54,-190L76,-204"),
}


def glyphs():
    for letter, (data, width) in ALPHABET.items():
        yield letter, data, "", width
    # A dot gives way to its accent.
    yield "í", "M0,-96V0", "M-6,-138L14,-158", 0
    for letter, (base, mark) in MARKS.items():
        data, width = ALPHABET[base]
        yield letter, data, mark, width


def needed():
    with open(os.path.join(HOME, "Localization.csv"), encoding="utf-8") as texts:
        praises = [row[1:] for row in csv.reader(texts) if row and row[0].startswith(("Level_Won", "Praise_"))]
    return {letter for row in praises for text in row for letter in text if not letter.isspace()}


def draw():
    letters = needed()
    for letter, data, mark, width in glyphs():
        if letter not in letters:
            continue
        across, high = width + 2 * MARGIN, TOP + BOTTOM
        # By its number, as some file systems take "W" for "w".
        d = Drawing(
            f"Celebration/Letters/{ord(letter):03}", round(across * SIZE), round(high * SIZE), (0.5, BOTTOM / high)
        )
        gold = d.linear(0, -160, 0, 40, "#fff08a", (0.45, "#ffc23f"), (1, "#f07a2c"))
        with d.group(move=f"scale({SIZE}) translate({MARGIN} {TOP})"):
            # The mark's brush is finer.
            for paint, brush, drop in (("#43281a", 66, 9), ("#43281a", 66, 0), ("#fffaf0", 50, 0), (gold, 35, 0)):
                with d.group(move=f"translate(0 {drop})") if drop else d.group():
                    d.line(data, paint, brush)
                    if mark:
                        d.line(mark, paint, brush - 8)
            # A short light where the brush began.
            d.line("M" + data.split("M")[1], "#fffdf0", 9, dash="24 999", opacity=0.85, move="translate(-7 -6)")
        d.save()
