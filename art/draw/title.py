"""The valley at golden hour, in layers for parallax, and the name of the game.

The sun stands low in the upper left: what faces it is golden, what turns away goes blue-green, shadows are long and
fall to the lower right. Every layer is wider than the widest screen by what it may move.
"""

import random

from svg import *
from specials import leaf
from symbols import solid

WIDTH = 1520
SUN = (215, 520)  # On the sky, whose units are two of the others'.


def height_at(ridge, x):
    """A ridge's height between its points, as softly as it is drawn."""
    for (x0, y0), (x1, y1) in zip(ridge, ridge[1:]):
        if x0 <= x <= x1:
            t = (x - x0) / (x1 - x0)
            return y0 + (y1 - y0) * t * t * (3 - 2 * t)
    return ridge[0][1] if x < ridge[0][0] else ridge[-1][1]


def contour(ridge, offset=lambda x: 0, step=40, x0=-20, x1=WIDTH + 20):
    return [(x, height_at(ridge, x) + offset(x)) for x in range(x0, x1 + step, step)]


def below(line, bottom):
    return smooth(line, closed=False) + f"L{n(line[-1][0])},{bottom}L{n(line[0][0])},{bottom}Z"


# Leaves and trees --------------------------------------------------------------------------------------------------

# From the shade to the sun: the rim, the body and the side that is lit.
TONES = (
    ("#1d4a45", "#28624a", "#347650"),
    ("#28624a", "#3c8350", "#5a9f52"),
    ("#3c8350", "#68ab50", "#98c957"),
    ("#68ab50", "#a6d05c", "#dfe47a"),
    ("#86b853", "#c3d966", "#f0ec8e"),
)


def tuft(d, x, y, r, tone, turn=0.0, tones=TONES):
    """A bunch of leaves, lit from the upper left."""
    rim, base, lit = tones[tone]

    def paint():
        petals = lambda outer, inner, count, at: smooth(star(*at, outer, inner, count), tension=0.9)
        d.path(petals(50, 42, 10, (0, 0)), rim)
        d.path(petals(44, 37, 10, (-4, -5)), base)
        d.path(petals(28, 23, 8, (-11, -13)), lit)
        for a in (200, 262, 318, 20):
            px, py = polar(0, 0, 31, a)
            d.path(
                f"M{n(px)},{n(py)}q4,-9 12,-9q-1,9 -12,9Z",
                rim if a > 240 else lit,
                opacity=0.55,
            )

    d.stamp(("tuft", base), paint, f"translate({n(x)} {n(y)}) rotate({n(turn)}) scale({r / 50:.2f})")


def crown(d, lumps, seed, top=4, low=0, tones=TONES):
    """Foliage: for each lump (x, y, radius) the dark leaves behind, then tufts that grow lighter towards the sun."""
    rng = random.Random(seed)
    for cx, cy, r in lumps:
        d.path(smooth(star(cx, cy, r * 0.78, r * 0.72, 13, rng.uniform(0, 40)), tension=0.9), tones[0][0])
    leaves = []
    for cx, cy, r in lumps:
        for ring, count in ((0.78, 9), (0.42, 5), (0, 1)):
            for i in range(count):
                angle = i * 360 / count + rng.uniform(-12, 12)
                x, y = polar(cx, cy, r * ring, angle)
                # 1 towards the sun, -1 away from it.
                facing = ring * math.cos(math.radians(angle - 130)) + rng.uniform(-0.12, 0.12)
                tone = low + (top - low) * (facing + 0.85) / 1.75
                leaves.append((facing, x, y, r * rng.uniform(0.3, 0.42), round(min(max(tone, low), top))))
    for _, x, y, r, tone in sorted(leaves):
        tuft(d, x, y, r, tone, rng.uniform(-25, 25), tones)


def little_tree(d, x, y, size, fruit, shade="#3f7a4a"):
    def paint():
        d.path("M0,0C30,0 70,12 96,22C66,26 22,18 0,6Z", shade, opacity=0.45)
        d.line("M0,2V-24", "#7d5a3a", 7)
        for cx, cy, r, tone in ((4, -40, 29, 1), (-3, -44, 24, 2), (-9, -50, 14, 3)):
            d.path(smooth(star(cx, cy, r, r * 0.86, 8), tension=0.9), TONES[tone][1])
        for cx, cy in ((-12, -33), (11, -45), (3, -27), (18, -33), (-3, -56)):
            d.circle(cx, cy, 4, fruit)

    d.stamp(("tree", fruit, shade), paint, f"translate({n(x)} {n(y)}) scale({size / 30:.2f})")


# The distance ------------------------------------------------------------------------------------------------------


def soft(d, x, y, rx, ry, colour, opacity, turn=0.0):
    paint = d.radial(
        0,
        0,
        1,
        (0, colour, opacity),
        (0.45, colour, opacity * 0.6),
        (1, colour, 0),
        turn=f"translate({n(x)} {n(y)}) rotate({n(turn)}) scale({n(rx)} {n(ry)})",
    )
    d.ellipse(x, y, rx, ry, paint, turn=turn)


def cloud(d, lumps):
    """Its foot is flat and in the shade."""
    shape = "".join(circle_path(*lump) for lump in lumps)
    floor = max(y + r for _, y, r in lumps) - 18
    with d.group(
        clip=d.clip(f"M0,0H{d.width}V{n(floor - 14)}Q{d.width / 2},{n(floor + 16)} 0,{n(floor - 14)}Z")
    ):
        d.path(shape, d.linear(0, 0, d.width * 0.5, d.height, "#fff6dd", (0.5, "#ffdcb4"), (1, "#e9ab9c")))
        for shrink, shift, tone in ((0.84, 0.12, "#ffeccb"), (0.6, 0.24, "#fffaea")):
            d.path(
                "".join(circle_path(x - r * shift, y - r * shift, r * shrink) for x, y, r in lumps), tone
            )


def sky():
    # Half the pixels a unit, as for everything soft and far away.
    d = Drawing("Title/Sky", 760, 1330, units=50)
    x, y = SUN
    d.rect(
        0,
        0,
        760,
        1330,
        0,
        d.linear(
            300,
            0,
            0,
            800,
            (0, "#4f9cc0"),
            (0.25, "#84c3cd"),
            (0.48, "#ecdcae"),
            (0.66, "#ffc985"),
            (0.84, "#ffab78"),
            (1, "#f9a07a"),
        ),
    )
    soft(d, x, y, 560, 470, "#ffe08c", 0.95)
    soft(d, x, y, 190, 180, "#fff6cc", 1)
    d.circle(x, y, 46, d.radial(x, y, 46, (0, "#ffffff", 1), (0.78, "#fffef2", 1), (1, "#fff6cf", 0)))
    # Thin clouds, lit from below.
    for cx, cy, w, h in (
        (470, 330, 240, 13),
        (610, 392, 170, 10),
        (120, 300, 170, 10),
        (540, 470, 210, 10),
        (300, 190, 190, 9),
        (660, 210, 150, 9),
        (90, 640, 200, 9),
        (480, 590, 260, 10),
    ):
        soft(d, cx, cy, w, h, "#fff3d6", 0.9, turn=-3)
        soft(d, cx + w * 0.1, cy + h * 0.9, w * 0.8, h * 0.7, "#ff9f85", 0.6, turn=-3)
    d.save()

    for i, lumps in enumerate(
        (
            ((40, 122, 34), (92, 98, 50), (160, 74, 64), (232, 90, 54), (290, 114, 38)),
            ((38, 88, 28), (82, 66, 42), (136, 74, 38), (182, 92, 24)),
        )
    ):
        width, height = (340, 160) if i == 0 else (216, 120)
        d = Drawing(f"Title/Cloud{i + 1}", width, height)
        cloud(d, lumps)
        d.save()

    # Beams all around the sun, the broad ones towards us. Shown large.
    d = Drawing("Title/Rays", 640)
    for a, spread in (
        (-8, 2.2), (-20, 3.6), (-33, 2.4), (-44, 4.6), (-58, 2.6), (-70, 4), (-84, 2.4), (-100, 3.4), (-118, 2.4),
        (-140, 3), (-165, 2.4), (12, 2.8), (30, 2), (52, 3), (80, 2.2), (110, 3), (140, 2.2), (170, 2.6),
    ):  # fmt: skip
        for part, opacity in ((1, 0.13), (0.66, 0.14), (0.33, 0.15)):
            ends = [polar(320, 320, 340, a - spread * part), polar(320, 320, 340, a + spread * part)]
            d.path(
                f"M320,320L{points(ends)}Z",
                d.radial(
                    320,
                    320,
                    318,
                    (0, "#ffe9ad", 0),
                    (0.12, "#ffe9ad", opacity),
                    (0.5, "#ffe3a0", opacity * 0.7),
                    (1, "#ffe3a0", 0),
                ),
            )
    d.save()

    d = Drawing("Title/Mist", 512, 96, units=50)
    for cx, cy, rx, ry in ((256, 52, 250, 40), (150, 44, 140, 34), (370, 58, 130, 30), (270, 36, 110, 26)):
        soft(d, cx, cy, rx, ry, "#fff0cb", 0.62)
    d.save()


def dusk_sky():
    """The same evening an hour later, with the first stars."""
    d = Drawing("Title/SkyDusk", 760, 1330, units=50)
    stops = ((0, "#343a82"), (0.28, "#6f58a6"), (0.52, "#d982a6"), (0.72, "#ffab88"), (1, "#ffc985"))
    d.rect(0, 0, 760, 1330, 0, d.linear(200, 0, 0, 800, *stops))
    soft(d, SUN[0], SUN[1] + 110, 480, 280, "#ffd68c", 0.9)
    rng = random.Random(5)
    for _ in range(90):
        x, y = rng.uniform(0, 760), rng.uniform(0, 440)
        d.circle(x, y, rng.uniform(0.8, 2.2), "#fffaf0", opacity=round(1 - y / 520, 2))
    soft(d, 560, 400, 90, 90, "#fff3d6", 0.5)
    d.path("M562,372A28,28 0 1 0 586,411A25,25 0 0 1 562,372Z", "#fffbe8")
    for cx, cy, w in ((470, 480, 240), (120, 400, 170), (560, 590, 260)):
        soft(d, cx, cy, w, 11, "#ffc2b0", 0.7, turn=-3)
    d.save()


def mountain_range(d, ridge, lit, shade, mist, foot):
    """Its foot is lost in mist, and the sides that turn away from the sun are folds without an edge."""
    top = min(y for _, y in ridge)
    d.path(
        smooth(ridge, closed=False, tension=0.4) + f"L{n(ridge[-1][0])},{foot}H{n(ridge[0][0])}Z",
        d.linear(0, top, 0, top + 210, lit, (0.45, mix(lit, mist, 0.5)), (1, mist)),
    )
    for (x0, y0), (x, y), (x1, y1) in zip(ridge, ridge[1:], ridge[2:]):
        if y > min(y0, y1):
            continue
        fold = [
            (x + 1, y + 2),
            (x + (x1 - x) * 0.55, y + (y1 - y) * 0.5),
            (x1 + 4, y1 + 6),
            (x + (x1 - x) * 0.7, y1 + 40),
            (x + (x1 - x) * 0.26, y + (y1 - y) * 0.9 + 26),
            (x + (x1 - x) * 0.2, y + (y1 - y) * 0.45 + 8),
        ]
        d.path(
            smooth(fold, tension=0.35),
            d.linear(0, y, 0, max(y1, y + 30) + 46, (0, shade, 0.75), (1, shade, 0)),
        )


def mountains():
    d = Drawing("Title/Mountains", 760, 330, pivot=(0.5, 1), units=50)
    ranges = (
        (
            [
                (-30, 96),
                (60, 40),
                (128, 92),
                (196, 118),
                (290, 56),
                (372, 104),
                (466, 14),
                (560, 88),
                (650, 36),
                (800, 110),
            ],
            "#f2c39a",
            "#d99f92",
            "#ffe0ad",
        ),
        (
            [(-30, 150), (90, 104), (190, 166), (300, 128), (420, 172), (540, 108), (660, 160), (800, 112)],
            "#ddc79c",
            "#b3a898",
            "#fbe0b0",
        ),
        (
            [(-30, 200), (130, 174), (260, 212), (410, 184), (560, 214), (690, 176), (800, 200)],
            "#c2c98f",
            "#93ad8c",
            "#efe0ac",
        ),
    )
    for ridge, lit, shade, mist in ranges:
        mountain_range(d, ridge, lit, shade, mist, 340)
    d.save()


def cottage(d, x, y, s, wall="#fff0cf", roof="#e0784a"):
    """Small and far: a round house with a warm window."""
    with d.group(move=f"translate({n(x)} {n(y)}) scale({s:g})"):
        d.path("M-30,-4C20,-6 90,10 130,24C90,32 10,20 -30,4Z", "#3f7a4a", opacity=0.4)
        d.path(
            "M-34,0C-44,-50 44,-50 34,0Z",
            d.linear(-34, -44, 34, 0, light(wall, 0.5), wall, mix(wall, "#a8754f", 0.6)),
        )
        d.path(
            "M-48,-26C-40,-58 -12,-66 4,-92C10,-66 40,-58 48,-26C20,-38 -20,-38 -48,-26Z",
            d.linear(-40, -80, 40, -36, light(roof, 0.5), roof, dark(roof, 0.3)),
        )
        d.path("M-11,0V-14A11,11 0 0 1 11,-14V0Z", "#7d4f2e")
        for cx in (-21, 21):
            d.circle(cx, -18, 11, "#ffd76a", opacity=0.35)
            d.circle(cx, -18, 6, "#ffe88f", stroke="#7d4f2e", width_=2.5)


def terraces():
    d = Drawing("Title/Terraces", WIDTH, 800, pivot=(0.5, 1))
    hills = (  # ridge, lit, shaded, mist at its foot, height of a terrace
        (
            [(-40, 116), (140, 74), (330, 146), (560, 236), (810, 130), (1200, 40), (1600, 110)],
            "#e7dc8f",
            "#b9c480",
            "#f6e6b0",
            34,
        ),
        (
            [(-40, 236), (160, 196), (400, 292), (600, 356), (930, 232), (1340, 172), (1600, 210)],
            "#cfd974",
            "#93b866",
            "#e3dd9a",
            44,
        ),
        (
            [(-40, 390), (200, 346), (450, 440), (700, 476), (1030, 384), (1600, 330)],
            "#b6d160",
            "#6da457",
            "#a9c56c",
            58,
        ),
    )
    rng = random.Random(5)
    for index, (ridge, lit, shaded, mist, step) in enumerate(hills):
        top = min(y for _, y in ridge)
        for band in range(9 if index == 0 else 8):
            sway = lambda x, band=band: band * step * (1 + 0.06 * math.sin(x / 210 + index)) + 5 * math.sin(
                x / 70 + band
            ) * min(band, 1)
            line = contour(ridge, sway)
            a, b = (lit, shaded) if band % 2 == 0 else (mix(lit, shaded, 0.35), mix(shaded, lit, 0.12))
            if (band + index) % 4 == 2:  # Ripe corn.
                a, b = mix(a, "#ffd76a", 0.55), mix(b, "#e0b450", 0.4)
            if band:  # The wall, in its own shade, under a sunny edge.
                d.path(below([(x, y - 2) for x, y in line], 800), mix(shaded, dark(shaded, 0.3), 0.5))
                line = [(x, y + 3 + index * 2) for x, y in line]
            far = min(band / 8, 1) * 0.5
            d.path(
                below(line, 800),
                d.linear(
                    0,
                    top,
                    WIDTH,
                    top + 420,
                    mix(a, mist, far),
                    (0.5, mix(mix(a, b, 0.55), mist, far)),
                    (1, mix(b, mist, far)),
                ),
            )
            d.line(smooth(line, closed=False), light(lit, 0.5), 2 + index, opacity=0.6)
            if index and band:  # Vines and vegetables in rows.
                for x in range(20 + band * 13, WIDTH, 50 + index * 14):
                    if 360 < x < 820 or rng.random() < 0.3:
                        continue
                    y = height_at(ridge, x) + sway(x) - 4

                    def bush():
                        d.ellipse(6, 3, 16, 4, "#3f7a4a", opacity=0.3)
                        d.path(smooth(star(0, -6, 12, 10.8, 8), tension=0.9), "#5a9f52")
                        d.path(smooth(star(-2.5, -8.5, 7.5, 6.8, 7), tension=0.9), "#b2d862")

                    d.stamp(
                        "bush", bush, f"translate({x} {n(y + step * 0.62)}) scale({0.7 + index * 0.35:.2f})"
                    )
        size = 17 + index * 8
        for i in range(12 - index * 2):
            x = 30 + i * (WIDTH / (11.5 - index * 2)) + rng.uniform(-20, 20)
            if 410 - index * 20 < x < 720 + index * 50:
                continue
            little_tree(
                d,
                x,
                height_at(ridge, x) + 20 + index * 14 + (i % 2) * step * 1.5,
                size,
                ("#f2733f", "#f7b23b", "#e4555a")[(i + index) % 3],
            )
    for x, y, size, roof in (
        (338, 200, 0.62, "#6f9fc0"),
        (800, 178, 0.6, "#e0784a"),
        (262, 318, 0.92, "#b56aa0"),
        (930, 300, 0.9, "#e59a3c"),
        (1180, 262, 0.8, "#6f9fc0"),
        (64, 300, 0.86, "#e0784a"),
    ):
        cottage(d, x, y, size, roof=roof)
    bends = (
        (556, 238, 12), (596, 258, 18), (640, 288, 26), (622, 326, 36), (556, 362, 48), (508, 408, 62), (536, 466, 84),
        (604, 540, 116), (626, 640, 156), (600, 810, 220),
    )  # fmt: skip
    for grow, paint in (
        (14, mix("#6da457", "#e7dc8f", 0.25)),
        (0, d.linear(0, 238, 0, 700, "#fff3cf", (0.14, "#bfe6e4"), (0.45, "#7fcbd6"), (1, "#46a0b8"))),
    ):
        banks = [(x - w / 2 - grow / 2, y) for x, y, w in bends]
        banks += [(x + w / 2 + grow / 2, y) for x, y, w in reversed(bends)]
        d.path(smooth(banks, tension=0.55), paint)
    for x, y, w in bends[2:-1]:  # The sky on the water.
        d.line(f"M{n(x - w * 0.3)},{y}q{n(w * 0.2)},4 {n(w * 0.44)},0", "#fffdf0", w * 0.05 + 2, opacity=0.75)
        d.line(
            f"M{n(x)},{n(y + w * 0.24)}q{n(w * 0.1)},3 {n(w * 0.26)},0", "#fffdf0", w * 0.04 + 1, opacity=0.6
        )
    d.save()


# The old tree ------------------------------------------------------------------------------------------------------


def window(d, x, y, r):
    d.circle(x, y, r * 2.6, d.radial(x, y, r * 2.6, (0, "#ffd97a", 0.65), (1, "#ffd97a", 0)))
    d.circle(x, y, r, "#4a2c1a")
    d.circle(x, y, r * 0.8, d.radial(x - r * 0.2, y - r * 0.2, r, "#fffbd6", "#ffd45e", "#f3a03a"))
    d.line(f"M{n(x)},{n(y - r * 0.8)}v{n(r * 1.6)}M{n(x - r * 0.8)},{n(y)}h{n(r * 1.6)}", "#6b4226", r * 0.16)


def pod_house(d, x, y, s, roof="#e0784a"):
    """A house like a gourd, with a roof of leaves, on a platform of its own."""
    with d.group(move=f"translate({n(x)} {n(y)}) scale({s:g})"):
        d.path("M-96,92C-60,150 60,150 120,92Z", "#2b1b22", opacity=0.3)
        d.line("M-70,92L-10,150M70,92L22,150", "#43281a", 18)
        d.line("M-70,92L-10,150M70,92L22,150", "#a06a40", 9)
        solid(d, "M-112,70H112L100,92H-100Z", "#d39a60", "#7a4f2d", (-112, 70, 112, 92), "#43281a", 4)
        solid(
            d,
            "M-78,72C-112,10 -80,-60 0,-62C80,-60 112,10 78,72Z",
            "#fff0cf",
            "#c98f5f",
            (-96, -62, 96, 72),
            "#5a3520",
            4,
        )
        d.path("M-70,66C-96,16 -70,-44 -20,-54C-50,-20 -56,30 -44,68Z", "#fffdf4", opacity=0.7)
        for row, (count, top, width) in enumerate(((7, -42, 212), (5, -78, 150), (3, -112, 82))):
            for i in range(count):
                cx = (i - (count - 1) / 2) * width / count
                with d.group(
                    move=f"translate({n(cx)} {n(top - 26 + abs(cx) * 0.2)}) rotate({n(-cx * 0.16)})"
                ):
                    w = width / count * 0.66
                    sunny = 0.34 - 0.07 * i + 0.1 * row
                    tile = light(roof, sunny) if sunny > 0 else dark(roof, -sunny)
                    solid(
                        d,
                        f"M{n(-w)},0C{n(-w)},34 {n(-w * 0.5)},46 0,56C{n(w * 0.5)},46 {n(w)},34 {n(w)},0Z",
                        tile,
                        dark(tile, 0.22),
                        (-w, 0, w, 56),
                        dark(roof, 0.55),
                        3,
                    )
        leaf(d, 0, -136, 16, 1.1)
        d.path("M10,72V24A24,24 0 0 1 58,24V72Z", "#4a2c1a")
        d.path("M15,72V25A19,19 0 0 1 53,25V72Z", d.linear(15, 6, 53, 72, "#8fc0aa", "#3f7a74"))
        d.circle(46, 46, 3.5, "#ffe27a")
        window(d, -30, 18, 21)
        rail = "M-106,70V42M-72,70V42M72,70V42M106,70V42M-108,44H-68M68,44H108"
        d.line(rail, "#43281a", 11)
        d.line(rail, "#e2b377", 5)


def lantern(d, x, y, length, colour="#ffcf5a"):
    d.line(f"M{n(x)},{n(y)}v{n(length)}", "#5a3a22", 4)
    y += length
    d.circle(x, y + 22, 58, d.radial(x, y + 22, 58, (0, "#ffe08a", 0.8), (1, "#ffe08a", 0)))
    solid(
        d,
        f"M{n(x)},{n(y)}C{points([(x + 22, y + 4), (x + 24, y + 34), (x, y + 44)])}C{points([(x - 24, y + 34), (x - 22, y + 4), (x, y)])}Z",
        light(colour, 0.5),
        colour,
        (x - 20, y, x + 20, y + 44),
        "#7a4a20",
        4,
    )


def bark(d, shape, grain, paint):
    """Wood, with the sun along its left edge."""
    d.path(shape, "#3a2218", stroke="#3a2218", width_=12, join="round")
    d.path(shape, paint)
    with d.group(clip=d.clip(shape)):
        for line in grain:
            path = smooth(line, closed=False)
            d.line(path, "#4d2e20", 8, opacity=0.5)
            d.line(path, "#f0bd80", 3, opacity=0.3, move="translate(6 0)")
        for width, opacity in ((64, 0.22), (40, 0.3), (18, 0.55)):
            d.line(shape, "#ffd58c", width, opacity=opacity, move="translate(4 4)")


def trunk():
    """The house tree at the right edge: its foot stands on the meadow, its top is lost in the crown."""
    d = Drawing("Title/Trunk", 560, 1900, pivot=(1, 0))
    outline = [
        (600, -60), (330, -60), (338, 200), (322, 480), (330, 760), (316, 1040), (322, 1280),
        (304, 1490), (266, 1640), (196, 1760), (130, 1818), (180, 1834), (250, 1822), (292, 1866),
        (380, 1846), (450, 1880), (600, 1870),
    ]  # fmt: skip
    soft(d, 400, 1840, 330, 56, "#1f4a3a", 0.75)
    grain = [
        [
            (k, -40),
            (k + 10, 420),
            (k - 8, 820),
            (k + 6, 1240),
            (k - 40 + i * 9, 1540),
            (k - 160 + i * 36, 1850),
        ]
        for i, k in enumerate((372, 410, 452, 494, 534))
    ]
    wood = d.linear(290, 0, 580, 0, "#dda064", (0.35, "#ad7347"), (0.75, "#835236"), (1, "#6b412d"))
    bark(d, smooth(outline, tension=0.45), grain, wood)
    for y, r in ((300, 24), (760, 22)):
        d.ellipse(424, y, r * 0.7, r, "#4d2e20", opacity=0.8)
        d.ellipse(426, y + 2, r * 0.4, r * 0.62, "#2f1a14", opacity=0.8)

    pod_house(d, 346, 1046, 1.16, "#e0784a")
    pod_house(d, 452, 1350, 0.78, "#5f9fc4")
    door = 424
    for grow, paint in (
        (15, "#3a2218"),
        (7, d.linear(door - 70, 0, door + 70, 0, "#f0c48c", "#a06a40")),
        (0, "#3a2218"),
        (-5, d.linear(door - 50, 1560, door + 50, 1760, "#f09a62", "#a8453c")),
    ):
        d.path(
            f"M{n(door - 56 - grow)},1792V1650A{56 + grow},{64 + grow} 0 0 1 {n(door + 56 + grow)},1650V1792Z",
            paint,
        )
    d.line(f"M{door},1594V1788M{door - 28},1606V1788M{door + 28},1606V1788", "#7a2f30", 4, opacity=0.5)
    d.circle(door + 32, 1704, 7, "#ffe27a", stroke="#7a4a20", width_=3)
    window(d, door + 6, 1480, 30)
    for i, w in enumerate((160, 204, 248)):
        y = 1788 + i * 26
        d.rect(door - w / 2, y, w, 30, 9, "#3a2218")
        d.rect(
            door - w / 2 + 4,
            y + 3,
            w - 8,
            21,
            7,
            d.linear(door - w / 2, 0, door + w / 2, 0, "#fbe7c0", "#b3926a"),
        )
    d.line("M310,1400Q262,1392 250,1420", "#43281a", 10)
    lantern(d, 250, 1418, 10)
    for x, y in ((334, 640), (320, 1240), (330, 690)):  # Bracket mushrooms on the bark.
        solid(
            d,
            f"M{x - 34},{y}Q{x},{y - 38} {x + 34},{y}Q{x},{y + 12} {x - 34},{y}Z",
            "#ffd29a",
            "#c9683f",
            (x - 34, y - 24, x + 34, y + 8),
            "#6b2f20",
            3,
        )
    for x, y, turn, size in (
        (262, 1852, -30, 1.7),
        (288, 1864, 4, 1.9),
        (312, 1858, 34, 1.6),
        (150, 1838, -24, 1.2),
        (170, 1842, 14, 1.3),
        (545, 1872, -10, 1.8),
    ):
        leaf(d, x, y, turn, size, "#9fce55", "#47864a")
    d.save()


def canopy():
    """Reaches over the whole screen from the upper right; the name hangs from its bough."""
    d = Drawing("Title/Canopy", 1480, 640, pivot=(1, 1))
    crown(d, [(1390, 250, 220), (1120, 130, 190), (1300, 420, 130), (860, 60, 160)], 3, top=2)
    bough = [
        (1500, 560), (1420, 470), (1290, 330), (1100, 236), (860, 196), (620, 190), (420, 214), (250, 262),
        (246, 244), (410, 180), (620, 146), (860, 140), (1120, 150), (1330, 190), (1500, 220),
    ]  # fmt: skip
    grain = [[(440, 196), (640, 164), (900, 166), (1120, 190), (1300, 270), (1440, 420)]]
    bark(d, smooth(bough, tension=0.5), grain, d.linear(300, 0, 1480, 0, "#c98a52", "#8f5c3a", "#5f3929"))
    for x, y, length, colour in ((330, 232, 60, "#ffcf5a"), (1372, 420, 60, "#ff9f6a")):
        lantern(d, x, y, length, colour)
    crown(
        d,
        [
            (1440, 140, 170), (1240, 70, 150), (1040, 40, 130), (820, 30, 110), (620, 30, 104), (430, 60, 96),
            (290, 130, 84), (190, 216, 60), (1400, 330, 112),
        ],
        8,
        low=1,
    )  # fmt: skip
    d.save()


# The meadow --------------------------------------------------------------------------------------------------------


def flower(d, x, y, size, petals):
    def paint():
        d.path("M2,30C22,30 44,38 56,46C36,46 10,40 0,33Z", "#2f6b45", opacity=0.35)
        d.line("M0,0V31", "#4d8a45", 4)
        for a in range(18, 378, 72):
            d.circle(*polar(0, 0, 10, a), 7.8, mix(petals, "#b0607a", 0.22) if 200 < a < 350 else petals)
        d.circle(0, 0, 6, "#f5b642")

    d.stamp(("flower", petals), paint, f"translate({n(x)} {n(y)}) scale({size / 10:.2f})")


def grass(d, x, y, size, lit="#cfe070", deep="#5d9a4a"):
    def paint():
        d.path("M-8,2C20,0 50,10 64,18C40,20 4,12 -8,5Z", "#2f6b45", opacity=0.3)
        for data, paint in (
            ("M-2,4C-10,-8 -18,-16 -27,-20C-20,-8 -14,0 -8,4Z", lit),
            ("M-6,4C-9,-14 -8,-28 -4,-40C2,-24 3,-8 1,4Z", mix(lit, deep, 0.25)),
            ("M0,4C2,-10 8,-24 17,-32C14,-16 10,-4 7,4Z", mix(lit, deep, 0.6)),
            ("M4,4C10,-4 18,-10 28,-12C22,-4 16,2 11,4Z", deep),
        ):
            d.path(data, paint)

    d.stamp(("grass", lit), paint, f"translate({n(x)} {n(y)}) scale({size:.2f})")


def stone_slab(d, x, y, r):
    d.ellipse(x + 5, y + 7, r, r * 0.4, "#8f6a42", opacity=0.6)
    d.ellipse(
        x, y, r, r * 0.4, d.linear(x - r, y - r * 0.4, x + r, y + r * 0.4, "#fffaf0", "#f3dcb4", "#cfae84")
    )


def fence(d, posts):
    for x, y in posts:
        d.path(f"M{n(x)},{n(y + 12)}l92,30l-10,7l-92,-28Z", "#2f6b45", opacity=0.35)
    for (xa, ya), (xb, yb) in zip(posts, posts[1:]):
        for up in (44, 16):
            d.line(f"M{n(xa)},{n(ya - up)}L{n(xb)},{n(yb - up)}", "#4d2e20", 17)
            d.line(f"M{n(xa)},{n(ya - up - 1)}L{n(xb)},{n(yb - up - 1)}", "#e6b577", 8)
    for x, y in posts:
        shape = rounded(
            [(x - 11, y + 16), (x - 11, y - 64), (x, y - 78), (x + 11, y - 64), (x + 11, y + 16)], 4
        )
        solid(d, shape, "#ffdca4", "#8f5c38", (x - 11, y - 78, x + 11, y + 16), "#4d2e20", 4)


def low_light(d, line, swells):
    """It runs over the swells of the ground: how far each lies below the crest, and how bright it is."""
    for dy, opacity in swells:
        swell = [(x, y + dy + 26 * math.sin(x / 170 + dy)) for x, y in line]
        d.path(
            smooth(swell + [(x, y + 34 + dy * 0.1) for x, y in reversed(swell)], tension=0.5),
            d.linear(0, 0, 1100, 0, (0, "#fff2a0", opacity), (1, "#fff2a0", 0)),
        )


def meadow():
    d = Drawing("Title/Meadow", WIDTH, 900, pivot=(0.5, 1))
    ground = [(-40, 100), (220, 44), (470, 74), (690, 128), (870, 132), (1090, 66), (1320, 40), (1600, 96)]
    line = contour(ground)
    d.path(
        below(line, 900),
        d.linear(0, 40, 300, 800, "#ece982", (0.16, "#c5dc64"), (0.5, "#8dc158"), (1, "#4c9150")),
    )
    low_light(d, line, ((64, 0.5), (170, 0.34), (300, 0.22)))
    d.line(smooth([(x, y + 4) for x, y in line], closed=False), "#fff8bd", 9, opacity=0.9)

    path = (
        "M722,134C690,196 760,240 724,318C684,398 500,480 420,640C392,720 380,820 372,900H1176C1160,800 1120,700 1040,610"
        "C950,510 874,420 876,350C878,262 792,206 822,134Z"
    )
    d.path(path, "#8a6a3c", stroke="#8a6a3c", width_=9, join="round", opacity=0.35)
    d.path(path, d.linear(500, 130, 1040, 900, "#fff3cc", (0.3, "#f6dca6"), (0.7, "#e5bf86"), (1, "#c99a63")))
    with d.group(clip=d.clip(path)):
        d.path(
            "M822,134C792,206 878,262 876,350C874,420 950,510 1040,610C1120,700 1160,800 1176,900H1110C1090,780 1040,690 970,620"
            "C890,540 820,420 828,350C834,270 770,210 800,134Z",
            "#9a6c48",
            opacity=0.28,
        )
        for x, y, r in (
            (778, 176, 22),
            (786, 246, 30),
            (808, 326, 36),
            (734, 392, 40),
            (826, 446, 46),
            (654, 480, 46),
            (610, 576, 56),
            (764, 556, 54),
            (924, 586, 56),
            (540, 700, 64),
            (720, 690, 62),
            (900, 720, 66),
            (1064, 716, 50),
            (470, 838, 70),
            (650, 832, 66),
            (830, 850, 70),
            (1010, 846, 72),
        ):
            stone_slab(d, x, y, r)

    for x0, count, slope in ((40, 6, -5), (1130, 3, -8)):
        posts = [(x0 + i * 66, height_at(ground, x0 + i * 66) + 34 + (i % 2) * 6) for i in range(count)]
        fence(d, posts)

    rng = random.Random(9)
    plants = []
    while len(plants) < 92:
        x, y = rng.uniform(10, WIDTH - 10), rng.uniform(150, 880)
        left, right = 690 - max(y - 330, 0) * 0.72, 920 + max(y - 400, 0) * 0.6
        if left - 30 < x < right + 20 or any(abs(x - px) < 44 and abs(y - py) < 26 for px, py in plants):
            continue
        plants.append((x, y))
    for x, y in sorted(plants, key=lambda plant: plant[1]):
        size = 0.55 + y / 640
        if rng.random() < 0.5:
            flower(d, x, y, size * 11, rng.choice(("#fffaf0", "#ffd3dc", "#ffc66f", "#d3c1f7")))
        else:
            grass(d, x, y, size * 1.3)
    d.save()


def shade():
    """What the low sun makes of a villager."""
    d = Drawing("Title/Shade", 440, 150)
    soft(d, 210, 70, 205, 42, "#3a2b4a", 0.42, turn=9)
    d.save()


def near_blade(d, x, foot, tall, lean, colour):
    d.path(
        f"M{n(x - 12)},{foot}Q{points([(x + lean * 0.2 - 7, foot - tall * 0.6), (x + lean, foot - tall)])}"
        f"Q{points([(x + lean * 0.2 + 13, foot - tall * 0.55), (x + 13, foot)])}Z",
        colour,
    )


def near_flower(d, x, y, r, colour, foot):
    d.line(f"M{n(x)},{y}Q{n(x + 8)},{y + 70} {n(x - 4)},{foot}", "#2f6b4a", 7)
    for a in range(18, 378, 72):
        petal = colour if 60 < a < 250 else mix(colour, "#a0587a", 0.3)
        d.circle(*polar(x, y, r * 0.62, a), r * 0.5, petal)
    d.circle(x, y, r * 0.36, "#f0a63c")


def near_plants():
    """Out of focus, since they are close: they frame the picture and stay in the shade."""
    d = Drawing("Title/Leaves", 520, 620, pivot=(0, 1))
    for stem, reach in (
        ([(-30, 30), (110, 86), (214, 190), (268, 330)], 7),
        ([(20, -30), (180, 30), (310, 62), (400, 130)], 6),
        ([(-30, 150), (40, 270), (74, 400), (78, 540)], 7),
    ):
        d.line(smooth(stem, closed=False), "#1b4a3f", 9)
        for i in range(reach):
            t = i / (reach - 1) * (len(stem) - 1)
            k = min(int(t), len(stem) - 2)
            x = stem[k][0] + (stem[k + 1][0] - stem[k][0]) * (t - k)
            y = stem[k][1] + (stem[k + 1][1] - stem[k][1]) * (t - k)
            along = math.degrees(math.atan2(stem[k + 1][0] - stem[k][0], stem[k][1] - stem[k + 1][1]))
            for turn in (-58, 58) if i < reach - 1 else (0,):
                sunny = turn > 0
                leaf(
                    d,
                    x,
                    y,
                    along + turn,
                    2.6 - i * 0.12,
                    "#8fbb55" if sunny else "#4d8a4e",
                    "#3a7a4a" if sunny else "#215446",
                    4,
                )
    d.save()

    for side in ("Left", "Right"):
        left = side == "Left"
        d = Drawing(f"Title/Near{side}", 420, 280, pivot=(0 if left else 1, 0))
        rng = random.Random(2 if left else 7)
        at = (lambda x: x) if left else (lambda x: 420 - x)
        for i in range(34):
            x = rng.uniform(-20, 300) if i < 18 else rng.uniform(-20, 150)
            tall = (230 - x * 0.62) * rng.uniform(0.6, 1.05)
            lean = rng.uniform(-10, 70) * (1 if left else -1)
            colour = rng.choice(("#24594a", "#2f6b4a", "#3f7f4d", "#62a050" if left else "#3f7f4d"))
            near_blade(d, at(x), 286, tall, lean, colour)
        for x, y, r, colour in ((52, 96, 24, "#ffd3c9"), (120, 146, 19, "#ffc07a")):
            near_flower(d, at(x), y, r, colour, 286)
        d.save()


# Letters as the lines that a broad round brush follows: (path, width). The base line is at 0.
LETTERS = {
    "W": ("M0,-146L40,-6L86,-112L132,-6L172,-146", 172),
    "u": ("M0,-96V-44Q0,0 42,0Q84,0 84,-44V-96M84,-40V0", 84),
    "m": ("M0,-96V0M0,-56Q0,-98 37,-98Q74,-98 74,-56V0M74,-56Q74,-98 111,-98Q148,-98 148,-56V0", 148),
    "p": ("M0,-96V50M0,-48A45,49 0 1 1 90,-48A45,49 0 1 1 0,-48", 90),
    "l": ("M0,-150V0", 0),
    "e": ("M45,-98Q0,-98 0,-49Q0,0 48,0Q74,0 86,-17M45,-98Q88,-98 90,-48H2", 90),
    "V": ("M0,-146L64,-4L128,-146", 128),
    "a": ("M45,-97A45,49 0 1 0 45,1A45,49 0 1 0 45,-97M90,-96V0", 90),
    "y": ("M0,-96L44,-6M88,-96L38,28Q30,50 6,49", 88),
}


def word(text, cx, base, size, bend, gap=50):
    """Each letter's place on a gentle arch: path, x, y and turn."""
    total = sum(LETTERS[c][1] for c in text) + gap * (len(text) - 1)
    x, out = -total / 2, []
    for c in text:
        data, width = LETTERS[c]
        middle = (x + width / 2) / (total / 2)
        out.append(
            (
                data,
                width,
                cx + (x + width / 2) * size,
                base + bend * middle * middle,
                middle * bend * 0.24,
                size,
            )
        )
        x += width + gap
    return out


def logo():
    d = Drawing("Title/Rope", 20, 28, note="Repeats upwards.")
    d.rect(0, 0, 20, 28, 0, "#43281a")
    d.rect(5, 0, 10, 28, 0, d.linear(5, 0, 15, 0, "#f0cb94", "#b98752"))
    for y in (-14, 0, 14, 28):
        d.line(f"M3,{y + 10}L17,{y}", "#7a4f2d", 3)
    d.save()

    d = Drawing("Title/LogoPlate", 1000, 600)
    for data, box in (
        (
            "M70,96Q60,84 76,80C340,50 660,50 924,80Q940,84 930,96L946,300Q946,318 930,318H70Q54,318 54,300Z",
            (54, 60, 946, 318),
        ),
        (
            "M100,316H900Q916,316 914,332L888,520Q886,536 870,538C640,562 360,562 130,538Q114,536 112,520L86,332Q84,316 100,316Z",
            (86, 316, 914, 552),
        ),
    ):
        solid(d, data, "#c08a52", "#7d4f2e", box, "#43281a", 7)
        with d.group(clip=d.clip(data)):
            for i in range(5):
                y = box[1] + 34 + i * 48
                d.line(
                    f"M40,{y}C240,{y - 14 + i * 5} 420,{y + 14} 560,{y}S860,{y - 12} 960,{y + 4}",
                    "#6b4226",
                    5,
                    opacity=0.35,
                )
            d.line(
                f"M70,{box[1] + 30}C340,{box[1] + 4} 660,{box[1] + 4} 930,{box[1] + 30}",
                "#f0c48c",
                7,
                opacity=0.6,
            )
    for x, y in ((96, 284), (904, 284), (140, 350), (860, 350)):
        solid(d, circle_path(x, y, 11), "#ffe3a8", "#b8823f", (x - 11, y - 11, x + 11, y + 11), "#43281a", 3)
    rng = random.Random(3)
    for cx, cy, away in ((66, 100, -1), (934, 100, 1), (120, 530, -1), (880, 530, 1)):
        for i in range(6):
            leaf(d, cx, cy, away * (20 + i * 27) + (0 if cy < 300 else away * 50), rng.uniform(1.3, 1.8))
        for dx, dy in ((-14, 10), (12, 16), (2, -8)):
            solid(
                d,
                circle_path(cx + dx, cy + dy, 14),
                "#ff7d6e",
                "#b3304a",
                (cx + dx - 14, cy + dy - 14, cx + dx + 14, cy + dy + 14),
                "#6d1c2a",
                3,
            )
    d.save()

    d = Drawing("Title/Logo", 1000, 600, note="Wumple Valley; lies on the plate, of the same size.")
    lines = word("Wumple", 500, 258, 0.98, 18) + word("Valley", 500, 480, 0.9, -10)
    for colour, width, drop in (("#43281a", 66, 9), ("#43281a", 66, 0), ("#fffaf0", 50, 0), (None, 35, 0)):
        for i, (data, letter, x, y, turn, size) in enumerate(lines):
            paint = colour or (
                d.linear(0, -160, 0, 40, "#ffe36b", (0.5, "#ffb43c"), (1, "#f07f35"))
                if i < 6
                else d.linear(0, -160, 0, 40, "#c5ea6d", (0.5, "#74bf4d"), (1, "#318a54"))
            )
            with d.group(
                move=f"translate({n(x)} {n(y + drop)}) rotate({n(turn)}) scale({size:g}) translate({n(-letter / 2)} 0)"
            ):
                d.line(data, paint, width)
    for data, letter, x, y, turn, size in lines:  # A short light where each letter's brush began.
        with d.group(
            move=f"translate({n(x - 8)} {n(y - 6)}) rotate({n(turn)}) scale({size:g}) translate({n(-letter / 2)} 0)"
        ):
            d.line(data.split("M")[1].join(("M", "")), "#fffdf0", 9, dash="24 999", opacity=0.85)
    d.save()


def draw():
    sky()
    dusk_sky()
    mountains()
    terraces()
    trunk()
    canopy()
    meadow()
    shade()
    near_plants()
    logo()
