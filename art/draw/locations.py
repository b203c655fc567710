"""The nine locations of the village: four layers for each, its two cards, and what lies behind its levels.

The layers meet at the horizon: sky, far and near stand on it, the ground hangs from it. A unit is two canvas pixels.
"""

import random
from dataclasses import dataclass, replace

import decorations as things
import grounds
import places
from backdrops import FOLDER
from pen import *
from title import below, contour, crown, height_at, little_tree, mountain_range, soft, TONES

SKY_SIZE, FAR_SIZE, NEAR_SIZE, GROUND_SIZE = (1080, 600), (1200, 400), (1300, 300), (grounds.WIDTH, grounds.HEIGHT)


def stand(d, paint, x, y, size):
    """Something of the pen's grid, with its foot there."""
    d.stamp(paint, lambda: paint(Pen(d)), f"translate({n(x)} {n(y)}) scale({size / 128:.2f}) translate(-64 -112)")


GATE = 852  # On the near layer: where the avenue of the ground meets it, before the landmark.


def row(d, paints, y, size, step, seed, width=1300, gap=0):
    rng = random.Random(seed)
    for i, x in enumerate(range(rng.randrange(step), width + step, step)):
        if abs(x - GATE) < gap:
            continue
        stand(d, paints[i % len(paints)], x + rng.uniform(-0.3, 0.3) * step, y + rng.uniform(-4, 4), size * rng.uniform(0.8, 1.15))


def hill(d, heights, high, low, size=FAR_SIZE):
    """Its ridge runs through the heights above the horizon, evenly spread."""
    width, foot = size
    ridge = [(-20 + (width + 40) * i / (len(heights) - 1), foot - h) for i, h in enumerate(heights)]
    line = contour(ridge, x1=width + 20)
    d.path(below(line, foot), d.linear(0, foot - max(heights), 0, foot, high, low))
    d.line(smooth([(x, y + 1.5) for x, y in line], closed=False), light(high, 0.45), 2.4, opacity=0.7)
    return ridge


def ranges(d, *rows):
    """Mountains, the farthest first: the heights of their tops and saddles from left to right, lit, shade and mist."""
    for heights, *colours in rows:
        step = (FAR_SIZE[0] + 80) / (len(heights) - 1)
        mountain_range(d, [(-40 + i * step, FAR_SIZE[1] - h) for i, h in enumerate(heights)], *colours, FAR_SIZE[1] + 10)


def bush(colour, fruit=None):
    def paint(p):
        p.cloud(colour, 34, 96, 17, 52, 84, 20, 78, 86, 19, 96, 98, 15, 64, 100, 15)
        if fruit:
            p.dots(fruit, 3.4, 36, 94, 54, 80, 76, 88, 94, 98, 60, 100)

    return paint


def tree(colour, fruit=None):
    def paint(p):
        things.trunk(p, 50, 7)
        things.crown(p, colour)
        if fruit:
            p.dots(fruit, 3.4, 36, 34, 60, 20, 88, 32, 56, 44, 24, 54, 104, 52, 80, 48)

    return paint


def fir(colour, snow=None):
    def paint(p):
        for top, foot, w in ((56, 108, 38), (30, 78, 29), (6, 48, 19)):
            tier = p.shape(f"M64,{top}L{64 + w},{foot}Q64,{foot + 10} {64 - w},{foot}Z", colour)
            if snow:
                with p.inside(tier):
                    p.mark(f"M{64 - w},{foot}Q64,{foot + 10} {64 + w},{foot}", snow, 13, 1)

    return paint


def boulders(colour):
    return lambda p: [p.rock(x, 112, r, colour) for x, r in ((56, 36), (94, 20), (24, 16))]


def fronds(colour):
    return lambda p: [p.leaf(64, 114, turn, 72 - abs(turn) // 4, colour, 0.26) for turn in (-70, 70, -42, 42, -14, 16)]


def fence(p):
    p.stick("M0,84H128M0,100H128", OAK, 3.5)
    for x in range(16, 128, 32):
        p.poly(PINE, x - 6, 112, x - 6, 76, x, 68, x + 6, 76, x + 6, 112, r=1)


def garland(d, y, span, hang):
    """Strings from post to post along the near layer; `hang` puts something on them."""
    p = Pen(d, 1)
    for x0 in range(-40, 1300, span):
        p.mark(f"M{x0},{y}q{span // 2},60 {span},0", BARK, 1.4, 1)
        for i in range(1, 10):
            hang(p, x0 + span * i / 10, y + 120 * i / 10 * (1 - i / 10), (CORAL, LAMP, TEAL, PAPER, SKY)[i % 5])
        p.stick(f"M{x0},292V{y - 6}", OAK, 4)


# Landmarks, one for each place, at the end of the avenue ----------------------------------------------------------


AUTUMN = (
    ("#6b2f35", "#8c4338", "#a85a3a"),
    ("#8c4338", "#b85f38", "#d4803c"),
    ("#b85f38", "#dd8a3e", "#f0ad4c"),
    ("#cf7a3a", "#eda848", "#f8cf6a"),
    ("#d99640", "#f4c45c", "#fbe394"),
)


def great_tree(d, seed, tones=TONES, door=TEAL):
    """Hollow, and lived in."""

    def trunk(p):
        p.shape("M36,112Q50,96 48,70L44,40H84L80,70Q78,96 92,112Q78,107 64,112Q50,107 36,112Z", OAK)
        p.mark("M54,46Q58,80 46,106M75,48Q70,84 82,106M64,44V56", BARK, 1.4, 0.5)
        p.door(64, 112, 18, 27, door)
        p.glow(64, 66, 15)
        p.window(64, 66, 7)
        for x in (48, 80):
            p.stick(f"M{x},86v5", IRON, 0.8)
            p.glow(x, 94, 8)
            p.ball(x, 94, 2.6, LAMP)

    stand(d, trunk, GATE, 288, 250)
    crown(d, ((GATE - 82, 132, 52), (GATE + 84, 128, 54), (GATE - 46, 92, 58), (GATE + 50, 88, 60), (GATE, 70, 62)), seed, tones=tones)


def finish(p):
    for x in (20, 108):
        p.courses(p.box(x - 8, 40, 16, 72, PAPER), SKY, 12, 16)
        p.flag(x, 36, 22, CORAL)
        p.poly(SKY, x - 11, 41, x, 30, x + 11, 41)
    board = p.box(14, 42, 100, 22, "#3f78c4", 3)
    with p.inside(board):
        for i in range(20):
            p.d.rect(14 + i * 5, 42 + i % 2 * 5, 5, 5, 0, PAPER)
            p.d.rect(14 + i * 5, 54 + i % 2 * 5, 5, 5, 0, PAPER)
    p.ball(64, 53, 12, GOLD)
    p.d.path(rounded(star(64, 53, 7.5, 3.4, 5), 0.6), PAPER)


def starry_fir(p):
    fir(FIR, SNOW)(p)
    for i, (x, y) in enumerate(((60, 24), (72, 36), (52, 44), (78, 62), (60, 58), (42, 70), (88, 92), (70, 82), (52, 92), (34, 98))):
        p.glow(x, y, 8)
        p.ball(x, y, 2.7, (CORAL, LAMP, SKY, ROSE)[i % 4])
    p.glow(64, 6, 22)
    p.shape(rounded(star(64, 6, 10, 4.4, 5), 0.8), LAMP)


def stranded_ship(p):
    with p.at(64, 112, 1, -7):
        p.stick("M0,-20V-104M-34,-22V-70", OAK, 3)
        p.shape("M3,-98Q44,-82 40,-42Q22,-48 3,-40Z", PAPER)
        p.stripes(p.shape("M-3,-92Q-34,-74 -30,-42Q-16,-46 -3,-38Z", PAPER), CORAL, 3)
        p.poly(TEAL, 0, -104, 17, -99, 0, -94, r=1)
        hull = p.shape("M-60,-40Q-56,-4 -34,4H34Q54,-8 62,-34Q40,-22 0,-22Q-40,-22 -60,-40Z", OAK)
        p.courses(hull, BARK, 8)
        p.mark("M-59,-37Q-40,-19 0,-19Q40,-19 61,-31", LAMP, 2.4, 1)
        for x in (-26, 0, 26):
            p.window(x, -9, 5)
    p.shape("M2,112Q24,100 60,106Q100,98 126,112Z", "#f8e3b0")


def temple(p):
    for i, (w, y) in enumerate(((60, 92), (50, 72), (39, 52), (27, 32))):
        p.courses(p.box(64 - w, y, 2 * w, 20, "#b9bf9c"), STONE, 10, 16)
        p.mark(f"M{64 - w},{y + 1}h{2 * w}", LIME, 3.4, 0.9)
        for x in (64 - w + 5, 64 + w - 9):
            p.mark(f"M{x},{y + 1}q4,8 1,15", LEAF, 2.4, 1)
    p.shape("M50,112L54,32H74L78,112Z", "#d9d6b0")
    p.mark("".join(f"M{n(54 - (y - 32) / 20)},{y}h{n(20 + (y - 32) / 10)}" for y in range(38, 112, 7)), SLATE, 1.3, 0.6)
    p.door(64, 33, 20, 19, HOLE)
    p.box(42, 8, 44, 7, "#b9bf9c")
    p.glow(64, 10, 18)
    p.ball(64, 9, 7, GOLD)


def observatory(p):
    p.glow(64, 44, 62, SKY)
    p.drum(64, 74, 108, 46, "#d6d6ee")
    p.shape("M20,72C20,12 108,12 108,72Q64,86 20,72Z", "#8f8fd0")
    p.shape("M56,28Q64,24 74,28L84,76Q72,79 62,79Z", "#2b2a66")
    with p.at(70, 54, 1, 38):
        p.box(-6, -46, 12, 46, STEEL)
        p.box(-8, -50, 16, 8, GOLD)
    for x in (32, 96):
        p.window(x, 94, 6, glass=WATER)
    p.door(64, 121, 17, 26, TEAL)


# What is far, and what is near -----------------------------------------------------------------------------------


def orchard_far(d):
    ranges(
        d,
        ((128, 196, 138, 240, 164, 262, 168, 216, 138, 228, 136), "#f0c3a6", "#c795a0", "#ffe3b4"),
        ((98, 150, 98, 158, 96, 162, 100, 152), "#d9c7a0", "#a6a593", "#f7dfb0"),
    )
    rng = random.Random(1)
    for heights, high, low, size in (((150, 105, 160, 115, 150), "#cfd48e", "#a9c47c", 6), ((80, 125, 70, 120, 85), "#b4cf68", "#86b35c", 10)):
        ridge = hill(d, heights, high, low)
        for drop in (14, 30, 48):
            d.line(smooth(contour(ridge, lambda x: drop, x1=1220), closed=False), dark(low, 0.1), 1.6, opacity=0.45)
        for _ in range(26):
            x = rng.uniform(0, 1200)
            little_tree(d, x, height_at(ridge, x) + rng.choice((14, 30)), size, "#ee6a4d")


def orchard_near(d):
    row(d, (tree(LEAF, CORAL), tree(MOSS, PUMPKIN)), 282, 92, 170, 3, gap=70)
    great_tree(d, 1)
    for x in range(0, 1340, 64):
        if abs(x - GATE) > 60:
            stand(d, fence, x, 292, 64)
    row(d, (bush(LEAF, PLUM), bush(MOSS, PAPER)), 293, 62, 120, 4, gap=50)


def balloons(d):
    for x, y, size in ((260, 170, 60), (700, 150, 44), (930, 215, 34)):
        stand(d, things.balloon, x, y, size)


def field_far(d):
    ranges(
        d,
        ((150, 212, 160, 176, 150, 250, 170, 224, 152), "#bccbe2", "#7f92bd", "#e9efd6"),
        ((120, 150, 110, 172, 120, 150), "#bcd3c0", "#86a8a4", "#e4ecc8"),
    )
    hill(d, (110, 130, 95, 135, 100, 120), "#bcd894", "#9cc688")
    hill(d, (70, 60, 85, 55, 75), "#a6d274", "#7fba66")


def field_near(d):
    def stands(p):
        for i, colour in enumerate((PINE, OAK, PINE)):
            p.box(12 - 4 * i, 76 + 12 * i, 104 + 8 * i, 12, colour)
        p.stick("M14,76V44M114,76V44", OAK, 3)
        p.awning(4, 124, 30, 46, SKY)

    def poplar(p):
        p.stick("M64,112V90", BARK, 6)
        p.cloud(LEAF, 64, 80, 20, 64, 54, 19, 64, 32, 15, 64, 17, 9)

    row(d, (poplar,), 284, 125, 85, 5)
    for x in (240, 500, 1180):
        stand(d, stands, x, 290, 140)
    stand(d, finish, GATE, 290, 230)
    garland(d, 196, 230, lambda p, x, y, colour: p.poly(colour, x - 7, y, x + 7, y, x, y + 15, r=1))
    row(d, (bush(LEAF),), 294, 50, 75, 6, gap=64)


def winter_far(d):
    ranges(
        d,
        ((190, 262, 176, 226, 170, 292, 186, 236, 168, 262, 190), "#fbfdff", "#7f97cf", "#d5e1f5"),
        ((110, 176, 116, 160, 112, 184, 108, 166), "#eef5ff", "#94acd8", "#dfe9f8"),
    )
    hill(d, (95, 60, 105, 65, 90), "#f4f8ff", "#c5d6ee")
    row(d, (fir("#86aec0", SNOW),), 372, 44, 37, 7, 1200)


def winter_near(d):
    row(d, (fir(FIR, SNOW), fir("#3f8583", SNOW)), 286, 128, 95, 8)
    stand(d, starry_fir, GATE, 290, 290)
    row(d, (bush(SNOW), bush(SNOW), boulders(ICE)), 294, 70, 80, 9, gap=40)


def beach_far(d):
    ranges(
        d,
        ((96, 100, 178, 226, 160, 108, 98, 96, 104, 166, 194, 118, 96), "#9fd0a6", "#4c9488", "#d4ecd6"),
    )
    d.rect(0, 285, 1200, 115, 0, d.linear(0, 285, 0, 400, "#4fa6d8", "#7fe0dc"))
    rng = random.Random(2)
    for _ in range(70):
        d.line(f"M{n(rng.uniform(0, 1200))},{n(rng.uniform(292, 392))}q7,3 {rng.randrange(12, 30)},0", "#ffffff", 1.6, opacity=0.6)
    for x, size in ((560, 46), (790, 30)):
        stand(d, things.rowboat, x, 312, size)


def beach_near(d):
    foam = wave_line(-20, 1320, 282, 4, 110)
    d.path(below(foam, 300), "#f8e3b0")
    d.line(smooth(foam, closed=False), "#ffffff", 7, opacity=0.9)
    for x, size in ((70, 190), (170, 135), (500, 120), (1030, 150), (1150, 140), (1235, 195)):
        stand(d, things.palm_tree, x, 292, size)
    stand(d, stranded_ship, GATE, 290, 250)
    row(d, (boulders(SLATE), fronds(LIME)), 294, 44, 170, 10, gap=90)


def jungle_far(d):
    for x, h, w, colour in ((120, 260, 90, "#86c2a4"), (430, 215, 110, "#86c2a4"), (980, 275, 100, "#86c2a4"), (690, 235, 85, "#62ab8a")):
        d.path(rounded([(x - w, 420), (x - w * 0.7, 400 - h), (x + w * 0.7, 400 - h), (x + w, 420)], 50), d.linear(0, 400 - h, 0, 400, colour, "#cfe9c4"))
        d.line(f"M{x + 14},{426 - h}V400", "#e9fbff", 13, opacity=0.8)
        d.line(f"M{x + 11},{432 - h}V400", WATER, 3, opacity=0.6, dash="26 14")
    for y, colour in ((330, "#6fb783"), (365, "#4c9c6c")):
        d.path("".join(circle_path(x, y + 14 * math.sin(x), 42) for x in range(0, 1260, 52)) + f"M0,{y}H1200V400H0Z", colour)


def jungle_near(d):
    row(d, (tree(FIR), things.palm_tree, tree("#55a85a")), 288, 165, 150, 11)
    stand(d, temple, GATE, 290, 250)
    row(d, (fronds(FIR), fronds(LEAF), bush("#55a85a", CORAL), fronds(LIME)), 295, 84, 62, 12, gap=60)


def theatre_far(d):
    rng = random.Random(3)
    for x, lean in ((280, 150), (880, -170)):
        d.path(f"M{x},400L{x + lean - 50},40H{x + lean + 50}Z", d.linear(0, 400, 0, 40, (0, LAMP, 0.5), (1, LAMP, 0)))
    for colour, low, high in (("#9a6cb0", 150, 215), ("#6d4a94", 90, 160)):
        for x in range(-20, 1200, 74):
            y = 400 - rng.uniform(low, high)
            roof = f"Q{x + 33},{n(y - 52)} " if rng.random() < 0.5 else f"L{x + 33},{n(y - 34)}L"
            d.path(f"M{x},400V{n(y)}{roof}{x + 66},{n(y)}V400Z", colour)
            for dx, dy in rng.sample(((14, 10), (42, 10), (14, 40), (42, 40)), 2):
                d.rect(x + dx, y + dy, 10, 15, 5, LAMP, opacity=0.8)


def theatre_near(d):
    def stage(p):
        p.box(10, 26, 108, 86, "#3a2a5c")
        p.glow(64, 92, 40)
        for curtain in ("M12,28H64Q56,68 28,82L36,112H12Z", "M116,28H64Q72,68 100,82L92,112H116Z"):
            p.stripes(p.shape(curtain, WINE), "#d84a5f", 3)
        p.stick("M10,112V28M118,112V28M13,82H28M100,82H115", GOLD, 4.5)
        p.shape("M4,32V22Q44,22 64,6Q84,22 124,22V32Z", GOLD)
        p.flower(64, 21, 6, CORAL)

    def bulb(p, x, y, colour):
        p.glow(x, y + 4, 11)
        p.ball(x, y + 4, 3.6, light(colour, 0.4))

    garland(d, 150, 260, bulb)
    for x, size in ((210, 180), (490, 180), (1200, 180), (GATE, 280)):
        stand(d, stage, x, 288, size)
    p = Pen(d, 1)
    for x in range(8, 1300, 20):
        p.oval(x, 276, 5, 14, PAPER)
    for y in (256, 287):
        p.box(-10, y, 1320, 8, GOLD)


def desert_far(d):
    ranges(
        d,
        ((120, 208, 212, 136, 128, 176, 172, 118, 130, 238, 242, 150, 120), "#eda47c", "#b0605c", "#fbd8a6"),
    )
    hill(d, (120, 70, 135, 60, 125, 80), "#f7c884", "#e9a664")
    hill(d, (50, 95, 45, 90, 40), "#fad89a", "#eeb674")


def desert_near(d):
    for x, size in ((260, 170), (1150, 140), (GATE, 290)):
        stand(d, things.sandstone_arch, x, 290, size)
    row(d, (things.cactus, boulders(CLAY), things.palm_tree, boulders("#e8a565")), 291, 88, 135, 13, gap=80)
    row(d, (fronds("#a9b866"),), 295, 34, 90, 14)


def planets(d):
    p = Pen(d, 0)
    p.glow(720, 170, 110, SKY)
    with p.inside(p.oval(720, 170, 56, 56, "#5fa9e6")):
        p.cloud(LEAF, 698, 150, 20, 716, 140, 14, 744, 190, 19, 730, 204, 13)
        p.mark("M672,182q24,-10 44,0M730,150q20,-8 40,2", "#ffffff", 6, 0.7)
    p.ball(380, 160, 19, ROSE)
    d.ellipse(380, 160, 36, 8, turn=-18, stroke=LAMP, width_=3)


def moon_far(d):
    ranges(
        d,
        ((98, 172, 112, 140, 96, 104, 96, 158, 110, 196, 120), "#9c99cf", "#48448a", "#7774b4"),
    )
    hill(d, (60, 80, 45, 75, 50), "#a9a9d2", "#8585b8")


def moon_near(d):
    def spires(p):
        for x, h, turn, colour in ((52, 66, -18, WATER), (66, 100, 4, LILAC), (80, 50, 30, ROSE)):
            things.crystal(p, x, 112, h, turn, colour)

    row(d, (spires, boulders("#9a9cc0"), boulders("#8385ad")), 292, 104, 115, 15, gap=60)
    stand(d, observatory, GATE, 272, 220)
    row(d, (boulders("#b4b9d6"),), 295, 40, 70, 16, gap=50)


def forest_far(d):
    rng = random.Random(4)
    for colour, width, step in (("#9cc4a4", 16, 70), ("#6fa08c", 26, 125)):
        for x in range(0, 1260, step):
            x += rng.uniform(-20, 20)
            d.path(f"M{n(x - width)},400Q{n(x - width / 3)},300 {n(x - width / 2)},90h{width}Q{n(x + width / 3)},300 {n(x + width)},400Z", colour)
        d.path("".join(circle_path(x, 96 + 22 * math.sin(x + width), 62) for x in range(0, 1260, 70)), colour)
    for x in (300, 620, 900):
        d.path(f"M{x},130h36l130,270h-90Z", d.linear(0, 130, 0, 400, (0, "#fff6c8", 0), (0.3, "#fff6c8", 0.45), (1, "#fff6c8", 0)))
    hill(d, (50, 70, 40, 65, 45), "#7fb07a", "#5a9468")


def forest_near(d):
    row(d, (tree("#e8a93c"), fir(FIR), tree("#d9743c"), fir("#4f8a5a")), 288, 185, 175, 17, gap=60)
    great_tree(d, 5, AUTUMN, CORAL)
    row(d, (fronds(MOSS), lambda p: p.toadstool(64, 112, 34), bush(FIR), lambda p: p.toadstool(64, 112, 26, PLUM)), 295, 66, 72, 18, gap=50)


# What lies on the ground -----------------------------------------------------------------------------------------


def blades(colour):
    return lambda d: d.line("M-4,0l-2,-6M0,0V-8M4,0l2,-6", colour, 1.5)


def daisy(colour):
    def paint(d):
        d.path("".join(circle_path(*polar(0, 0, 2.6, a), 1.9) for a in range(18, 378, 72)), colour)
        d.circle(0, 0, 1.5, GOLD)

    return paint


def pebble(colour):
    return lambda d: [d.ellipse(0, y, 5 + y / 2, 2.8, c) for y, c in ((1.2, dark(colour, 0.18)), (0, colour))]


def ripple(colour):
    return lambda d: d.line("M-20,0q10,-5 20,0t20,0", colour, 1.5, opacity=0.6)


def spark(colour):
    return lambda d: d.path(rounded(star(0, 0, 4.5, 1.4, 4), 0.3), colour)


def scrap(colour):
    return lambda d: d.path("M-5,1Q-1,-5 5,-2Q2,4 -5,1Z", colour)


def crater(d):
    for y, r, colour in ((0, 19, "#c9cbe4"), (0, 15, "#8688b4"), (1.6, 13, "#9d9fc6")):
        d.ellipse(0, y, r, r * 0.4, colour)


@dataclass
class Location:
    id: str
    variant: str
    sky: tuple
    far: callable
    near: callable
    terrain: grounds.Terrain
    litter: tuple
    sights: tuple
    night: bool = False
    aloft: callable = None


T, G = things, grounds
ORCHARD = G.Terrain(
    ("#d2e076", "#a2cd5c", "#5d9f4e"), G.of_trees, "#245a4a", "#f3dba2", G.slabs("#fff0c8"),
    G.stream(), ("#6fa848", "#ecd9a0", "#3f9cc8", "#74cfe6"), G.lilies, OAK,
    ("#9ccb58", "#ecd39a"), ("#efe7d2", G.posy("#6fb04c", ROSE, PAPER, LILAC)), 24,
)  # fmt: skip
FIELD = G.Terrain(
    ("#c6e383", "#8fcf66", "#4f9f54"), G.of_trees, "#1f5a52", "#f4e3b4", G.slabs("#fff6da"),
    G.stream(630, 14, 190, 32), ("#68b256", "#fffaf0", "#c9683f", "#e8875a"), G.lanes, None,
    ("#86c95c", "#f2ddb0"), ("#fffaf0", G.flag(CORAL)),
)  # fmt: skip
SNOWFIELD = G.Terrain(
    ("#fff6f0", "#e6effc", "#b4cbec"), G.of_firs, "#4a68ac", "#c6d8f0", G.prints("#9db6dc"),
    G.stream(622, 18, 130, 34), ("#ffffff", "#dcebfb", "#6fa8dc", "#a8d8f2"), G.cracks, OAK,
    ("#dce9fa", "#b9cde8"), ("#ffffff", G.posy("#4f9a78", CORAL, CORAL)),
)  # fmt: skip
SHORE = G.Terrain(
    ("#fdedc0", "#f7dca0", "#e8b878"), G.of_palms, "#9a6242", "#e9c88c", G.planks("#c99a66"),
    G.stream(540, 20, 120, 100), ("#edcf94", "#fffaf0", "#5cc8dc", "#5fd0dc"), G.glints(), PINE,
    ("#f6dca4", "#e6bd80"), (PAPER, G.shell(ROSE)),
)  # fmt: skip
CLEARING = G.Terrain(
    ("#b4d86a", "#70b758", "#2f8050"), G.of_palms, "#0f4a44", "#cfa468", G.slabs("#e9d3a0"),
    G.stream(628, 28, 110, 33), ("#3f8f4c", "#c99c62", "#1a9090", "#4cc8b8"), G.lilies, BARK,
    ("#66b050", "#b98452"), ("#bcc4a8", G.posy("#2f8a54", CORAL, LAMP)),
)  # fmt: skip
PROMENADE = G.Terrain(
    ("#f2c08c", "#d0926a", "#8a5468"), G.of_trees, "#42245c", "#f0cf9c", G.carpet,
    G.stream(640, 0, 90, 27), ("#8a5468", "#f6c860", "#40367e", "#6a58b0"), G.glints(LAMP), GOLD,
    ("#a65a70", "#e8b884"), ("#ffe9b0", G.bulb()),
)  # fmt: skip
DUNES = G.Terrain(
    ("#fde0a0", "#f6c27e", "#d98f58"), G.of_palms, "#8a3f40", "#fdebc4", G.slabs("#f0c890"),
    G.stream(652, 30, 64, 12), ("#9cbc62", "#d8d488", "#2a9cac", "#62ccc8"), G.glints(), CLAY,
    ("#eebc78", "#d99860"), ("#f8e0b4", G.posy("#7fa85c", CORAL, ROSE)),
)  # fmt: skip
DUST = G.Terrain(
    ("#d4d3ec", "#aeaed4", "#7674aa"), G.of_rocks, "#2a2564", "#c9c9e8", G.prints("#8e8dbe"),
    G.stream(648, 16, 34, 12), ("#8b89bc", "#e4e2fa", "#3f6fd0", "#66d0f0"), G.glints(), STEEL,
    ("#9a99cc", "#7c7ab0"), ("#e9e8fa", G.shard(WATER, LILAC)),
)  # fmt: skip
GLADE = G.Terrain(
    ("#c8cc74", "#86a858", "#41704a"), G.of_firs, "#173f40", "#d4b078", G.slabs("#e8d2a4"),
    G.stream(652, 32, 66, 15), ("#5f8a4a", "#b89c68", "#2a7680", "#58b0a8"), G.stepping_stones, BARK,
    ("#7fa24c", "#b48a58"), ("#c6c8b4", G.toadstool(CORAL)),
)  # fmt: skip

LOCATIONS = (
    Location("village", "village", ("#7db9de", "#cfe0d4", "#ffe2a6", "#ffd092"), orchard_far, orchard_near, ORCHARD,
             (blades("#62a44a"), blades("#d5e886"), blades("#62a44a"), daisy(PAPER), daisy(ROSE)),
             (T.stone_well, T.MODELS["WumpleHouse"], T.berry_cart)),
    Location("gym", "village", ("#4f9fdc", "#8cc8ec", "#d9eef0", "#fdf0c8"), field_far, field_near, FIELD,
             (blades("#58a04e"), blades("#c5e88e")), (T.trampoline, T.climbing_tree, T.juice_stand), aloft=balloons),
    Location("winter", "ice", ("#5d8cc8", "#a5c2e8", "#ecdff0", "#ffe3d0"), winter_far, winter_near, SNOWFIELD,
             (ripple("#a9c2e4"), spark("#ffffff"), pebble("#f6faff")), (T.snow_wumple, T.igloo, T.cocoa_stand)),
    Location("beach", "beach", ("#3fa5e6", "#86d0f2", "#d4f2f4", "#fff2cc"), beach_far, beach_near, SHORE,
             (ripple("#dcb070"), ripple("#fff3d0"), pebble(PAPER), spark(CORAL), pebble(ROSE)), (T.sand_castle, T.lighthouse, T.parasol)),
    Location("jungle", "jungle", ("#58b4b4", "#9cd8c0", "#e2f0bc", "#fbf0b4"), jungle_far, jungle_near, CLEARING,
             (blades("#2f7f4e"), scrap(LIME), blades("#a9dc76"), daisy(CORAL)), (T.bongo_drums, T.tree_house, T.mossy_idol)),
    Location("theatre", "theater", ("#33286e", "#6a469c", "#c874a4", "#ffb48e"), theatre_far, theatre_near, PROMENADE,
             (scrap(ROSE), spark(LAMP)), (T.popcorn_cart, T.carousel, T.ticket_booth), True),
    Location("desert", "desert", ("#6aa6cc", "#e8d0b0", "#ffc888", "#ffad74"), desert_far, desert_near, DUNES,
             (ripple("#cf8848"), ripple("#ffe6b0"), pebble(CLAY)), (T.clay_pots, T.dome_house, T.nomad_tent)),
    Location("moon", "space", ("#141440", "#26235e", "#453a88", "#7460ac"), moon_far, moon_near, DUST,
             (pebble("#c9cbe4"), spark("#eef0ff"), pebble("#a5a7cc"), crater), (T.moon_rover, T.rocket, T.greenhouse), True, planets),
    Location("forest", "forest", ("#6fa892", "#a9cca4", "#e6e8b0", "#fbeab0"), forest_far, forest_near, GLADE,
             (scrap(PUMPKIN), blades("#4a7c44"), scrap(GOLD), blades("#bcd27a"), scrap(CLAY)), (T.stump_table, T.toadstool_house, T.log_cabin)),
)  # fmt: skip


def sky(d, at):
    d.rect(0, 0, *SKY_SIZE, 0, d.linear(0, 120, 0, 540, *at.sky))
    rng = random.Random(at.id)
    if at.night:
        for _ in range(170):
            d.circle(rng.uniform(0, 1080), rng.uniform(0, 500), rng.uniform(0.7, 2), "#fffbe6", opacity=round(rng.uniform(0.4, 1), 1))
        return
    soft(d, 400, 370, 190, 150, "#fff8d8", 0.9)
    d.circle(400, 370, 27, "#fffdf2")
    for x, y, size in ((130, 330, 1), (640, 350, 0.8), (900, 280, 1.2), (300, 190, 1.3), (760, 130, 1), (520, 260, 0.6)):
        lumps = ((-34, 4, 13), (-14, -6, 19), (12, -9, 22), (36, 3, 14))
        shape = "".join(circle_path(*lump) for lump in lumps) + rect_path(-56, 2, 114, 16, 8)
        d.path(shape, d.linear(0, -20, 0, 20, "#fffdf6", mix("#ffffff", at.sky[2], 0.7)), opacity=0.85, move=f"translate({x} {y}) scale({size})")


def far(d, at):
    if at.aloft:
        at.aloft(d)
    at.far(d)


LAYERS = {  # Its size, how much finer than half the canvas it is drawn, and by what.
    "Sky": (SKY_SIZE, 1, sky),
    "Far": (FAR_SIZE, 1.5, far),
    "Near": (NEAR_SIZE, 1.5, lambda d, at: at.near(d)),
    "Ground": (GROUND_SIZE, 1.5, lambda d, at: grounds.ground(d, at, grounds.plots(at.id))),
}


def scenery(d, at, middle, horizon, size, layers=("Sky", "Far", "Ground", "Near")):
    """The place without its beds, for pictures in which nothing is built."""
    with d.group(move=f"translate({middle} {horizon}) scale({size})"):
        for layer in layers:
            (width, height), _, paint = LAYERS[layer]
            top = {"Ground": 0, "Near": 8 - height}.get(layer, -height)
            # The landmark stands at the avenue's end, as in the village when it opens.
            left = grounds.avenue(0)[0] - grounds.WIDTH / 2 - GATE if layer == "Near" else -width / 2
            with d.group(move=f"translate({n(left)} {top})"):
                grounds.ground(d, at) if layer == "Ground" else paint(d, at)


def card(at, suffix, sights):
    d = Drawing(f"CollectionBackgrounds_Thumbs/{at.id}Location{suffix}", 560, 380)
    with d.group(clip=d.clip(rect_path(0, 0, 560, 380, 28))):
        scenery(d, at, 280, 230, 0.72)
        for paint, x, y, size in sights:
            stand(d, paint, x, y, size)
    d.save()


def level_backdrop(at):
    """Darker than in the village where the bubbles hang, and with nothing aloft that looks like one of them."""
    d = places.place(f"{FOLDER}{at.id}Location", (dark(at.sky[0], 0.2), dark(at.sky[1], 0.16), at.sky[3]), (160, 760), at.sky[2])
    if at.night:
        places.specks(d, 6, 60, "#fffbe6", 0, 700, 1.8)
    scenery(d, replace(at, aloft=None), 360, 900, 0.66, ("Far", "Ground", "Near"))
    d.save()


def in_the_distance():
    """Behind the loading screen, blurred by being shown four times as large."""
    d = Drawing("Loading/Valley", 360, 600)
    with d.group(clip=d.clip("M0,0H360V600H0Z")):
        scenery(d, LOCATIONS[0], -20, 330, 0.7)  # The avenue runs down its middle.
    d.rect(0, 0, 360, 600, 0, CREAM, opacity=0.42)
    d.save()


def vignette():
    """Behind lists that end early: the valley without its sky, as if printed on the paper, into which it fades."""
    d = Drawing("Village/Panes/Art/Valley", 514, 300)
    with d.group(clip=d.clip("M0,0H514V300H0Z")):
        scenery(d, LOCATIONS[0], 40, 238, 0.8, ("Far", "Ground", "Near"))
    fade = (0, CREAM, 0), (1, CREAM)
    d.rect(0, 0, 70, 300, 0, d.linear(70, 0, 0, 0, *fade))
    d.rect(444, 0, 70, 300, 0, d.linear(444, 0, 514, 0, *fade))
    d.rect(0, 240, 514, 60, 0, d.linear(0, 240, 0, 300, *fade))
    d.save()


def draw():
    in_the_distance()
    vignette()
    for at in LOCATIONS:
        for layer, ((width, height), fineness, paint) in LAYERS.items():
            name = f"../Bundles/cdn-collection-parallax-{at.variant}/{at.id}Location_{layer}"
            d = Drawing(name, round(width * fineness), round(height * fineness), units=round(50 * fineness))
            with d.group(move=f"scale({fineness})"):
                paint(d, at)
            d.save()
        left, main, right = at.sights
        card(at, "", [(main, 280, 335, 230)])
        card(at, "_Complete", [(main, 280, 320, 240), (left, 105, 345, 150), (right, 455, 348, 165)])
        if at.id != "village":
            level_backdrop(at)
