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


def castle():
    d = place("Backgrounds/MorvathsCastle", ("#2c2850", "#4d3d6e", "#a8688a"), (360, 800), "#f0a58c")
    specks(d, 1, 40, "#e8dcff", 0, 560, 1.8)
    d.rect(170, 740, 380, 140, 0, "#574371")
    for x in range(176, 540, 30):
        d.rect(x, 726, 18, 16, 2, "#574371")
    for x, top, w in ((170, 660, 54), (550, 640, 54), (270, 690, 44), (450, 680, 44), (360, 590, 74)):
        d.rect(x - w / 2, top, w, 880 - top, 0, d.linear(x - w / 2, 0, x + w / 2, 0, "#665084", "#4b3a66"))
        d.path(f"M{n(x - w * 0.72)},{top}Q{x - 8},{top - 30} {x + 6},{n(top - w * 1.6)}Q{x + 10},{top - 30} {n(x + w * 0.72)},{top}Z", "#3f3059")
        d.rect(x - 5, top + 22, 10, 22, 5, "#f2bd78")
    far_ground(d, "#4d4468", "#3a3655")
    near_ground(d, "#6d7a80", "#3a4756", "#b9acb8")
    stage(d, "#ffd8c8")
    brambles(d, "#272338")
    d.save()


def lair():
    d = place("Backgrounds/ProwlixsLair", ("#16303c", "#20495a", "#3b7a7c"), (360, 800), "#8fe0c4")
    for inset, colour in ((150, "#245262"), (95, "#1b4050"), (45, "#132e3b")):
        arch = [(inset - 30, 930), (inset, 700), (inset - 20, 430), (inset + 40, inset + 60), (360, inset - 20)]
        arch += [(WIDTH - x, y + 14) for x, y in reversed(arch[:-1])]
        d.path(smooth(arch, closed=False) + f"H{WIDTH}V0H0V930Z", colour)
    far_ground(d, "#2f6068", "#224852")
    near_ground(d, "#5a9484", "#2a4f58", "#abccb6")
    stage(d, "#d8ffe9")
    for x, y, size in ((105, 930, 1.3), (145, 945, 0.8), (600, 920, 1.1), (635, 945, 1.5), (560, 900, 0.6)):
        soft(d, x, y - 30 * size, 60 * size, 50 * size, "#9ff5d4", 0.4)
        d.rect(x - 4 * size, y - 30 * size, 8 * size, 30 * size, 3, "#cfe8d8")
        d.path(f"M{n(x - 22 * size)},{n(y - 26 * size)}q{n(22 * size)},{n(-40 * size)} {n(44 * size)},0Z", "#7fe3c3")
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
