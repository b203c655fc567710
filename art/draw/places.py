"""The places behind the board where bosses wait, and those of events.

All are even and rather dark where the bubbles hang, so that each colour stands out.
"""

import random

from backdrops import FOLDER, HEIGHT, WIDTH
from svg import *
from title import below, contour, soft


def place(name, sky, light_at, glow):
    d = Drawing(name, WIDTH, HEIGHT, units=50)
    d.rect(0, 0, WIDTH, HEIGHT, 0, d.linear(0, 0, 0, 920, *sky))
    soft(d, *light_at, 420, 300, glow, 0.5)
    return d


def ground(d, ridge, high, low):
    line, top = contour(ridge, x1=WIDTH + 20), min(y for _, y in ridge)
    d.path(below(line, HEIGHT), d.linear(0, top, 0, top + 320, high, low))
    d.line(smooth(line, closed=False), light(high, 0.3), 3, opacity=0.6)


def far_ground(d, high, low):
    ground(d, ((-20, 830), (180, 790), (420, 850), (740, 800)), high, low)


def near_ground(d, high, low, way):
    ground(d, ((-20, 910), (240, 890), (480, 915), (740, 885)), high, low)
    soft(d, 340, 1010, 260, 62, way, 0.8)
    for x, y, r in ((350, 1090, 34), (400, 1135, 40), (335, 1190, 46)):
        d.ellipse(x, y, r, r * 0.36, way, opacity=0.55)


def specks(d, seed, count, colour, top, bottom, size):
    rng = random.Random(seed)
    for _ in range(count):
        d.circle(rng.uniform(0, WIDTH), rng.uniform(top, bottom), size * rng.uniform(0.5, 1), colour, opacity=0.55)


def brambles(d, colour):
    for side in (-1, 1):
        for foot, tall, bend in ((300, 330, 70), (255, 190, 60), (335, 520, 50)):
            stem = [(360 + side * (foot - bend * math.sin(i * 0.9) * i / 8), 980 - tall * i / 8) for i in range(9)]
            d.line(smooth(stem, closed=False), colour, 9)
            for i, (x, y) in enumerate(stem[1:]):
                d.path(f"M{n(x)},{n(y - 7)}l{20 if i % 2 else -20},-6L{n(x)},{n(y + 9)}Z", colour)


def stage(d, colour):
    """A light behind where the boss stands, whose own colours are dark."""
    soft(d, 200, 915, 170, 125, colour, 0.85)


def mist(d, y, colour, opacity=0.4):
    for x, rx, drop in ((120, 300, 0), (420, 340, 16), (660, 260, -8)):
        soft(d, x, y + drop, rx, 34, colour, opacity)


def tower(d, x, top, w, foot, lit="#ffcf9a"):
    """Its left side catches the last of the sun, and its foot is lost in mist."""
    d.rect(x - w / 2, top, w, foot - top, 0, d.linear(x - w / 2, 0, x + w / 2, 0, "#8a6a98", (0.3, "#5f4a7e"), (1, "#3f3159")))
    d.rect(x - w / 2, top, 4, foot - top, 0, lit, opacity=0.75)
    for y in range(int(top) + 60, int(foot), 44):
        d.line(f"M{n(x - w * 0.3)},{y}h{n(w * 0.2)}M{n(x + w * 0.05)},{y + 18}h{n(w * 0.22)}", "#33274c", 3, opacity=0.4)
    roof = f"M{n(x - w * 0.72)},{top}Q{x - 8},{top - 30} {x + 6},{n(top - w * 1.6)}Q{x + 10},{top - 30} {n(x + w * 0.72)},{top}Z"
    d.path(roof, d.linear(x - w * 0.7, 0, x + w * 0.6, 0, "#a06a8c", (0.35, "#5a3f70"), (1, "#33264e")))
    d.line(f"M{n(x - w * 0.7)},{top - 1}Q{x - 8},{top - 30} {x + 5},{n(top - w * 1.58)}", lit, 3.5, opacity=0.8)
    soft(d, x, top + 33, 18, 26, "#ffc778", 0.26)
    d.rect(x - 5, top + 22, 10, 22, 5, "#f4c488")


def castle():
    d = place("Backgrounds/MorvathsCastle", ("#2c2850", "#5a416f", "#d98a86"), (150, 760), "#ffc890")
    specks(d, 5, 26, "#ffe9d0", 30, 480, 2)
    for x, y, rx in ((120, 560, 190), (560, 620, 220), (330, 690, 260)):
        soft(d, x, y, rx, 16, "#ffbe96", 0.35)
    hills = [(-20, 800), (90, 730), (210, 772), (350, 716), (520, 766), (640, 722), (740, 780)]
    d.path(below(contour(hills, x1=WIDTH + 20), 900), d.linear(0, 710, 0, 860, "#8a5f88", "#b0788c"))
    d.rect(170, 740, 380, 140, 0, d.linear(170, 0, 550, 0, "#7d5f8e", "#443560"))
    for x in range(176, 540, 30):
        d.rect(x, 726, 18, 16, 2, "#6b5182")
        d.rect(x, 726, 3, 16, 1, "#ffcf9a", opacity=0.7)
    for x, top, w in ((170, 660, 54), (550, 640, 54), (270, 690, 44), (450, 680, 44), (360, 590, 74)):
        tower(d, x, top, w, 880)
    mist(d, 826, "#ffc9a8", 0.42)
    far_ground(d, "#5f4f78", "#3f3a5c")
    mist(d, 888, "#d9b0b8", 0.3)
    near_ground(d, "#7d8489", "#3a4756", "#d9c0b4")
    stage(d, "#ffdcb8")
    brambles(d, "#272338")
    d.save()


def lair():
    d = place("Backgrounds/ProwlixsLair", ("#16303c", "#20495a", "#4f9488"), (360, 800), "#a8f0cc")
    # Far caves, the mouth of the nearest one lit along its left side.
    for inset, colour, rim in ((150, "#2b6068", 0.5), (95, "#1e4753", 0.35), (45, "#132e3b", 0.22)):
        arch = [(inset - 30, 930), (inset, 700), (inset - 20, 430), (inset + 40, inset + 60), (360, inset - 20)]
        arch += [(WIDTH - x, y + 14) for x, y in reversed(arch[:-1])]
        line = smooth(arch, closed=False)
        d.path(line + f"H{WIDTH}V0H0V930Z", d.linear(0, 0, 0, 930, dark(colour, 0.15), (0.6, colour), (1, light(colour, 0.12))))
        d.line(line, d.linear(WIDTH, 0, 0, 900, (0.35, "#d8ffd8", 0), (1, "#d8ffd8", rim)), 5)
    for x, tall, w in ((96, 150, 26), (150, 84, 18), (250, 60, 16), (486, 74, 18), (590, 120, 24), (640, 190, 30)):
        d.path(f"M{x - w},0Q{x - 4},{n(tall * 0.4)} {x},{tall}Q{x + 4},{n(tall * 0.4)} {x + w},0Z", d.linear(x - w, 0, x + w, 0, "#27515c", "#0f2630"))
    # The sun finds a way in.
    for x, w, opacity in ((40, 120, 0.16), (120, 70, 0.2)):
        d.path(f"M{x - 90},0h{w * 0.5}L{x + 330 + w},900H{x + 210}Z", d.linear(0, 0, 0, 900, (0.1, "#fff0b8", 0), (0.5, "#fff0b8", opacity), (1, "#fff0b8", 0)))
    mist(d, 800, "#b8ffe0", 0.3)
    far_ground(d, "#3a747a", "#264f58")
    mist(d, 878, "#b8f5dc", 0.28)
    near_ground(d, "#66a08c", "#2a4f58", "#c4e0c0")
    stage(d, "#e8ffe0")
    for x, y, size in ((105, 930, 1.3), (145, 945, 0.8), (600, 920, 1.1), (635, 945, 1.5), (560, 900, 0.6)):
        soft(d, x, y - 30 * size, 60 * size, 50 * size, "#9ff5d4", 0.4)
        soft(d, x + 30 * size, y + 4, 44 * size, 8 * size, "#12303a", 0.4, turn=10)
        d.rect(x - 4 * size, y - 30 * size, 8 * size, 30 * size, 3, "#cfe8d8")
        d.path(f"M{n(x - 22 * size)},{n(y - 26 * size)}q{n(22 * size)},{n(-40 * size)} {n(44 * size)},0Z", d.linear(x - 20 * size, 0, x + 20 * size, 0, "#c8ffe2", "#4fc0a4"))
    specks(d, 2, 26, "#d8ffb0", 640, 900, 2.6)
    d.save()


def crooked_house(d, x, foot, colour):
    with d.group(move=f"translate({x} {foot})"):
        d.path("M-34,6L-28,-44L-44,-40L-6,-84L-2,-112L8,-84L40,-46L26,-48L30,6Z", colour)
        d.path("M30,6L28,-30L20,-28L46,-58L66,-26L56,-28L58,6Z", colour)
        for at, y in ((-14, -34), (8, -36), (42, -18)):
            d.rect(at, y, 10, 14, 4, "#f2bd78")


def halloween():
    d = place(FOLDER + "Halloween", ("#272a52", "#55406f", "#d98a5c"), (200, 780), "#ffc98a")
    specks(d, 3, 50, "#fff0d0", 0, 600, 1.8)
    # The moon is still behind the hill: its disc would look like a bubble.
    soft(d, 190, 800, 200, 90, "#ffe2ae", 0.9)
    crooked_house(d, 205, 806, "#3b2f55")
    far_ground(d, "#5c4668", "#43385a")
    near_ground(d, "#6d6a48", "#353c3a", "#c2a578")
    brambles(d, "#2c2438")
    for x, y, r in ((120, 930, 30), (175, 905, 17), (590, 915, 26), (535, 900, 15)):
        d.line(f"M{x},{n(y - r * 0.7)}q0,-12 8,-14", "#4f6b35", 5)
        for dx, colour in ((-0.45, "#d9701f"), (0.45, "#c25c18"), (0, "#f08c2a")):
            d.ellipse(x + dx * r, y, r * 0.62, r * 0.8, colour)
        for dx in (-0.35, 0.35):
            d.circle(x + dx * r, y - r * 0.1, r * 0.13, "#fff0a8")
    d.save()


def draw():
    for picture in (castle, lair, halloween):
        picture()
