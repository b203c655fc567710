"""The ground of the village's places, composed for where the game itself puts what is bought: a bed waits there.

An avenue leads from the horizon over a square; ways branch off to the beds, and one crosses the water on a bridge.
The sun stands low in the upper left, so that what grows behind throws long shadows to the lower right.
"""

import random
from dataclasses import dataclass

from decorations import table
from pen import *
from title import soft

WIDTH, HEIGHT = 1200, 950
TILE, LEFT, FRONT = 25, 100, 672  # Of the mat: where its first column begins, and the foot of its front row.
ACROSS = 20  # The columns before this one lie across the water.
SQUARE = (892, 292, 150, 56)
CROSSING = 318  # Where the way to the left meets the water.


@dataclass
class Terrain:
    land: tuple  # From the horizon to the front.
    shadow: callable  # What stands behind, lying on the ground.
    shade: str
    way: str
    walk: callable  # Lays the avenue.
    stream: callable
    water: tuple  # Its bank, its shore, where it is deep and where it is light.
    afloat: callable
    bridge: str  # Its wood, or nothing where one walks across.
    bed: tuple  # What grows in it, and the bare middle.
    rim: tuple  # Stones around it, and what stands between them.
    patches: int = 0  # So many patches of the same grow wild.


def plots(place):
    """Where the game puts what belongs to a place: (x, foot, half its width), which is larger towards the front.

    What comes later stands across the water, on open land to which no ways lead.
    """
    found = []
    for row in table()["decorationDataCollection"]:
        at = row.get("defaultTilePosition")
        if at and at["x"] >= ACROSS and row["npcUnlockLocation"] == place + "Location":
            tiles, foot = row["tileSize"]["x"], FRONT - at["y"] * TILE
            found.append((LEFT + (at["x"] + tiles / 2) * TILE, foot, (13 * tiles + 3) * (0.8 + foot / 1600)))
    return sorted(found, key=lambda plot: (plot[1], plot[0]))


def avenue(y):
    return 886 + 12 * math.sin(y / 120), 19 + y * 0.026


def stream(x=648, sway=26, length=84, half=17):
    return lambda y: (x + sway * math.sin(y / length + 0.6) + sway / 3 * math.sin(y / length * 2.3), half + y * 0.03)


def ribbon(course, grow=0.0):
    """Grows wider towards us."""
    left, right = [], []
    for y in range(0, HEIGHT + 60, 40):
        x, half = course(y)
        left.append((x - half - grow, y))
        right.append((x + half + grow, y))
    return smooth(left, closed=False) + "L" + smooth(right[::-1], closed=False)[1:] + "Z"


# Shadows of what stands behind, from its foot to the lower right --------------------------------------------------


def of_trees(d, colour):
    d.path("M-8,0L104,66L118,56L8,0Z", colour)
    d.path(smooth(star(168, 92, 82, 72, 9), tension=0.8), colour, move="translate(168 92) rotate(24) scale(1 .42) translate(-168 -92)")


def of_firs(d, colour):
    for x, length, w in ((0, 92, 40), (60, 84, 30), (116, 84, 20)):
        d.path(f"M{x - 8},{n(x * 0.56 + w * 0.55)}L{x + w},{n(x * 0.56 - w * 0.42)}L{x + length},{n((x + length) * 0.56)}Z", colour)


def of_palms(d, colour):
    d.line("M0,0Q70,64 160,92", colour, 11)
    for turn in (-46, -8, 30, 72, 128, 176, 222):
        d.path("M0,0C20,-18 62,-16 88,10C56,6 24,12 0,0Z", colour, move=f"translate(160 92) scale(1 .5) rotate({turn})")


def of_rocks(d, colour):
    d.path("M-46,0L66,54Q96,66 112,50L44,0Z", colour)


# What the avenue is laid with ------------------------------------------------------------------------------------


def along(first, step):
    y = first
    while y < HEIGHT:
        x, half = avenue(y)
        yield x, y, half
        y += step * (1 + y / 900)


def slabs(colour):
    def paint(d):
        rng = random.Random(8)
        for x, y, half in along(14, 17):
            for side in (-0.5, 0.45):
                cx, cy, rx = x + half * (side + rng.uniform(-0.1, 0.1)), y + rng.uniform(-3, 3), half * rng.uniform(0.3, 0.4)
                d.ellipse(cx, cy + 1.8, rx, rx * 0.45, dark(colour, 0.22), opacity=0.8)
                d.ellipse(cx, cy, rx, rx * 0.45, colour)

    return paint


def planks(colour):
    def paint(d):
        for i, (x, y, half) in enumerate(along(0, 11)):
            d.rect(x - half - 3, y, 2 * half + 6, 9 + y / 110, 2, light(colour, 0.22 * (i * 5 % 3)), stroke=dark(colour, 0.3), width_=1.1)

    return paint


def carpet(d):
    d.path(ribbon(avenue, -2), "#c4465c")
    for part in (-0.78, 0.78):
        line = [(x + half * part, y) for x, y, half in along(0, 40)]
        d.line(smooth(line, closed=False), GOLD, 3)


def prints(colour):
    def paint(d):
        for i, (x, y, half) in enumerate(along(20, 15)):
            d.ellipse(x + (i % 2 * 2 - 1) * half * 0.28, y, 4 + y / 200, 2.6 + y / 300, colour, opacity=0.75)

    return paint


# What is on the stream --------------------------------------------------------------------------------------------


def lanes(d, course):
    """For runners, who need no water."""
    for part in (-0.98, -0.5, 0, 0.5, 0.98):
        line = [(course(y)[0] + course(y)[1] * part, y) for y in range(0, HEIGHT + 60, 40)]
        d.line(smooth(line, closed=False), PAPER, 2.4, opacity=0.9)


def glints(colour="#ffffff"):
    def paint(d, course):
        for i, y in enumerate(range(24, HEIGHT, 32)):
            x, half = course(y)
            for part in (0, 0.8) if half > 40 else (0,):
                d.line(f"M{n(x - half * (0.6 - i % 3 * 0.3 - part))},{y}q6,-4 {n(10 + y / 60)},0", colour, 2, opacity=0.8)

    return paint


def lilies(d, course):
    glints()(d, course)
    for i, y in enumerate(range(60, HEIGHT, 74)):
        x, half = course(y)
        x += half * (0.45 if i % 2 else -0.45)
        d.path(f"M{n(x)},{y}L{n(x + 10)},{y - 3}A10,4.6 0 1 0 {n(x + 10)},{y + 2}Z", "#4f9f52")
        if i % 2:
            d.circle(x - 2, y - 3, 3, ROSE)


def cracks(d, course):
    for i, y in enumerate(range(30, HEIGHT, 46)):
        x, half = course(y)
        d.line(f"M{n(x - half * (0.8 - i % 2 * 0.5))},{y}l{n(half * 0.5)},8l{n(half * 0.3)},-7l{n(half * 0.4)},5", "#ffffff", 1.6, opacity=0.85)


def stepping_stones(d, course):
    glints("#d4f0e4")(d, course)
    for y in range(70, HEIGHT, 150):
        x, half = course(y)
        for part in (-0.62, 0, 0.62):
            for drop, colour in ((2.4, "#6d7a70"), (0, "#c9d0bd")):
                d.ellipse(x + part * half, y + drop + 4 * part, half * 0.27, half * 0.13, colour)


# What rims a bed -------------------------------------------------------------------------------------------------


def posy(leaf, *colours):
    def paint(d):
        for r, y, colour in ((7, -1, dark(leaf, 0.16)), (5.4, -2.4, leaf)):
            d.circle(0, y, r, colour)
        for i, (x, y) in enumerate(((-4, -4), (1, -7), (4.4, -3), (-0.5, -1.6))):
            d.circle(x, y, 2.3, colours[i % len(colours)])

    return paint


def flag(*colours):
    def paint(d):
        d.line("M0,0V-15", PAPER, 1.8)
        d.path("M1,-15L11,-11.5L1,-8Z", colours[0])

    return paint


def shell(*colours):
    def paint(d):
        d.path("M0,2C-8,0 -8,-8 0,-10C8,-8 8,0 0,2Z", colours[0], stroke=dark(colours[0], 0.2), width_=1)
        d.line("M0,1V-9M0,1L-4,-7M0,1L4,-7", dark(colours[0], 0.16), 0.9)

    return paint


def shard(*colours):
    def paint(d):
        for x, h, colour in ((-3, 10, colours[0]), (3, 14, colours[-1])):
            d.path(f"M{x - 3},1L{x - 2},{3 - h}L{x},{-h}L{x + 3},{4 - h}L{x + 3},1Z", colour)
            d.path(f"M{x - 3},1L{x - 2},{3 - h}L{x},{-h}V1Z", light(colour, 0.5))

    return paint


def bulb(*colours):
    def paint(d):
        d.circle(0, -3, 11, d.radial(0, -3, 11, (0, LAMP, 0.7), (1, LAMP, 0)))
        d.circle(0, -3, 4, "#fffbe0", stroke=GOLD, width_=1.4)

    return paint


def toadstool(*colours):
    def paint(d):
        d.rect(-2, -6, 4, 8, 1.6, PAPER)
        d.path("M-7,-5C-6,-14 6,-14 7,-5Q0,-2 -7,-5Z", colours[0])
        for x, y in ((-3, -8), (2, -10), (4, -6.6)):
            d.circle(x, y, 1.2, PAPER)

    return paint


def bed(d, terrain, x, y, rx):
    """It lies there before something stands on it, and shows around its foot afterwards."""
    growth, bare = terrain.bed
    stone, between = terrain.rim
    ry = rx * 0.42
    d.ellipse(x + 5, y + 6, rx + 7, ry + 6, terrain.shade, opacity=0.3)
    d.ellipse(x, y, rx + 3, ry + 2, dark(growth, 0.2))
    d.ellipse(x, y, rx, ry, d.linear(x - rx, y - ry, x + rx, y + ry, light(growth, 0.3), growth))
    d.ellipse(x, y + 1, rx * 0.72, ry * 0.7, dark(bare, 0.12), opacity=0.75)
    d.ellipse(x, y + 2.4, rx * 0.7, ry * 0.66, bare, opacity=0.9)
    count = max(round(rx / 9) * 3, 12)
    for i in range(count):
        px, py = polar(0, 0, 1, 90 + i * 360 / count)
        at = f"translate({n(x + px * rx)} {n(y + py * ry)})"
        if i % 3:
            d.stamp(("stone", stone), lambda: [d.ellipse(0, dy, 6, 3.6, c) for dy, c in ((1.7, dark(stone, 0.3)), (0, stone))], at)
        else:
            d.stamp(between, lambda: between(d), at)


# The whole -------------------------------------------------------------------------------------------------------


def bridge(d, course, wood):
    x, half = course(CROSSING)
    half += 13
    d.ellipse(x + 8, CROSSING + 15, half, 7, "#20354a", opacity=0.3)
    count = round(half / 4)
    for i in range(count):
        t = 2 * i / (count - 1) - 1
        top = CROSSING - 13 - 8 * (1 - t * t)
        d.rect(x + t * half - 4.4, top, half * 2 / count + 1.2, 25, 1.6, light(wood, 0.3 if i % 2 else 0.14), stroke=dark(wood, 0.35), width_=1)
    for side in (-18, 6):
        for lift, colour, width in ((0, dark(wood, 0.35), 5), (1, light(wood, 0.15), 3)):
            y = CROSSING + side - lift
            d.line(f"M{n(x - half - 3)},{y}Q{n(x)},{y - 19} {n(x + half + 5)},{y}", colour, width)


def pond(grow):
    """Away from the opening view, for who looks around."""
    widths = (116, 110, 120, 108, 113) * 2
    turns = [(i * math.pi / 5, width + grow) for i, width in enumerate(widths)]
    return smooth([(370 + w * math.cos(a), 462 + w * 0.42 * math.sin(a)) for a, w in turns])


def mouth(stream, grow):
    """Rounds the corners where a wide stream meets the pond; nothing where they are apart."""
    bank = lambda y: stream(y)[0] - stream(y)[1] - grow
    if bank(462) > 480:
        return ""
    top, foot, round_ = 462 - 45 - grow * 1.4, 462 + 45 + grow * 1.4, 44
    corners = [(bank(y), y) for y in (top - round_, top, foot, foot + round_)]
    x = stream(462)[0]
    return (f"M{n(bank(top) - 60)},{n(top + 3)}Q{points([corners[1], corners[0]])}L{points([(x, top), (x, foot)])}"
            f"L{points([corners[3]])}Q{points([corners[2]])} {n(bank(foot) - 60)},{n(foot - 9)}Z")  # fmt: skip


def lawn(d, terrain, rng):
    d.rect(0, 0, WIDTH, HEIGHT, 0, d.linear(0, 0, 0, HEIGHT, *terrain.land))
    for i in range(4):  # Each costs the packed picture as much as thirty flowers.
        tone = light(terrain.land[0], 0.35) if i % 2 else dark(terrain.land[-1], 0.08)
        soft(d, rng.uniform(0, WIDTH), rng.uniform(60, HEIGHT), rng.uniform(150, 240), rng.uniform(26, 48), tone, 0.45)
    with d.group(opacity=0.26):
        for x in range(-170, WIDTH, 165):
            place = f"translate({n(x + rng.uniform(-30, 30))} 0) scale({rng.uniform(0.75, 1.15):.2f})"
            d.stamp(terrain.shadow, lambda: terrain.shadow(d, terrain.shade), place)


def water(d, terrain):
    bank, shore, deep, shallow = terrain.water
    surface = d.linear(0, 0, 0, HEIGHT, light(shallow, 0.5), (0.3, shallow), (1, mix(shallow, deep, 0.45)))
    for grow, colour in ((11, bank), (5, shore), (0, deep), (-6, surface)):
        for shape in (ribbon(terrain.stream, grow), pond(grow * 1.4), mouth(terrain.stream, grow)):
            if shape:
                d.path(shape, colour)
    terrain.afloat(d, terrain.stream)
    between = terrain.rim[1]
    for i in range(0, 360, 24):
        px, py = 370 + 136 * math.cos(math.radians(i)), 462 + 60 * math.sin(math.radians(i))
        if px < terrain.stream(py)[0] - terrain.stream(py)[1] - 14:
            d.stamp(between, lambda: between(d), f"translate({n(px)} {n(py)}) scale(1.2)")


def ways(d, terrain, places):
    x, y, rx, ry = SQUARE
    across = f"M-20,360C200,330 420,300 640,{CROSSING}S800,{y} {x},{y}C1030,{y} 1130,330 1220,360"
    paths = [f"M{n(avenue(foot)[0])},{n(foot + 12)}Q{n((px + x) / 2)},{n(foot + 16)} {n(px)},{n(foot + 3)}" for px, foot, _ in places]
    for grow, tone in ((8, mix(terrain.way, terrain.land[1], 0.55)), (4, dark(terrain.way, 0.14)), (0, terrain.way)):
        for path in paths:
            d.line(path, tone, 17 + grow)
        d.line(across, tone, 26 + grow)
        d.path(ribbon(avenue, grow / 2), tone)
        d.ellipse(x, y, rx + grow / 2, ry + grow / 2, tone)
    terrain.walk(d)


def square(d, colour):
    x, y, rx, ry = SQUARE
    joint = dark(colour, 0.2)
    d.ellipse(x, y, rx, ry, d.linear(x - rx, y - ry, x + rx, y + ry, light(colour, 0.45), colour))
    for part in (0.93, 0.62, 0.34):
        d.ellipse(x, y, rx * part, ry * part, stroke=joint, width_=2, opacity=0.7)
    for a in range(0, 360, 20):
        ends = [(x + part * rx * math.cos(math.radians(a)), y + part * ry * math.sin(math.radians(a))) for part in (0.62, 0.93)]
        d.line(f"M{points(ends[:1])}L{points(ends[1:])}", joint, 1.6, opacity=0.6)


def scatter(d, at, places, rng):
    """What lies about keeps off the ways, the water and the beds."""
    x, y, rx, _ = SQUARE
    taken = [(px, foot, half + 12) for px, foot, half in places] + [(x, y, rx + 6), (370, 462, 140)]
    free = lambda px, py: all(((px - tx) / r) ** 2 + ((py - ty) / (r * 0.45)) ** 2 > 1 for tx, ty, r in taken)
    between = at.terrain.rim[1]
    for i, (px, py, half) in enumerate(along(24, 30)):
        px += (half + 7) * (1 if i % 2 else -1)
        if free(px, py) and all(abs(py - foot - 10) > 16 for _, foot, _ in places):
            d.stamp(between, lambda: between(d), f"translate({n(px)} {n(py)}) scale({0.8 + py / 1300:.1f})")
    for _ in range(62):
        cx, cy, paint = rng.uniform(0, WIDTH), rng.uniform(30, HEIGHT), rng.choice(at.litter)
        for i in range(rng.randrange(3, 9)):
            px, py = cx + rng.gauss(0, 26), max(cy + rng.gauss(0, 11), 12)
            if free(px, py) and all(abs(px - course(py)[0]) > course(py)[1] + 12 for course in (avenue, at.terrain.stream)):
                kind = paint if i % 3 else at.litter[0]
                d.stamp(kind, lambda: kind(d), f"translate({n(px)} {n(py)}) scale({0.8 + py / 1000:.1f})")


def patches(d, terrain, places, rng):
    """In the open, where neither ways nor water run."""
    stone, between = terrain.rim
    taken = [(x, foot, half + 60) for x, foot, half in places] + [(*SQUARE[:2], SQUARE[2] + 40), (370, 462, 200)]
    most = len(taken) + terrain.patches
    while len(taken) < most:
        x, y = rng.uniform(20, WIDTH - 20), rng.uniform(60, HEIGHT - 60)
        near_way = abs(y - 330) < 60 or any(abs(x - course(y)[0]) < course(y)[1] + 52 for course in (avenue, terrain.stream))
        if near_way or any(((x - tx) / r) ** 2 + ((y - ty) / (r * 0.6)) ** 2 < 1 for tx, ty, r in taken):
            continue
        taken.append((x, y, 165))
        size = 0.7 + y / 1300
        d.ellipse(x + 5 * size, y + 5 * size, 36 * size, 11 * size, terrain.shade, opacity=0.2)
        for i, dy in enumerate(sorted(rng.gauss(0, 5) for _ in range(10))):
            place = f"translate({n(x + rng.gauss(0, 17) * size)} {n(y + dy * size)}) scale({size * rng.uniform(0.9, 1.4):.1f})"
            if i % 4 == 3:
                d.stamp(("stone", stone), lambda: None, place)
            else:
                d.stamp(between, lambda: between(d), place)


def ground(d, at, places=()):
    terrain, rng = at.terrain, random.Random(at.id)
    lawn(d, terrain, rng)
    water(d, terrain)
    ways(d, terrain, places)
    square(d, terrain.way)
    if terrain.bridge:
        bridge(d, terrain.stream, terrain.bridge)
    scatter(d, at, places, rng)
    for plot in places:
        bed(d, terrain, *plot)
    if places:
        patches(d, terrain, places, rng)
    d.rect(0, 0, WIDTH, 46, 0, d.linear(0, 0, 0, 46, (0, terrain.shade, 0.34), (1, terrain.shade, 0)))
    # The low sun gilds what lies towards it. That it changes only from row to row keeps the packed picture small.
    gold = "#d8ccff" if at.night else "#ffe08a"
    d.rect(0, 0, WIDTH, HEIGHT, 0, d.linear(0, 0, 0, HEIGHT, (0, gold, 0.42), (0.55, gold, 0.06), (0.6, terrain.shade, 0), (1, terrain.shade, 0.22)))
