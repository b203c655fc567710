"""What lies behind a villager on the panels of a level: the same place at another hour."""

import random

from svg import *
from title import cottage, flower, grass, little_tree, soft

WIDTH, HEIGHT = 776, 400
FRAME = rect_path(8, 8, WIDTH - 16, HEIGHT - 16, 26)


def cloud(d, x, y, size, base, lit):
    with d.group(move=f"translate({n(x)} {n(y)}) scale({size:g})"):
        d.path("M-70,16C-96,14 -92,-18 -64,-16C-62,-44 -22,-50 -10,-30C6,-52 48,-44 46,-18C76,-24 90,14 62,16Z", base)
        d.path("M-62,4C-76,-4 -66,-12 -54,-8C-54,-34 -22,-40 -8,-20C8,-42 36,-34 36,-14C10,-20 -30,-8 -62,4Z", lit)


def place(name, sky, hills, paint_sky, shade=None, paint_light=None):
    d = Drawing(name, WIDTH, HEIGHT)
    d.rect(0, 0, WIDTH, HEIGHT, 34, "#b98d5c")
    d.rect(3, 2, WIDTH - 6, HEIGHT - 7, 31, "#e3c08d")
    with d.group(clip=d.clip(FRAME)):
        d.rect(0, 0, WIDTH, HEIGHT, 0, d.linear(0, 0, 0, 300, *sky))
        paint_sky(d)
        far, middle, near = hills
        for line, y, colour in ((wave_line(-20, 800, 232, 26, 430, 0.5), 200, far), (wave_line(-20, 800, 268, 22, 610, 2.6), 240, middle)):
            d.path(smooth(line, closed=False) + "L800,400H-20Z", d.linear(0, y, 0, y + 110, light(colour, 0.25), colour))
        for x, y, size, fruit in ((70, 262, 26, "#f2777a"), (676, 270, 30, "#f5a524"), (722, 284, 22, "#f2777a"), (236, 276, 18, "#f5a524")):
            little_tree(d, x, y, size, fruit)
        cottage(d, 148, 288, 0.62)
        cottage(d, 596, 284, 0.5, roof="#5c9fc9")
        meadow = [(-20, 318), (120, 306), (260, 316), (388, 326), (520, 314), (660, 304), (800, 320)]
        d.path(smooth(meadow, closed=False) + "L800,400H-20Z", d.linear(0, 300, 0, 400, light(near, 0.3), near))
        for x, y, size in ((44, 352, 0.7), (214, 372, 0.8), (560, 364, 0.7), (742, 350, 0.8)):
            grass(d, x, y, size)
        for x, y, petals in ((96, 344, "#fff3f0"), (150, 362, "#ffb7c4"), (640, 346, "#ffb7c4"), (694, 366, "#fff3f0"), (260, 346, "#ffe08a")):
            flower(d, x, y, 6, petals)
        if shade:
            d.rect(0, 160, WIDTH, 240, 0, d.linear(0, 160, 0, 240, (0, shade[0], 0), (1, shade[0], shade[1])))
        if paint_light:
            paint_light(d)
    # The frame's shadow on the picture.
    d.path(FRAME + rect_path(12, 15, WIDTH - 22, HEIGHT - 22, 24), "#5d3b24", opacity=0.25, clip=d.clip(FRAME), **{"fill-rule": "evenodd"})
    d.save()


def morning(d):
    soft(d, 388, 150, 380, 300, "#fff6cf", 0.95)
    cloud(d, 120, 92, 0.8, "#fdf3da", "#ffffff")
    cloud(d, 668, 66, 0.62, "#fdf3da", "#ffffff")


def rain(d):
    soft(d, 388, 210, 340, 160, "#ffe6c2", 0.7)
    for x, y, size in ((130, 84, 1.1), (640, 80, 1.2), (384, 62, 0.9)):
        cloud(d, x, y, size, "#8695b3", "#a9b6cd")


def drops(d):
    chance = random.Random(4)
    for _ in range(40):
        x, y = chance.uniform(10, 770), chance.uniform(90, 370)
        d.line(f"M{x},{y}l-5,18", "#eef5ff", 2.5, opacity=0.45)


def night(d):
    chance = random.Random(7)
    for _ in range(36):
        x, y = chance.uniform(10, 766), chance.uniform(18, 200)
        d.circle(x, y, chance.uniform(1.4, 3.4), "#fff3c4", opacity=chance.choice((0.5, 0.7, 0.9)))
    soft(d, 604, 88, 130, 130, "#fff0b8", 0.55)
    d.path("M604,46A42,42 0 1 0 646,92A34,34 0 0 1 604,46Z", "#fff0b8")


def windows(d):
    for x, y, size in ((148, 288, 0.62), (596, 284, 0.5)):
        for side in (-21, 21):
            soft(d, x + side * size, y - 18 * size, 34 * size, 34 * size, "#ffd76a", 0.9)
            d.circle(x + side * size, y - 18 * size, 6 * size, "#fff0a8")


def draw():
    place("Gameplay/Morning", ("#8ed2e6", "#d9eecb", "#ffeeb5"), ("#9ccf9a", "#82bf68", "#6cb04e"), morning)
    place("Gameplay/Rain", ("#6f82ab", "#a9b0c4", "#f1d3bb"), ("#8fb3a8", "#7aa777", "#68995a"), rain, ("#4a5a8a", 0.3), drops)
    place("Gameplay/Night", ("#1f2b63", "#44529a", "#8d86bd"), ("#6f93a8", "#5d8f78", "#4f8a5a"), night, ("#1d2560", 0.55), windows)
