"""The clearing in the valley where levels are played: sky, hills, meadow and what stands near, each a layer.

Where bubbles hang and fly, all is soft, and darker than the palest of them; colour and detail grow towards the ground and the sides. The
layers are as wide as a screen of 3:4 shows, and a shake of it.
"""

import random

from svg import *
from specials import leaf
from title import (
    TONES,
    below,
    contour,
    cottage,
    crown,
    fence,
    flower,
    grass,
    height_at,
    little_tree,
    low_light,
    near_blade,
    near_flower,
    soft,
    stone_slab,
)

WIDTH = 1400  # Of hills and meadow. Sky and trees are soft and far away: half the pixels.
HAZE = "#fbf0cd"

GROUND = [(-40, 50), (200, 28), (430, 46), (690, 74), (900, 68), (1130, 36), (1440, 56)]
# The way leads from the player over the trodden place of the sling to the village.
WAY = [
    (888, 60), (882, 84), (846, 102), (780, 112), (680, 117), (560, 120), (440, 130), (378, 158), (410, 192),
    (490, 210), (556, 232), (584, 280), (578, 340), (560, 420), (548, 540), (1030, 540), (990, 440),
    (940, 370), (890, 310), (868, 254), (884, 214), (914, 176), (908, 138), (914, 106), (926, 84), (924, 60),
]  # fmt: skip


def sky():
    d = Drawing("Board/BackdropSky", 700, 880, pivot=(0.5, 0), units=40)
    air = ((0, "#3f7fa6"), (0.36, "#5b9bb5"), (0.62, "#7fb5bd"), (0.8, "#c4d3bb"), (1, "#ffe0b4"))
    d.rect(0, 0, 700, 880, 0, d.linear(0, 0, 0, 880, *air))
    soft(d, 190, 760, 470, 220, "#fff3cf", 0.8)
    for cx, cy, w, h in ((480, 440, 190, 9), (250, 390, 150, 8), (540, 580, 170, 8), (300, 670, 210, 8)):
        soft(d, cx, cy, w, h, "#fffdf0", 0.3, turn=-3)
    for x, spread, opacity in ((40, 60, 0.3), (170, 90, 0.34), (330, 50, 0.24), (450, 90, 0.2)):
        for part in (1, 0.66, 0.33):
            near, far = spread * part * 0.4, spread * part
            d.path(
                f"M{n(x - near)},-10H{n(x + near)}L{n(x + 330 + far)},880H{n(x + 330 - far)}Z",
                d.linear(0, 300, 0, 820, (0, "#fffbe0", opacity / 7), (1, "#fffbe0", 0)),
            )
    # Mountains, each paler at its foot.
    high = [(-30, 770), (70, 716), (180, 762), (300, 724), (400, 756), (530, 672), (620, 734), (740, 690)]
    low = [(-30, 790), (130, 764), (270, 806), (400, 776), (520, 812), (640, 760), (740, 790)]
    for ridge, colour in ((high, "#fad9bb"), (low, "#eeddb6")):
        top = min(y for _, y in ridge)
        foot = d.linear(0, top, 0, top + 130, colour, (1, "#fff0cf"))
        d.path(smooth(ridge, closed=False, tension=0.45) + "L740,880H-30Z", foot)
        d.line(smooth(ridge, closed=False, tension=0.45), "#fffaea", 2, opacity=0.6)
    d.save()


def old_trees():
    """They stand beside the board, as high as any screen; their boughs reach in from both sides."""
    air = "#8fbfae"
    tones = [[mix(colour, air, 0.68) for colour in TONES[max(i, 1)]] for i in range(5)]
    wood, shade = mix("#b98352", air, 0.45), mix("#6b4630", air, 0.45)
    for side, seed, lumps in (
        (
            "Left",
            4,
            [
                (60, 60, 90), (20, 170, 70), (110, 170, 66), (50, 280, 76), (120, 290, 46),
                (20, 390, 64), (90, 400, 56), (40, 490, 54), (104, 500, 36), (20, 570, 40),
            ],
        ),
        (
            "Right",
            7,
            [
                (130, 50, 90), (180, 170, 70), (84, 150, 60), (140, 270, 80), (176, 390, 60),
                (104, 390, 56), (150, 480, 56), (90, 470, 34), (170, 580, 50), (112, 556, 34),
            ],
        ),
    ):  # fmt: skip
        left = side == "Left"
        d = Drawing(f"Board/BackdropTree{side}", 200, 960, pivot=(0 if left else 1, 0), units=40)
        at = (lambda x: x) if left else (lambda x: 200 - x)
        outline = [
            (34, -20), (74, -20), (70, 300), (72, 640), (74, 840), (90, 920), (130, 952), (6, 952), (34, 900),
            (38, 600),
        ]  # fmt: skip
        trunk = smooth([(at(x), y) for x, y in outline], tension=0.45)
        d.path(trunk, d.linear(at(54) - 22, 0, at(54) + 22, 0, wood, mix(wood, shade, 0.6)))
        for dx in (48, 60):
            d.line(f"M{at(dx)},0C{at(dx + 5)},300 {at(dx - 5)},600 {at(dx + 3)},930", shade, 2.5, opacity=0.4)
        crown(d, lumps, seed, tones=tones)
        d.save()


def slope(d, ridge, lit, shaded, step, floor):
    """A hill of terraces, each under a sunny edge."""
    top = min(y for _, y in ridge)
    for band in range(6):
        sway = lambda x: band * step + 3 * math.sin(x / 70 + band) * min(band, 1)
        line = contour(ridge, sway, x1=WIDTH + 20)
        a, b = (lit, shaded) if band % 2 == 0 else (mix(lit, shaded, 0.3), mix(shaded, lit, 0.2))
        if band:
            d.path(below([(x, y - 2) for x, y in line], floor), dark(shaded, 0.06))
            line = [(x, y + 2) for x, y in line]
        d.path(below(line, floor), d.linear(0, top, WIDTH, top + 300, a, (0.6, mix(a, b, 0.6)), (1, b)))
        d.line(smooth(line, closed=False), light(lit, 0.5), 2.5, opacity=0.6)


def hills():
    d = Drawing("Board/BackdropHills", WIDTH, 464, pivot=(0.5, 0), units=80)
    far = [(-40, 190), (200, 150), (440, 214), (700, 262), (960, 214), (1200, 140), (1440, 176)]
    near = [(-40, 290), (220, 256), (470, 318), (720, 350), (1000, 300), (1230, 250), (1440, 290)]
    slope(d, far, "#f0eab6", "#d3dcae", 24, 464)
    for x, y, size in ((296, 190, 12), (500, 242, 13), (560, 258, 11), (1060, 206, 14), (1104, 190, 12)):
        little_tree(d, x, y, size, "#f2733f")
    cottage(d, 352, 212, 0.46, roof="#b56aa0")
    cottage(d, 430, 236, 0.54, roof="#6f9fc0")
    cottage(d, 936, 244, 0.5, roof="#e59a3c")
    # Mist, which also calms what lies behind a shot.
    d.path(below(contour(far, x1=WIDTH + 20), 464), HAZE, opacity=0.45)
    soft(d, 700, 340, 900, 110, HAZE, 0.9)
    slope(d, near, "#dfe59c", "#acc98b", 30, 464)
    lane = [(1028, 324, 14), (1000, 346, 20), (944, 372, 26), (910, 400, 32), (905, 440, 36)]
    banks = [(x - w / 2, y) for x, y, w in lane] + [(x + w / 2, y) for x, y, w in reversed(lane)]
    d.path(smooth(banks), "#fdf0cb")
    for x, y, size in ((318, 304, 18), (372, 324, 21), (528, 352, 15), (970, 316, 17), (1108, 304, 21)):
        little_tree(d, x, y, size, "#f7b23b")
    cottage(d, 1034, 326, 0.86)
    d.path(below(contour(near, lambda x: -60, x1=WIDTH + 20), 464), HAZE, opacity=0.2)
    d.save()


def blades(d, x, y, size, colour):
    """A few short strokes that make a plane a lawn."""

    def paint():
        d.path("M-9,0Q-8,-6 -13,-11Q-6,-8 -5,0ZM-3,0Q-2,-9 0,-15Q3,-8 2,0ZM4,0Q6,-6 12,-10Q9,-4 8,0Z", colour)

    d.stamp(("blades", colour), paint, f"translate({n(x)} {n(y)}) scale({size:.2f})")


def pebble(d, x, y, r):
    d.ellipse(x + r * 0.3, y + r * 0.35, r, r * 0.6, "#4d7a45", opacity=0.45)
    d.ellipse(x, y, r, r * 0.62, d.linear(x - r, y - r, x + r, y + r, "#fffaf0", "#d9cdb8", "#a99d92"))


def lawn(d):
    line = contour(GROUND, x1=WIDTH + 20)
    d.path(
        below(line, 520),
        d.linear(0, 30, 120, 520, "#e6e584", (0.14, "#c5db6a"), (0.45, "#9aca60"), (1, "#5a9f55")),
    )
    low_light(d, line, ((50, 0.45), (130, 0.3), (230, 0.2)))
    with d.group(clip=d.clip(below(line, 520))):
        way = smooth(WAY, tension=0.6)
        d.path(way, "#6f9348", stroke="#6f9348", width_=9, join="round")
        d.path(way, d.linear(0, 60, 60, 520, "#fff3cc", (0.3, "#f9e4b4"), (0.7, "#eccb97"), (1, "#d6ab72")))
    d.line(smooth([(x, y + 3) for x, y in line], closed=False), "#fff8bd", 6)


def is_lawn(x, y):
    if y < height_at(GROUND, x) + 14:
        return False
    sides = zip(WAY, WAY[1:] + WAY[:1])
    edges = [a[0] for a, b in sides if min(a[1], b[1]) - 8 <= y <= max(a[1], b[1]) + 8]
    return not edges or x < min(edges) - 26 or x > max(edges) + 26


def flowers():
    """Their places and colours, in groups of two colours each."""
    white, pink, amber, lilac = "#fffaf0", "#ffd3dc", "#ffc66f", "#d3c1f7"
    for cx, cy, count, first, second in (
        (312, 112, 3, white, pink), (290, 250, 6, pink, white), (450, 262, 3, white, amber),
        (400, 330, 7, amber, white), (510, 420, 6, lilac, pink), (990, 186, 3, white, amber),
        (1090, 250, 7, lilac, white), (960, 330, 5, white, pink), (1080, 380, 6, amber, white),
        (110, 150, 5, amber, white), (1290, 170, 6, pink, white),
    ):  # fmt: skip
        for i in range(count):
            dx, dy = polar(0, 0, 24 * math.sqrt(i + 0.3), i * 137.5)
            x, y = cx + dx * 1.5, cy + dy * 0.75
            # The lower corners belong to what stands near.
            if is_lawn(x, y) and (y < 320 or abs(x - 700) < 350):
                yield x, y, first if i % 3 else second


def meadow():
    d = Drawing("Board/BackdropMeadow", WIDTH, 520, pivot=(0.5, 0), units=80)
    for lumps, seed in (
        ([(200, 34, 44), (262, 50, 36), (312, 58, 24), (130, 40, 40), (60, 50, 34)], 2),
        ([(1160, 40, 38), (1110, 54, 28), (1216, 44, 44), (1290, 52, 36), (1360, 56, 34)], 3),
    ):
        crown(d, lumps, seed, top=3, tones=TONES[1:])
    lawn(d)
    for x, y, r in (
        (690, 252, 36), (790, 284, 40), (666, 322, 46), (826, 354, 50), (694, 404, 54), (880, 436, 56),
        (720, 486, 60),
    ):  # fmt: skip
        stone_slab(d, x, y, r)
    for x in (246, 1154):  # Where the board's edges stand.
        soft(d, x + 50, 226, 90, 12, "#2b5a40", 0.5, turn=8)

    rng = random.Random(5)
    for _ in range(300):
        x, y = rng.uniform(0, WIDTH), rng.uniform(70, 510)
        if is_lawn(x, y):
            blades(d, x, y, 0.5 + y / 420, "#dcea8a" if rng.random() < 0.5 else "#5f9f4e")
    fence(d, [(x, height_at(GROUND, x) + 52) for x in (1016, 1070, 1124)])
    for x, y, colour in sorted(flowers(), key=lambda plant: plant[1]):
        size = (0.5 + y / 460) * rng.uniform(0.8, 1.1)
        if rng.random() < 0.4:
            grass(d, x - 12, y + 8, size)
        flower(d, x, y, size * 8.5, colour)
    for x, y, r in (
        (392, 212, 9), (412, 222, 6), (930, 200, 10), (950, 192, 6), (546, 252, 8), (902, 296, 9),
        (556, 330, 11),
    ):  # fmt: skip
        pebble(d, x, y, r)
    d.save()


def at_the_feet():
    """What grows where something stands in the ground, and the shade that it throws from there."""
    d = Drawing("Board/Tuft", 150, 110, pivot=(0.5, 0.22), units=80)
    for x, y, size, colour in ((34, 92, 1.8, "#7fba55"), (112, 92, 1.7, "#5d9a4a")):
        blades(d, x, y, size, colour)
    for x, y, turn, size in ((58, 90, -46, 1.05), (86, 90, 48, 1.0), (66, 92, -14, 1.3), (80, 94, 20, 1.15)):
        leaf(d, x, y, turn, size, "#a6d45c", "#4d9248", 3)
    d.save()

    d = Drawing("Board/Shade", 200, 60, pivot=(0.3, 0.5), units=60)
    soft(d, 112, 32, 86, 20, "#5a3528", 0.42, turn=5)
    soft(d, 64, 28, 46, 13, "#4a2a22", 0.6)
    d.save()


def near_plants():
    """Close to the eye, in the corners, and rooted below the lowest edge that a screen has."""
    for side in ("Left", "Right"):
        left = side == "Left"
        d = Drawing(f"Board/Near{side}", 400, 300, pivot=(0.5, 0), units=80)
        rng = random.Random(2 if left else 7)
        at = (lambda x: x) if left else (lambda x: 400 - x)
        for i in range(70):
            x = 24 + i * 5 + rng.uniform(-10, 10)
            tall = (284 - max(abs(x - 190) - 40, 0) * 0.9) * rng.uniform(0.66, 1)
            lean = rng.uniform(-20, 44) * (1 if left else -1)
            tone = rng.choice(("#2f6b4a", "#3a7a4a", "#4d8f4d", "#6aa84f" if left else "#4d8f4d"))
            near_blade(d, at(x), 306, tall, lean, tone)
        near_flower(d, at(176), 62, 19, "#ffd3c9", 306)
        near_flower(d, at(238), 100, 16, "#ffc07a", 306)
        near_flower(d, at(292), 160, 15, "#fffaf0", 306)
        d.save()


def living():
    # Long and flat: round ones pass for bubbles.
    d = Drawing("Board/Cloud", 400, 70, units=60)
    for x, y, rx, ry in ((200, 40, 198, 13), (140, 26, 120, 9), (262, 52, 126, 9)):
        soft(d, x, y, rx, ry, "#fffaf0", 0.95)
    d.save()

    d = Drawing("Board/Butterfly", 84, 72, units=140)
    for mirror in (None, "translate(84 0) scale(-1 1)"):
        with d.group(move=mirror):
            for data, paint in (
                ("M41,38C34,8 10,0 5,12C1,26 18,42 41,38Z", "#ffb9c9"),
                ("M41,38C20,38 10,50 16,60C26,70 40,58 41,38Z", "#ffd98a"),
            ):
                d.path(data, paint, stroke="#8a4468", width_=4, join="round")
            d.circle(17, 18, 5, "#fffaf0")
    d.line("M42,26V54", "#4a2f3a", 6)
    d.line("M42,26Q40,14 33,10M42,26Q44,14 51,10", "#4a2f3a", 2)
    d.save()


def draw():
    sky()
    old_trees()
    hills()
    meadow()
    at_the_feet()
    near_plants()
    living()
