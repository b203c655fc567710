"""What lies behind the board on levels of other places than the valley; players download these pictures.

Even and calm where the bubbles hang, with all that has a shape below and at the edges.
"""

import random

from svg import *
from specials import leaf
from title import below, contour, height_at, soft

FOLDER = "../Bundles/bgtextures-v2/"
WIDTH, HEIGHT = 720, 1260  # Half the pixels a unit: soft anyway, and far away.


def berry_bush(d, x, y, size, tones, berry):
    rim, base, lit = tones

    def paint():
        d.path("M-18,0C10,-8 56,2 80,12C50,20 10,14 -14,8Z", rim, opacity=0.25)
        lumps = ((-17, -13, 14), (17, -13, 14), (-10, -27, 14), (10, -27, 14), (0, -16, 18), (0, -34, 11))
        for grow, dx, dy, colour in ((2.5, 1, 1, rim), (0, 0, 0, base), (-6.5, -4, -4, lit)):
            d.path("".join(circle_path(x + dx, y + dy, r + grow) for x, y, r in lumps), colour)
        for cx, cy in ((-18, -12), (12, -24), (0, -12), (18, -9), (-7, -30), (3, -38)):
            d.circle(cx, cy, 4, berry)
            d.circle(cx - 1.2, cy - 1.4, 1.2, "#fffaf0", opacity=0.8)

    d.stamp(("bush", tones, berry), paint, f"translate({n(x)} {n(y)}) scale({size / 27:.2f})")


def berry_hills():
    d = Drawing(FOLDER + "WumpleberriesHills", WIDTH, HEIGHT, units=50)
    sky = d.linear(0, 0, 0, 900, (0, "#4a86ad"), (0.45, "#79aebd"), (0.8, "#e6d8bd"), (1, "#f9cfae"))
    d.rect(0, 0, WIDTH, HEIGHT, 0, sky)
    soft(d, 130, 740, 560, 200, "#fff3cf", 0.8)
    for x, y, w in ((520, 210, 150), (180, 330, 110), (610, 470, 90)):
        for dx, dy, share in ((0, 0, 1), (-0.5, 10, 0.6), (0.55, 8, 0.5)):
            d.ellipse(x + dx * w, y + dy, w * share, 15 * share + 5, "#fffaf0", opacity=0.34)

    # Rows of bushes follow the hills, smaller and paler the farther they stand.
    rng = random.Random(7)
    hills = (
        (((-20, 770), (170, 700), (390, 790), (560, 730), (740, 790)), "#c9d3b4", "#b3c9a4", 7, 30),
        (((-20, 850), (230, 880), (470, 800), (740, 880)), "#b7cd93", "#97b988", 12, 40),
        (((-20, 940), (200, 900), (480, 990), (740, 930)), "#a3c474", "#74a364", 19, 56),
        (((-20, 1090), (260, 1060), (520, 1100), (740, 1050)), "#8ab75d", "#4f8a4c", 29, 84),
    )
    berries = ("#b7a0bd", "#a57bb0", "#9457a8", "#8440a0")
    for (ridge, high, low, size, step), berry in zip(hills, berries):
        top = min(y for _, y in ridge)
        line = contour(ridge, x1=WIDTH + 20)
        d.path(below(line, HEIGHT), d.linear(0, top, 0, top + 260, high, low))
        d.line(smooth([(x, y + 2) for x, y in line], closed=False), light(high, 0.5), 3, opacity=0.6)
        tones = (dark(low, 0.14), mix(low, high, 0.35), light(high, 0.25))
        for row in range(3):
            for i in range(-1, WIDTH // step + 2):
                x = i * step + (row % 2) * step / 2 + rng.uniform(-0.12, 0.12) * step
                y = height_at(ridge, min(max(x, -20), WIDTH + 20)) + (row + 0.75) * size * 1.7
                berry_bush(d, x, y, size * (0.9 + row * 0.14), tones, berry)

    # Twigs hang in from above, to frame the board.
    for side in (-1, 1):
        x0 = WIDTH / 2 + side * (WIDTH / 2 + 10)
        for reach, drop in ((150, 96), (96, 190), (44, 290)):
            end = (x0 - side * reach, drop)
            d.line(f"M{n(x0)},-20Q{n(x0 - side * reach * 0.2)},{n(drop * 0.7)} {n(end[0])},{n(end[1])}", "#8f7a55", 4)
            for share in (0.35, 0.6, 0.82, 1):
                x = x0 - side * reach * share * share
                y = -20 + (drop + 20) * share
                for turn in (105, 205):
                    leaf(d, x, y, side * turn, 0.75, "#b9d884", "#76a862")
            for dx, dy in ((-7, 12), (7, 14), (0, 24)):
                d.circle(end[0] + dx, end[1] + dy, 7.5, "#8440a0")
                d.circle(end[0] + dx - 2, end[1] + dy - 2.5, 2.2, "#fffaf0", opacity=0.85)
    d.save()


def draw():
    berry_hills()
