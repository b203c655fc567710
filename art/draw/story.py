"""What tutorials point with, and the pictures of the story."""

import math
import random
import re
from pathlib import Path

from pen import *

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


def tree(p, colour=LEAF):
    p.box(58, 70, 12, 42, BARK)
    p.cloud(colour, 42, 62, 22, 86, 62, 22, 64, 42, 28, 64, 68, 22)


def fir(p, colour=FIR):
    p.box(59, 92, 10, 20, BARK)
    p.poly(colour, 64, 44, 100, 98, 28, 98, r=4)
    p.poly(colour, 64, 14, 90, 66, 38, 66, r=4)


def cottage(p, roof):
    p.box(32, 64, 64, 48, PAPER, 6)
    p.poly(roof, 64, 18, 112, 72, 16, 72, r=8)
    p.door(64, 112, 20, 30)


def peak(p):
    p.poly(SLATE, 64, 6, 124, 112, 4, 112, r=6)
    p.poly(SNOW, 64, 6, 90, 52, 76, 44, 64, 58, 52, 44, 38, 52, r=3)


def castle(p):
    p.box(36, 58, 56, 54, "#6c5f86")
    for x, top in ((14, 48), (90, 48), (52, 28)):
        p.box(x, top, 24, 112 - top if top > 30 else 40, "#7d6d9c")
        p.poly("#43305e", x + 12, top - 28, x + 29, top + 2, x - 5, top + 2, r=1)
        p.dots(LAMP, 3.5, x + 12, top + 16)
    p.door(64, 112, 20, 28, HOLE)
    p.stick("M2,112Q14,84 30,104T50,108M78,108Q92,92 102,104T126,96", "#3d4a36", 3)


def tent(p):
    p.stripes(p.box(26, 66, 76, 46, PAPER), WINE, 3)
    p.stripes(p.poly(PAPER, 64, 24, 112, 70, 16, 70, r=3), WINE, 3, (64, 24))
    p.door(64, 112, 22, 30, HOLE)
    p.flag(64, 26, 22, LAMP)


def palm(p):
    p.stick("M58,110Q56,76 66,46", OAK, 8)
    for turn in (-110, -60, 0, 60, 110):
        p.leaf(66, 46, turn, 42)


def cactus(p):
    p.stick("M64,108V40M64,84Q40,84 40,58M64,74Q88,74 88,50", MOSS, 14)


def story_map():
    """The places lie where the opening has their rectangles; the sea is the scene's own colour."""
    d = Drawing("Story/Map", 1000, 1400)
    p = Pen(d, 2)
    land = smooth([(120, 120), (420, 76), (760, 70), (924, 200), (900, 520), (930, 820), (880, 1090), (700, 1200),
                   (520, 1320), (200, 1310), (80, 1100), (104, 780), (70, 420)])
    d.path(land, SAND, stroke="#e8f7f4", width_=22)
    with p.inside(land):
        d.ellipse(440, 690, 430, 590, "#aed37c")
        for x, y, r, colour in ((260, 250, 250, SNOW), (750, 230, 270, "#8d7fa6"), (770, 600, 220, "#f0c47a"),
                                (230, 580, 190, "#5fa46a"), (290, 1120, 260, "#c9e58c"), (640, 850, 170, "#6fbf6a")):
            d.circle(x, y, r, d.radial(x, y, r, (0, colour, 1), (0.65, colour, 0.9), (1, colour, 0)))
    d.line(smooth([(330, 330), (450, 480), (420, 700), (480, 960), (560, 1130), (640, 1260)], False), WATER, 20)
    road = [(300, 1180), (560, 1090), (740, 1130), (660, 920), (240, 900), (250, 660), (520, 600), (760, 660),
            (560, 440), (300, 350), (540, 330), (740, 320)]
    d.line(smooth(road, False), BARK, 9, opacity=0.7, dash="2 22")

    chance = random.Random(4)
    things = [(740, 320, 2.1, castle), (240, 890, 1.4, tent), (790, 640, 0.9, cactus), (700, 590, 0.7, cactus),
              (850, 570, 0.6, cactus), (770, 1110, 1.1, palm), (830, 1060, 0.8, palm)]
    things += [(x, y, size, peak) for x, y, size in ((190, 290, 1.3), (350, 260, 1.2), (270, 330, 1.6))]
    things += [(x, y, size, lambda p, roof=roof: cottage(p, roof))
               for x, y, size, roof in ((210, 1150, 0.9, CORAL), (380, 1140, 0.9, SKY), (296, 1200, 1.15, ROSE))]
    things += [(x, y, 0.9, tree) for x, y in ((290, 1080), (150, 1060), (440, 1250), (560, 720), (500, 220))]
    for x, y, paint in ((230, 610, fir), (650, 870, palm), (650, 870, lambda p: tree(p, FIR))):
        things += [(x + 95 * math.cos(a), y + 55 * math.sin(a), 0.85, paint)
                   for a in (i * 1.26 + chance.uniform(0, 0.8) for i in range(5))]
    for x, y, size, paint in sorted(things, key=lambda thing: thing[1]):
        with p.at(x - 64 * size, y - 112 * size, size):
            p.shadow(40)
            paint(p)
    for x, y in ((800, 1260), (880, 1200), (850, 1320)):
        d.line(f"M{x - 30},{y}q15,-14 30,0t30,0", "#ffffff", 5, opacity=0.8)
    d.save()


def draw():
    hand()
    arrow()
    marks()
    shade_below()
    portrait_of_bubble("DoubleColor", 128, "DoubleLeftRed", "DoubleRightBlue")
    portrait_of_bubble("Dragonfly", 128, "Green", "DragonflyWings", "DragonflyBodyBlue")
    portrait_of_bubble("RetractableSpike", 176, "SpikeThorns", "Purple", "SpikeCollar")
    portrait_of_bubble("FreeFloating", 200, "FreeFloatingWings", "Blue")
    portrait_of_bubble("Ingredient", 128, "IngredientGreen", "Ingredients/Acorn", top_moved="translate(18 18) scale(.88)")
    thought()
    story_map()
