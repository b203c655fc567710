"""What tutorials point with, and the pictures of the story."""

import math
import random
import re
from pathlib import Path

import decorations as things
from eventmap import FINENESS, HEIGHT, LOOKS, WIDTH, bare_tree, distance, distance_to, long_shadow, sheet, swells
from locations import fir, fronds, ripple, stand, temple
from pen import *
from title import soft

DIM = "#2a1a0f"
INK = "#4a2f1b"


def hand():
    """A gardener's glove. Its fingertip is at (62, 10)."""
    d = Drawing("Tutorials/Hand", 200, 240)
    glove = (
        "M43,30C43,4 81,4 81,30V88C86,72 112,74 113,94C120,80 144,84 144,104C153,94 174,100 173,120"
        "V150C173,172 164,184 156,196H70C52,180 32,160 13,134C2,116 24,100 43,126Z"
    )
    d.path(glove, DIM, opacity=0.25, move="translate(7 9)")
    d.path(glove, d.linear(40, 20, 160, 200, "#ffffff", "#f6dfb8"), stroke=INK, width_=7, join="round")
    d.line("M81,88V116M113,94V120M144,104V126M43,126V140", INK, 5, opacity=0.55)
    d.line("M55,28V64", "#ffffff", 7)
    d.rect(58, 188, 110, 40, 16, d.linear(0, 188, 0, 228, "#7fcf62", "#3f9338"), stroke=INK, width_=7)
    d.line("M86,200V216M113,200V216M140,200V216", "#2f6b22", 4, opacity=0.5)
    d.save()


def arrow():
    d = Drawing("Tutorials/Arrow", 160, 190)
    shape = rounded([(48, 10), (112, 10), (112, 88), (156, 88), (80, 182), (4, 88), (48, 88)], 12)
    d.path(shape, d.linear(0, 10, 0, 180, "#ffe88a", "#f5a524"), stroke=INK, width_=7, join="round")
    d.line("M63,26V84", "#fffdf0", 8, opacity=0.8)
    d.save()


def marks():
    d = Drawing("Tutorials/Ring", 200)
    d.circle(100, 100, 88, stroke="#ffffff", width_=12)
    d.save()

    d = Drawing("Tutorials/Hole", 200, note="White where the scrim is; it takes the scrim's colour.")
    d.rect(0, 0, 200, 200, 0, d.radial(100, 100, 96, (0, "#ffffff", 0), (0.72, "#ffffff", 0), (1, "#ffffff", 1)))
    d.save()


def shade_below():
    d = Drawing("Story/Shade", 16, 256)
    d.rect(0, 0, 16, 256, 0, d.linear(0, 0, 0, 256, (0, DIM, 0), (0.4, DIM, 0.8), (1, DIM, 0.9)))
    d.save()


def portrait_of_bubble(name, size, *layers, top_moved=None):
    """For the card that introduces a bubble which the board puts together from several drawings."""
    d = Drawing(f"Tutorials/{name}", size)
    for i, layer in enumerate(layers):
        text = (Path(__file__).parents[2] / f"Data/Resources/Bubbles/{layer}.svg").read_text()
        width, height = map(int, re.search(r'viewBox="0 0 (\d+) (\d+)"', text).groups())
        inner = re.sub(r'(id="|url\(#|href="#)', rf"\g<1>layer{i}", text[text.index(">") + 1 : text.rindex("</svg>")])
        centred = f"translate({(size - width) // 2} {(size - height) // 2})"
        with d.group(move=top_moved if top_moved and i == len(layers) - 1 else centred):
            d.raw(inner.strip())
    d.save()


def thought():
    d = Drawing("Story/Thought", 400, 400)
    puffs = [(215 + 112 * math.cos(a), 160 + 88 * math.sin(a), 62) for a in (i * math.pi / 4.5 for i in range(9))]
    puffs += [(215, 160, 112), (96, 330, 27), (50, 376, 16)]
    for x, y, r in puffs:
        d.circle(x, y, r + 6, "#8a5a34")
    for x, y, r in puffs:
        d.circle(x, y, r, "#fffdf6")
    d.save()


def peak(p):
    with p.inside(p.poly(SLATE, 64, 6, 124, 112, 4, 112, r=6)):
        p.d.path("M64,0L58,40L72,70L56,112H0L4,100Z", light(SLATE, 0.45))
    p.poly(SNOW, 64, 6, 90, 52, 76, 44, 64, 58, 52, 44, 38, 52, r=3)


def castle(p):
    p.box(36, 58, 56, 54, "#6c5f86")
    for x, top in ((14, 48), (90, 48), (52, 28)):
        p.box(x, top, 24, 112 - top if top > 30 else 40, "#7d6d9c")
        p.poly("#43305e", x + 12, top - 28, x + 29, top + 2, x - 5, top + 2, r=1)
        p.dots(LAMP, 3.5, x + 12, top + 16)
    p.door(64, 112, 20, 28, HOLE)
    p.stick("M2,112Q14,84 30,104T50,108M78,108Q92,92 102,104T126,96", "#3d4a36", 3)


# On canvas pixels from the map's upper left corner; the river's third number is half its width.
RIVER = ((560, 880, 5), (640, 960, 9), (668, 1060, 13), (640, 1180, 17), (632, 1320, 22), (676, 1470, 28), (752, 1610, 36), (850, 1740, 52), (980, 1860, 80))
COAST = ((1520, 1560), (1330, 1590), (1200, 1660), (1090, 1730), (960, 1790), (820, 1850), (640, 1900), (480, 2010), (300, 2150), (-80, 2290))
ROAD = ((470, 1730), (780, 1650), (980, 1690), (900, 1480), (470, 1470), (470, 1230), (740, 1160), (1000, 1220), (800, 1010), (520, 930), (760, 890), (960, 890))
# Around where, how far to the sides and up and down, and what grows there.
SOILS = ((470, 830, 480, 210, SNOW), (1010, 830, 460, 240, "#8d7fa6"), (1130, 1150, 430, 230, "#f4cf8c"), (380, 1180, 360, 200, "#5fa46a"),
         (930, 1440, 330, 190, "#57ad62"), (1180, 1620, 420, 150, "#f6dfa6"))  # fmt: skip
FIRS, PALMS, ORCHARD = (fir(FIR), fir("#2f7a5e")), (things.palm_tree, fronds(LEAF)), LOOKS[0].plants
GROVES = ((450, 1190, 190, 95, 11, FIRS), (930, 1420, 190, 100, 9, PALMS), (1000, 1640, 220, 40, 5, PALMS), (470, 1720, 330, 110, 9, ORCHARD),
          (180, 1480, 160, 260, 12, ORCHARD), (1290, 1420, 130, 120, 8, PALMS), (250, 1000, 200, 90, 9, (fir(FIR, SNOW),)),
          (1270, 930, 150, 90, 7, (bare_tree,)), (740, 1330, 110, 60, 3, ORCHARD))  # fmt: skip
SIGHTS = ((960, 880, 330, castle), (420, 860, 260, peak), (580, 850, 240, peak), (500, 910, 290, peak), (1030, 1215, 190, things.pyramid),
          (1130, 1230, 110, things.cactus), (900, 1180, 90, things.cactus), (470, 1450, 190, things.puppet_stage), (960, 1450, 170, temple),
          (430, 1700, 170, lambda p: things.cottage(p, CORAL)), (590, 1700, 170, lambda p: things.cottage(p, SKY)),
          (510, 1770, 200, lambda p: things.cottage(p, ROSE)), (1010, 1670, 190, things.lighthouse))  # fmt: skip


def course(grow=0.0):
    left, right = ([(x + side * (half + grow), y) for x, y, half in RIVER] for side in (-1, 1))
    return smooth(left, closed=False) + "L" + smooth(right[::-1], closed=False)[1:] + "Z"


def is_dry(x, y, air):
    return y < 2200 - x * 0.5 and distance_to([at[:2] for at in RIVER], x, y) > air


def waters(d, rng):
    coast = smooth(COAST, closed=False)
    sea = coast + f"V{HEIGHT + 20}H{WIDTH + 80}Z"
    for width, colour in ((96, "#dcc07c"), (84, "#f6e2ac")):
        d.line(coast, colour, width)
    for grow, colour in ((13, "#5f9a4c"), (7, "#ecd9a0"), (0, "#3f9cc8"), (-4, "#74cfe6")):
        d.path(course(grow), colour)
    for x, y, half in RIVER[2:-1]:
        d.line(f"M{n(x - half * 0.5)},{y}q{n(half * 0.3)},-5 {n(half * 0.7)},0", "#ffffff", 3, opacity=0.8)
    d.path(sea, d.linear(0, 1600, 0, 2200, "#74cfe6", "#3f9cc8"))
    with d.group(clip=d.clip(sea)):
        for width, colour, opacity in ((70, "#a8ecdf", 0.5), (30, "#d9faf0", 0.7), (9, "#ffffff", 0.9)):
            d.line(coast, colour, width, opacity=opacity)
    wave = ripple("#ffffff")
    for _ in range(70):
        x, y = rng.uniform(0, WIDTH), rng.uniform(1640, HEIGHT)
        if y > 2400 - x * 0.5:
            d.stamp(wave, lambda: wave(d), f"translate({n(x)} {n(y)}) scale(1.6)")


def road(d, colour):
    line = smooth(ROAD, closed=False)
    for width, tone in ((34, "#b98f5a"), (28, colour)):
        d.line(line, tone, width)
    d.line(line, "#cda56c", 6, dash="1 22")
    with d.group(clip=d.clip(course(16))):  # Bridges.
        for width, tone, dash in ((46, BARK, None), (38, PINE, None), (38, OAK, "3 11")):
            d.line(line, tone, width, dash=dash, cap="butt")


def scattered(rng):
    """The sights, and groves between them that keep off the road and the water."""
    standing = list(SIGHTS)
    for cx, cy, rx, ry, count, kinds in GROVES:
        most = len(standing) + count
        for i in range(count * 9):
            x, y, size = cx + rng.uniform(-rx, rx), cy + rng.uniform(-ry, ry), rng.uniform(95, 125) * (0.6 + cy / 3600)
            is_free = all(abs(x - ox) > (size + other) * 0.36 or abs(y - oy) > size * 0.34 for ox, oy, other, _ in standing)
            if len(standing) < most and is_free and is_dry(x, y, 90) and distance_to(ROAD, x, y - 10) > 46:
                standing.append((x, y, size, kinds[i % len(kinds)]))
    return sorted(standing, key=lambda thing: thing[1])


def story_map():
    """The places lie where the opening has their rectangles. Like the event maps it reaches to every screen's edges."""
    d = sheet("Story/Map")
    look, rng, horizon = LOOKS[0], random.Random(4), 700
    with d.group(move=f"scale({FINENESS:.4f})"):
        distance(d, look, horizon, rng)
        soft(d, 1010, horizon - 90, 520, 420, "#5b3f86", 0.75)
        d.rect(0, horizon, WIDTH, HEIGHT - horizon, 0, d.linear(0, horizon, 0, HEIGHT, *look.ground))
        for soil in SOILS:
            soft(d, *soil, 1)
        swells(d, look, horizon)
        waters(d, rng)
        road(d, look.path)
        for i in range(90):
            paint, x, y = look.litter[i % len(look.litter)], rng.uniform(0, WIDTH), rng.uniform(1240, 1840)
            if is_dry(x, y, 60):
                d.stamp(paint, lambda: paint(d), f"translate({n(x)} {n(y)}) scale(2)")
        for x, y, size, paint in scattered(rng):
            long_shadow(d, x, y, size)
            stand(d, paint, x, y, size)
    d.save()


def draw():
    hand()
    arrow()
    marks()
    shade_below()
    portrait_of_bubble("Cover", 148, "Green", "Cover")
    portrait_of_bubble("DoubleColor", 128, "DoubleLeftRed", "DoubleRightBlue")
    portrait_of_bubble("Dragonfly", 128, "Green", "DragonflyWings", "DragonflyBodyBlue")
    portrait_of_bubble("RetractableSpike", 176, "SpikeThorns", "Purple", "SpikeCollar")
    portrait_of_bubble("FreeFloating", 200, "FreeFloatingWings", "Blue")
    portrait_of_bubble("Ingredient", 128, "IngredientGreen", "Ingredients/Acorn", top_moved="translate(18 18) scale(.88)")
    portrait_of_bubble("Morph", 128, "Morph", "CorePurple")
    portrait_of_bubble("Ghost", 128, "GhostBlue", "GhostEyesOpen")
    portrait_of_bubble("ThreeWayBlast", 128, "ThreeWayBlast", "ThreeWayBlastPointer")
    portrait_of_bubble("MagicMirror", 136, "CoreBlue", "MagicMirror", top_moved="scale(1.0625)")
    thought()
    story_map()
