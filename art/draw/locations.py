"""The nine locations of the village: four layers for each, its two cards, and what lies behind its levels.

The layers meet at the horizon: sky, far and near stand on it, the ground hangs from it. A unit is two canvas pixels.
"""

import random
from dataclasses import dataclass, replace

import decorations as things
import places
from backdrops import FOLDER
from pen import *
from title import below, contour, crown, height_at, little_tree, soft

SKY_SIZE, FAR_SIZE, NEAR_SIZE, GROUND_SIZE = (1080, 600), (1200, 400), (1300, 300), (1200, 950)


def stand(d, paint, x, y, size):
    """Something of the pen's grid, with its foot there."""
    d.stamp(paint, lambda: paint(Pen(d)), f"translate({n(x)} {n(y)}) scale({size / 128:.2f}) translate(-64 -112)")


def row(d, paints, y, size, step, seed, width=1300):
    rng = random.Random(seed)
    for i, x in enumerate(range(rng.randrange(step), width + step, step)):
        stand(d, paints[i % len(paints)], x + rng.uniform(-0.3, 0.3) * step, y + rng.uniform(-4, 4), size * rng.uniform(0.8, 1.15))


def hill(d, heights, high, low, size=FAR_SIZE):
    """Its ridge runs through the heights above the horizon, evenly spread."""
    width, foot = size
    ridge = [(-20 + (width + 40) * i / (len(heights) - 1), foot - h) for i, h in enumerate(heights)]
    line = contour(ridge, x1=width + 20)
    d.path(below(line, foot), d.linear(0, foot - max(heights), 0, foot, high, low))
    d.line(smooth([(x, y + 1.5) for x, y in line], closed=False), light(high, 0.45), 2.4, opacity=0.7)
    return ridge


def peaks(d, tops, lit, deep, mist, cap=None, flat=0):
    for x, h in tops:
        w, y = h * 0.95, 400 - h
        shape = rounded([(x - w, 410), (x - w * 0.4, y + h * 0.5), (x - flat - 4, y), (x + flat + 4, y), (x + w * 0.45, y + h * 0.45), (x + w, 410)], 8)
        d.path(shape, d.linear(0, y, 0, 400, lit, mist))
        with d.group(clip=d.clip(shape)):
            if cap:
                d.path("M" + points([(x - w, y), (x + w, y), *((x + w * (0.4 - i * 0.1), y + h * (0.3 + i % 2 * 0.1)) for i in range(9))]) + "Z", cap)
            d.path("M" + points([(x + flat * 0.5, y), (x - w * 0.08, y + h * 0.4), (x + w * 0.15, y + h * 0.6), (x, 410), (x + w, 410), (x + w, y)]) + "Z", deep, opacity=0.32)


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


# What is far, and what is near -----------------------------------------------------------------------------------


def orchard_far(d):
    peaks(d, ((150, 240), (470, 200), (800, 255), (1110, 215)), "#e3b5ac", "#a7849f", "#f8dfb4")
    rng = random.Random(1)
    for heights, high, low, size in (((150, 105, 160, 115, 150), "#cfd48e", "#a9c47c", 6), ((80, 125, 70, 120, 85), "#b4cf68", "#86b35c", 10)):
        ridge = hill(d, heights, high, low)
        for drop in (14, 30, 48):
            d.line(smooth(contour(ridge, lambda x: drop, x1=1220), closed=False), dark(low, 0.1), 1.6, opacity=0.45)
        for _ in range(26):
            x = rng.uniform(0, 1200)
            little_tree(d, x, height_at(ridge, x) + rng.choice((14, 30)), size, "#ee6a4d")


def orchard_near(d):
    for x, seed in ((130, 1), (1170, 2)):
        stand(d, lambda p: (things.trunk(p, 20, 17, OAK), p.door(64, 112, 17, 26, TEAL), p.window(64, 68, 6)), x, 288, 190)
        crown(d, ((x - 62, 128, 50), (x + 62, 128, 50), (x, 88, 66)), seed)
    row(d, (tree(LEAF, CORAL), tree(MOSS, PUMPKIN)), 282, 92, 170, 3)
    for x in range(0, 1340, 64):
        stand(d, fence, x, 292, 64)
    row(d, (bush(LEAF, PLUM), bush(MOSS, PAPER)), 293, 62, 120, 4)


def balloons(d):
    for x, y, size in ((260, 170, 60), (700, 150, 44), (930, 215, 34)):
        stand(d, things.balloon, x, y, size)


def field_far(d):
    peaks(d, ((90, 170), (380, 235), (760, 190), (1060, 245)), "#b6c4dc", "#7488b4", "#e6ecd2", flat=26)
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
    for x in (260, 650, 1040):
        stand(d, stands, x, 290, 140)
    garland(d, 196, 230, lambda p, x, y, colour: p.poly(colour, x - 7, y, x + 7, y, x, y + 15, r=1))
    row(d, (bush(LEAF),), 294, 50, 75, 6)


def winter_far(d):
    peaks(d, ((300, 215), (900, 230), (60, 250), (600, 280), (1150, 245)), "#8fa9d6", "#5568a8", "#dfe6f6", "#fbfdff")
    hill(d, (95, 60, 105, 65, 90), "#f4f8ff", "#c5d6ee")
    row(d, (fir("#86aec0", SNOW),), 372, 44, 37, 7, 1200)


def winter_near(d):
    row(d, (fir(FIR, SNOW), fir("#3f8583", SNOW)), 286, 128, 95, 8)
    row(d, (bush(SNOW), bush(SNOW), boulders(ICE)), 294, 70, 80, 9)


def beach_far(d):
    peaks(d, ((230, 200), (330, 165), (980, 185)), "#8cc49c", "#3f8478", "#bfe3d0", flat=10)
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
    for x, size in ((70, 190), (170, 135), (440, 120), (880, 130), (1140, 140), (1235, 195)):
        stand(d, things.palm_tree, x, 292, size)
    row(d, (boulders(SLATE), fronds(LIME)), 294, 44, 170, 10)


def jungle_far(d):
    for x, h, w, colour in ((120, 260, 90, "#86c2a4"), (430, 215, 110, "#86c2a4"), (980, 275, 100, "#86c2a4"), (690, 235, 85, "#62ab8a")):
        d.path(rounded([(x - w, 420), (x - w * 0.7, 400 - h), (x + w * 0.7, 400 - h), (x + w, 420)], 50), d.linear(0, 400 - h, 0, 400, colour, "#cfe9c4"))
        d.line(f"M{x + 14},{426 - h}V400", "#e9fbff", 13, opacity=0.8)
        d.line(f"M{x + 11},{432 - h}V400", WATER, 3, opacity=0.6, dash="26 14")
    for y, colour in ((330, "#6fb783"), (365, "#4c9c6c")):
        d.path("".join(circle_path(x, y + 14 * math.sin(x), 42) for x in range(0, 1260, 52)) + f"M0,{y}H1200V400H0Z", colour)


def jungle_near(d):
    row(d, (tree(FIR), things.palm_tree, tree("#55a85a")), 288, 165, 150, 11)
    row(d, (fronds(FIR), fronds(LEAF), bush("#55a85a", CORAL), fronds(LIME)), 295, 84, 62, 12)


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
    for x in (130, 650, 1170):
        stand(d, stage, x, 288, 230)
    p = Pen(d, 1)
    for x in range(8, 1300, 20):
        p.oval(x, 276, 5, 14, PAPER)
    for y in (256, 287):
        p.box(-10, y, 1320, 8, GOLD)


def desert_far(d):
    peaks(d, ((170, 215), (620, 170), (1010, 240)), "#dd8f6a", "#9c4f55", "#f9d3a0", flat=62)
    hill(d, (120, 70, 135, 60, 125, 80), "#f7c884", "#e9a664")
    hill(d, (50, 95, 45, 90, 40), "#fad89a", "#eeb674")


def desert_near(d):
    for x, size in ((240, 170), (1010, 140)):
        stand(d, things.sandstone_arch, x, 290, size)
    row(d, (things.cactus, boulders(CLAY), things.palm_tree, boulders("#e8a565")), 291, 88, 135, 13)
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
    peaks(d, ((100, 170), (440, 135), (930, 150), (1160, 190)), "#8f8cc4", "#403c80", "#6f6cab", flat=30)
    hill(d, (60, 80, 45, 75, 50), "#a9a9d2", "#8585b8")


def moon_near(d):
    def spires(p):
        for x, h, turn, colour in ((52, 66, -18, WATER), (66, 100, 4, LILAC), (80, 50, 30, ROSE)):
            things.crystal(p, x, 112, h, turn, colour)

    row(d, (spires, boulders("#9a9cc0"), boulders("#8385ad")), 292, 104, 115, 15)
    row(d, (boulders("#b4b9d6"),), 295, 40, 70, 16)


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
    row(d, (tree("#e8a93c"), fir(FIR), tree("#d9743c"), fir("#4f8a5a")), 288, 185, 175, 17)
    row(d, (fronds(MOSS), lambda p: p.toadstool(64, 112, 34), bush(FIR), lambda p: p.toadstool(64, 112, 26, PLUM)), 295, 66, 72, 18)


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


def trail(colour):
    def paint(d):
        way = smooth([(600, 6), (640, 90), (520, 230), (660, 420), (540, 640), (620, 960)], closed=False)
        across = smooth([(-20, 380), (230, 440), (470, 380), (660, 420), (930, 350), (1220, 420)], closed=False)
        with d.group(opacity=0.85):
            for grow, tone in ((7, dark(colour, 0.1)), (0, colour)):
                d.line(way, tone, 44 + grow, cap="butt")
                d.line(across, tone, 34 + grow)

    return paint


def track(d):
    for y in range(0, 950, 120):
        d.rect(0, y, 1200, 60, 0, "#ffffff", opacity=0.07)
    d.rect(170, 130, 860, 560, 280, stroke="#e09a6c", width_=76, opacity=0.85)
    for grow in (-36, -12, 12, 36):
        d.rect(170 - grow, 130 - grow, 860 + 2 * grow, 560 + 2 * grow, 280 + grow, stroke=PAPER, width_=1.8, opacity=0.8)


def boards(d):
    rng = random.Random(5)
    for y in range(0, 950, 30):
        for x in range(-rng.randrange(150), 1200, 150):
            d.rect(x, y, 150, 30, 0, rng.choice(("#ffffff", BARK)), stroke=HOLE, width_=3, opacity=round(rng.uniform(0.04, 0.11), 2))
    d.rect(545, -10, 110, 970, 0, "#c4465c", stroke=GOLD, width_=4)


@dataclass
class Location:
    id: str
    variant: str
    sky: tuple
    far: callable
    near: callable
    ground: tuple
    floor: callable
    litter: tuple
    sights: tuple
    night: bool = False
    aloft: callable = None


T = things
LOCATIONS = (
    Location("village", "village", ("#7db9de", "#cfe0d4", "#ffe2a6", "#ffd092"), orchard_far, orchard_near, ("#b9d66a", "#6cae52"),
             trail("#f3d9a0"), (blades("#62a44a"), blades("#d5e886"), blades("#62a44a"), daisy(PAPER), daisy(ROSE)),
             (T.stone_well, T.MODELS["WumpleHouse"], T.berry_cart)),
    Location("gym", "village", ("#4f9fdc", "#8cc8ec", "#d9eef0", "#fdf0c8"), field_far, field_near, ("#9fd46c", "#58a858"),
             track, (blades("#58a04e"), blades("#c5e88e")), (T.trampoline, T.climbing_tree, T.juice_stand), aloft=balloons),
    Location("winter", "ice", ("#5d8cc8", "#a5c2e8", "#ecdff0", "#ffe3d0"), winter_far, winter_near, ("#f6faff", "#bcd2ee"),
             trail("#bcd4ee"), (ripple("#a9c2e4"), spark("#ffffff"), pebble("#f6faff")), (T.snow_wumple, T.igloo, T.cocoa_stand)),
    Location("beach", "beach", ("#3fa5e6", "#86d0f2", "#d4f2f4", "#fff2cc"), beach_far, beach_near, ("#f8e3b0", "#eec482"),
             None, (ripple("#dcb070"), ripple("#fff3d0"), pebble(PAPER), spark(CORAL), pebble(ROSE)), (T.sand_castle, T.lighthouse, T.parasol)),
    Location("jungle", "jungle", ("#58b4b4", "#9cd8c0", "#e2f0bc", "#fbf0b4"), jungle_far, jungle_near, ("#86c45e", "#3f9058"),
             trail("#c99c62"), (blades("#2f7f4e"), scrap(LIME), blades("#a9dc76"), daisy(CORAL)), (T.bongo_drums, T.tree_house, T.mossy_idol)),
    Location("theatre", "theater", ("#33286e", "#6a469c", "#c874a4", "#ffb48e"), theatre_far, theatre_near, ("#e2b07a", "#b4784c"),
             boards, (scrap(ROSE), spark(LAMP)), (T.popcorn_cart, T.carousel, T.ticket_booth), True),
    Location("desert", "desert", ("#6aa6cc", "#e8d0b0", "#ffc888", "#ffad74"), desert_far, desert_near, ("#f8d08c", "#e09c5c"),
             trail("#fde6b8"), (ripple("#cf8848"), ripple("#ffe6b0"), pebble(CLAY)), (T.clay_pots, T.dome_house, T.nomad_tent)),
    Location("moon", "space", ("#141440", "#26235e", "#453a88", "#7460ac"), moon_far, moon_near, ("#bfc1de", "#8688b6"),
             None, (pebble("#c9cbe4"), spark("#eef0ff"), pebble("#a5a7cc"), crater), (T.moon_rover, T.rocket, T.greenhouse), True, planets),
    Location("forest", "forest", ("#6fa892", "#a9cca4", "#e6e8b0", "#fbeab0"), forest_far, forest_near, ("#a0b85e", "#55874c"),
             trail("#c4a068"), (scrap(PUMPKIN), blades("#4a7c44"), scrap(GOLD), blades("#bcd27a"), scrap(CLAY)), (T.stump_table, T.toadstool_house, T.log_cabin)),
)  # fmt: skip


def sky(d, at):
    d.rect(0, 0, *SKY_SIZE, 0, d.linear(0, 120, 0, 540, *at.sky))
    rng = random.Random(at.id)
    if at.night:
        for _ in range(170):
            d.circle(rng.uniform(0, 1080), rng.uniform(0, 500), rng.uniform(0.7, 2), "#fffbe6", opacity=round(rng.uniform(0.4, 1), 1))
        return
    soft(d, 400, 370, 260, 200, "#fff8d8", 0.85)
    d.circle(400, 370, 27, "#fffdf2")
    for x, y, size in ((130, 330, 1), (640, 350, 0.8), (900, 280, 1.2), (300, 190, 1.3), (760, 130, 1), (520, 260, 0.6)):
        lumps = ((-34, 4, 13), (-14, -6, 19), (12, -9, 22), (36, 3, 14))
        shape = "".join(circle_path(*lump) for lump in lumps) + rect_path(-56, 2, 114, 16, 8)
        d.path(shape, d.linear(0, -20, 0, 20, "#fffdf6", mix("#ffffff", at.sky[2], 0.7)), opacity=0.85, move=f"translate({x} {y}) scale({size})")


def ground(d, at):
    d.rect(0, 0, *GROUND_SIZE, 0, d.linear(0, 0, 0, 950, *at.ground))
    rng = random.Random(at.id)
    for i in range(26):
        tone = light(at.ground[0], 0.3) if i % 2 else dark(at.ground[1], 0.08)
        soft(d, rng.uniform(0, 1200), rng.uniform(40, 950), rng.uniform(90, 190), rng.uniform(25, 50), tone, 0.35)
    for i in range(330):
        paint, y = at.litter[i % len(at.litter)], rng.uniform(16, 950)
        d.stamp(paint, lambda: paint(d), f"translate({n(rng.uniform(0, 1200))} {n(y)}) scale({0.7 + y / 1400:.1f})")
    if at.floor:
        at.floor(d)
    d.rect(0, 0, 1200, 40, 0, d.linear(0, 0, 0, 40, (0, "#2c1a2e", 0.16), (1, "#2c1a2e", 0)))


def far(d, at):
    if at.aloft:
        at.aloft(d)
    at.far(d)


LAYERS = {  # Its size, how much finer than half the canvas it is drawn, and by what.
    "Sky": (SKY_SIZE, 1, sky),
    "Far": (FAR_SIZE, 1.5, far),
    "Near": (NEAR_SIZE, 1.5, lambda d, at: at.near(d)),
    "Ground": (GROUND_SIZE, 1.5, ground),
}


def scenery(d, at, middle, horizon, size, layers=("Sky", "Far", "Ground", "Near")):
    with d.group(move=f"translate({middle} {horizon}) scale({size})"):
        for layer in layers:
            (width, height), _, paint = LAYERS[layer]
            top = {"Ground": 0, "Near": 8 - height}.get(layer, -height)
            with d.group(move=f"translate({-width // 2} {top})"):
                paint(d, at)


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


def draw():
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
