"""The valley at golden hour, in layers for parallax, and the name of the game.

The stage is 1440 x 2520 units. Counted from its middle, y up, the pivots lie at: Sky (0, 0), Mountains (0, 360),
Terraces (0, 80), Meadow (0, -440), the Trees at the screen's sides at y -520, the Leaves in its upper corners.
"""

import random

from svg import *
from board import BARK, BARK_DEEP
from specials import leaf
from symbols import solid


def foliage(d, cx, cy, r, seed, tones=("#2f6b45", "#5a9a48", "#8cbf4f", "#c4dc68"), leaves=10):
    """A crown of leaves, lit from the upper left."""
    rng = random.Random(seed)
    lumps = [(cx, cy, r * 0.74)]
    for i in range(10):
        x, y = polar(cx, cy, r * 0.66, i * 36 + rng.uniform(-8, 8))
        lumps.append((x, y, r * rng.uniform(0.28, 0.42)))
    for i, tone in enumerate(tones):
        shift, shrink = r * (0, 0.07, 0.16, 0.26)[i], (1, 0.9, 0.72, 0.44)[i]
        d.path(
            "".join(
                circle_path(
                    cx + (x - cx) * shrink - shift,
                    cy + (y - cy) * shrink - shift,
                    max(q * shrink - r * 0.015 * i, 3),
                )
                for x, y, q in lumps
            ),
            tone,
        )
    for _ in range(leaves):
        angle, reach = rng.uniform(0, 360), r * rng.uniform(0.2, 0.85)
        x, y = polar(cx, cy, reach, angle)
        size = r * rng.uniform(0.05, 0.08)
        tone = tones[3] if 60 < angle < 220 else tones[0]
        d.path(
            f"M{n(x)},{n(y)}q{n(size)},{n(-size * 1.6)} {n(size * 2.4)},{n(-size)}q{n(-size * 0.6)},{n(size * 1.8)} {n(-size * 2.4)},{n(size)}Z",
            tone,
            opacity=0.7,
        )


def sky():
    # Half the pixels a unit, as for everything soft and far away.
    d = Drawing("Title/Sky", 720, 1260, units=50)
    d.rect(
        0,
        0,
        720,
        1260,
        0,
        d.linear(
            0,
            0,
            0,
            820,
            (0, "#5c9fbd"),
            (0.3, "#97cbc8"),
            (0.58, "#f4e6b8"),
            (0.8, "#ffcf8f"),
            (1, "#ffb67a"),
        ),
    )
    d.circle(
        330,
        590,
        520,
        d.radial(
            330,
            590,
            520,
            (0, "#fffbe2", 1),
            (0.12, "#fff3bf", 0.85),
            (0.4, "#ffe29a", 0.35),
            (1, "#ffe29a", 0),
        ),
    )
    d.circle(330, 560, 46, d.radial(330, 560, 46, (0, "#ffffff"), (0.8, "#fffbe0"), (1, "#fff3bf")))
    for x, y, w in (
        (420, 380, 150),
        (560, 300, 110),
        (60, 330, 120),
        (300, 220, 90),
        (600, 470, 120),
        (90, 460, 70),
    ):
        for i, (dx, dy, k) in enumerate(((0, 0, 1), (w * 0.3, 12, 0.7), (-w * 0.28, 17, 0.6))):
            d.ellipse(x + dx, y + dy, w * k * 0.5, 6, "#fff4dc", opacity=0.55 - i * 0.12)
    d.save()

    for i, lumps in enumerate(
        (
            ((90, 96, 54), (150, 70, 64), (220, 84, 58), (280, 104, 40), (40, 112, 34)),
            ((70, 70, 40), (120, 56, 46), (170, 74, 36)),
        )
    ):
        width, height = (340, 150) if i == 0 else (220, 116)
        d = Drawing(f"Title/Cloud{i + 1}", width, height)
        shape = "".join(circle_path(*lump) for lump in lumps)
        with d.group(clip=d.clip(f"M0,0H{width}V{height - 16}H0Z")):
            d.path(shape, d.linear(0, 0, 40, height, "#fffdf4", (0.6, "#ffe9c6"), (1, "#f4c3a2")))
            d.path(
                "".join(circle_path(x - r * 0.14, y - r * 0.16, r * 0.74) for x, y, r in lumps),
                "#fffef8",
                opacity=0.75,
            )
        d.save()

    d = Drawing("Title/Rays", 720, 900, pivot=(0.3, 1), units=50)
    for a, spread in ((22, 5), (40, 7), (60, 5), (82, 8), (104, 5), (124, 7), (146, 5), (164, 4)):
        ends = [polar(216, 900, 1100, a - spread), polar(216, 900, 1100, a + spread)]
        d.path(
            f"M216,900L{points(ends)}Z",
            d.radial(216, 900, 880, (0, "#fff6cf", 0), (0.12, "#fff6cf", 0.5), (1, "#fff6cf", 0)),
        )
    d.save()


def mountains():
    d = Drawing("Title/Mountains", 720, 460, pivot=(0.5, 1), units=50)
    ranges = (
        (
            [
                (-20, 190),
                (70, 120),
                (130, 160),
                (230, 50),
                (300, 120),
                (370, 84),
                (460, 160),
                (560, 40),
                (640, 110),
                (740, 60),
            ],
            "#e9bfa0",
            "#ffdcae",
        ),
        (
            [(-20, 250), (80, 190), (170, 240), (280, 160), (390, 236), (500, 176), (610, 230), (740, 170)],
            "#c3b3a0",
            "#f6dcb0",
        ),
        ([(-20, 300), (120, 270), (260, 306), (420, 262), (560, 300), (740, 262)], "#a2b596", "#e3dcae"),
    )
    for ridge, top, mist in ranges:
        d.path(
            smooth(ridge, closed=False, tension=0.4) + "L740,460H-20Z",
            d.linear(0, min(y for _, y in ridge), 0, 420, (0, top), (0.75, mist), (1, mist)),
        )
    d.path("M0,380H720V460H0Z", d.linear(0, 380, 0, 460, (0, "#f4e3b4", 0), (1, "#f4e3b4", 0.9)))
    d.save()


def little_tree(d, x, y, size, fruit):
    def paint():
        d.line("M0,0V-24", "#8a6a44", 6)
        foliage(d, 0, -39, 30, 4, ("#5d8f4e", "#7fad55", "#a9c962", "#d8e383"), 0)
        for cx, cy in ((-12, -33), (9, -45), (3, -27), (16, -33)):
            d.circle(cx, cy, 4, fruit)

    d.stamp(("tree", fruit), paint, f"translate({n(x)} {n(y)}) scale({size / 30:.2f})")


def cottage(d, x, y, s, wall="#fff0cf", roof="#e0784a"):
    """Small and far: a round house with a warm window."""
    with d.group(move=f"translate({n(x)} {n(y)}) scale({s:g})"):
        d.path(
            "M-34,0C-44,-50 44,-50 34,0Z",
            d.linear(-34, -44, 34, 0, light(wall, 0.4), wall, mix(wall, "#c98f5a", 0.5)),
        )
        d.path(
            "M-48,-26C-40,-58 -12,-66 4,-92C10,-66 40,-58 48,-26C20,-38 -20,-38 -48,-26Z",
            d.linear(-40, -90, 40, -26, light(roof, 0.35), roof, dark(roof, 0.2)),
        )
        d.path("M-11,0V-14A11,11 0 0 1 11,-14V0Z", "#8a5a34")
        for cx in (-21, 21):
            d.circle(cx, -18, 6, "#ffe27a", stroke="#8a5a34", width_=2.5)


def terraces():
    d = Drawing("Title/Terraces", 1440, 760, pivot=(0.5, 1))
    hills = (
        (
            [(-10, 150), (200, 90), (430, 130), (700, 210), (980, 120), (1220, 60), (1450, 120)],
            "#c5cf86",
            "#a9bd74",
        ),
        ([(-10, 300), (260, 230), (560, 300), (820, 350), (1120, 250), (1450, 200)], "#b0c873", "#8eb162"),
        ([(-10, 420), (300, 390), (640, 470), (900, 480), (1180, 410), (1450, 380)], "#9cc163", "#6f9f55"),
    )
    rng = random.Random(5)
    for index, (ridge, top, low) in enumerate(hills):
        first = min(y for _, y in ridge)
        d.path(
            smooth(ridge, closed=False) + "L1450,760H-10Z",
            d.linear(0, first, 0, first + 340, light(top, 0.2), top, low),
        )
        for step in range(1, 4):  # The walls of the terraces follow the hill.
            drop = step * (30 + index * 8)
            wall = [(x, y + drop + 6 * math.sin(x / 90 + index)) for x, y in ridge]
            d.line(smooth(wall, closed=False), dark(low, 0.12), 5, opacity=0.5)
            d.line(smooth([(x, y - 5) for x, y in wall], closed=False), light(top, 0.6), 4, opacity=0.6)
        size = 17 + index * 7
        for i in range(13 - index * 2):
            x = 40 + i * (1380 / (12 - index * 2)) + rng.uniform(-14, 14)
            if 660 - index * 10 < x < 840 + index * 50:
                continue
            left = max(k for k, (px, _) in enumerate(ridge[:-1]) if px <= x)
            (x0, y0), (x1, y1) = ridge[left], ridge[left + 1]
            y = y0 + (y1 - y0) * (x - x0) / (x1 - x0) + 26 + index * 10 + (i % 2) * (30 + index * 8)
            little_tree(d, x, y, size, ("#f2733f", "#f7b23b", "#e4555a")[(i + index) % 3])
    for x, y, size, roof in (
        (560, 236, 0.72, "#e0784a"),
        (918, 224, 0.66, "#6f9fc0"),
        (470, 400, 1.05, "#b56aa0"),
        (1010, 392, 1.0, "#e59a3c"),
        (250, 330, 0.9, "#6f9fc0"),
        (1240, 320, 0.9, "#e0784a"),
    ):
        cottage(d, x, y, size, roof=roof)
    river = (
        "M748,226C742,262 800,280 776,318C740,370 656,392 690,452C724,512 800,560 706,760H930C930,660 880,560 806,490C748,430 808,392 834,340"
        "C856,290 774,262 754,226Z"
    )
    d.path(river, d.linear(0, 210, 0, 760, "#fff1c4", "#b5e0d6", "#5fb0bd"))
    d.path(river, stroke="#fffbe6", width_=5, opacity=0.5)
    for data in (
        "M790,306Q806,318 798,334",
        "M712,424Q702,446 722,466",
        "M766,540Q796,576 788,612",
        "M800,640Q816,676 804,712",
    ):
        d.line(data, "#ffffff", 6, opacity=0.7)
    d.save()


def window(d, x, y, r):
    d.circle(x, y, r * 2.3, d.radial(x, y, r * 2.3, (0, "#ffe08a", 0.55), (1, "#ffe08a", 0)))
    d.circle(x, y, r, "#4a2c1a")
    d.circle(x, y, r * 0.8, d.radial(x - r * 0.2, y - r * 0.2, r, "#fffbd6", "#ffd45e", "#f3a03a"))
    d.line(f"M{n(x)},{n(y - r * 0.8)}v{n(r * 1.6)}M{n(x - r * 0.8)},{n(y)}h{n(r * 1.6)}", "#6b4226", r * 0.16)


def pod_house(d, x, y, s, roof="#e0784a"):
    """A house like a gourd, with a roof of leaves, on a platform of its own."""
    with d.group(move=f"translate({n(x)} {n(y)}) scale({s:g})"):
        solid(d, "M-112,70H112L100,92H-100Z", "#c08b52", "#7a4f2d", (-112, 70, 112, 92), "#43281a", 4)
        solid(
            d,
            "M-78,72C-112,10 -80,-60 0,-62C80,-60 112,10 78,72Z",
            "#fff0cf",
            "#d9a566",
            (-96, -62, 96, 72),
            "#5a3520",
            4,
        )
        d.path("M-70,66C-96,16 -70,-44 -20,-54C-50,-20 -56,30 -44,68Z", "#fffdf4", opacity=0.6)
        for row, (count, top, width) in enumerate(((7, -42, 212), (5, -78, 150), (3, -112, 82))):
            for i in range(count):
                cx = (i - (count - 1) / 2) * width / count
                with d.group(
                    move=f"translate({n(cx)} {n(top - 26 + abs(cx) * 0.2)}) rotate({n(-cx * 0.16)})"
                ):
                    w = width / count * 0.66
                    solid(
                        d,
                        f"M{n(-w)},0C{n(-w)},34 {n(-w * 0.5)},46 0,56C{n(w * 0.5)},46 {n(w)},34 {n(w)},0Z",
                        light(roof, 0.12 * row),
                        dark(roof, 0.12),
                        (-w, 0, w, 56),
                        dark(roof, 0.5),
                        3,
                    )
        leaf(d, 0, -136, 16, 1.1)
        d.path("M10,72V24A24,24 0 0 1 58,24V72Z", "#4a2c1a")
        d.path("M15,72V25A19,19 0 0 1 53,25V72Z", d.linear(15, 6, 53, 72, "#7fb3a0", "#3f7a74"))
        d.circle(46, 46, 3.5, "#ffe27a")
        window(d, -30, 18, 21)
        d.line("M-106,70V42M-72,70V42M72,70V42M106,70V42M-108,44H-68M68,44H108", "#43281a", 11)
        d.line("M-106,70V42M-72,70V42M72,70V42M106,70V42M-108,44H-68M68,44H108", "#d6a468", 5)


def lantern(d, x, y, length, colour="#ffcf5a"):
    d.line(f"M{n(x)},{n(y)}v{n(length)}", "#5a3a22", 4)
    y += length
    d.circle(x, y + 22, 54, d.radial(x, y + 22, 54, (0, "#ffe89a", 0.75), (1, "#ffe89a", 0)))
    solid(
        d,
        f"M{n(x)},{n(y)}C{points([(x + 22, y + 4), (x + 24, y + 34), (x, y + 44)])}C{points([(x - 24, y + 34), (x - 22, y + 4), (x, y)])}Z",
        light(colour, 0.4),
        colour,
        (x - 20, y, x + 20, y + 44),
        "#7a4a20",
        4,
    )


def old_tree(side):
    """Stands at the edge of the screen, whatever its width; both are lit from the left."""
    left = side == "Left"
    d = Drawing(f"Title/Tree{side}", 620, 1560, pivot=(0 if left else 1, 0))
    at = (lambda x: x) if left else (lambda x: 620 - x)
    shape = lambda pairs: smooth([(at(x), y) for x, y in pairs])
    tones = ("#2c6247", "#4f8f48", "#83b64d", "#c9dc69")
    for cx, cy, r, seed in ((130, 270, 240, 1), (370, 230, 165, 2)):
        foliage(d, at(cx), cy, r, seed, ("#24543f", "#3a7545", "#5c9a49", "#86b854"), 8)

    trunk = [
        (-80, 1580),
        (-80, 100),
        (40, 120),
        (120, 300),
        (250, 280),
        (392, 214),
        (416, 246),
        (302, 350),
        (186, 430),
        (158, 600),
        (150, 820),
        (160, 1050),
        (180, 1260),
        (226, 1430),
        (330, 1540),
        (320, 1580),
        (100, 1580),
    ]
    d.path(shape(trunk), "#43281a", stroke="#43281a", width_=10)
    d.path(
        shape(trunk),
        d.linear(0, 0, 200, 0, "#c98f56", "#a06a40", "#6f452c")
        if left
        else d.linear(430, 0, 620, 0, "#d39a60", "#a06a40", "#744a30"),
    )
    with d.group(clip=d.clip(shape(trunk))):
        for k, opacity in ((14, 0.5), (56, 0.45), (98, 0.5), (134, 0.4)):
            line = [
                (k * 0.8 - 10, 160),
                (k + 12, 480),
                (k - 4, 760),
                (k + 6, 1040),
                (k * 1.16, 1290),
                (k * 1.7, 1580),
            ]
            d.line(smooth([(at(x), y) for x, y in line], closed=False), "#5d3b24", 7, opacity=opacity)
        for y, r in ((690, 22), (1130, 26)):
            d.ellipse(at(60), y, r * 0.7, r, "#5d3b24", opacity=0.6)
            d.ellipse(at(60), y, r * 0.36, r * 0.6, "#43281a", opacity=0.6)

    for cx, cy, r, seed in ((30, 130, 210, 4), (230, 110, 180, 5), (420, 170, 130, 6), (0, 400, 120, 7)):
        foliage(d, at(cx), cy, r, seed, tones, 16)
    lantern(d, at(330), 320, 70)
    lantern(d, at(430), 250, 110, "#ff9f6a")

    pod_house(d, at(176), 900, 1.06, "#e0784a" if left else "#5f9fc4")
    door = at(86)
    for grow, paint in (
        (13, "#43281a"),
        (6, "#d6a468"),
        (0, "#43281a"),
        (-5, d.linear(door - 50, 1280, door + 50, 1440, "#e58a5a", "#a8453c")),
    ):
        d.path(
            f"M{n(door - 52 - grow)},1452V1340A{52 + grow},{58 + grow} 0 0 1 {n(door + 52 + grow)},1340V1452Z",
            paint,
        )
    d.line(
        f"M{n(door)},1292V1448M{n(door - 26)},1304V1448M{n(door + 26)},1304V1448", "#7a2f30", 4, opacity=0.5
    )
    d.circle(door + 30, 1384, 6, "#ffe27a")
    window(d, at(92), 1210, 27)
    for i, w in enumerate((150, 186, 222)):
        d.rect(door - w / 2, 1450 + i * 24, w, 26, 8, "#43281a")
        d.rect(
            door - w / 2 + 4,
            1453 + i * 24,
            w - 8,
            18,
            6,
            d.linear(0, 1450 + i * 24, 0, 1474 + i * 24, "#e8d3ae", "#b3926a"),
        )
    for x, y, turn in ((240, 1460, 20), (270, 1480, 50), (216, 1470, -14), (10, 1500, -20)):
        leaf(d, at(x), y + 30, turn if left else -turn, 1.7)
    for x, y in ((156, 1120), (162, 1240)):  # Bracket mushrooms on the bark.
        solid(
            d,
            f"M{n(at(x) - 30)},{y}Q{n(at(x))},{y - 34} {n(at(x) + 30)},{y}Q{n(at(x))},{y + 12} {n(at(x) - 30)},{y}Z",
            "#ffc98a",
            "#d0703f",
            (at(x) - 30, y - 20, at(x) + 30, y + 8),
            "#6b2f20",
            3,
        )
    d.save()


def flower(d, x, y, size, petals):
    def paint():
        d.line("M0,0V30", "#4d8a45", 4)
        for a in range(18, 378, 72):
            d.circle(*polar(0, 0, 10, a), 7.8, petals)
        d.circle(0, 0, 6, "#f5b642")

    d.stamp(("flower", petals), paint, f"translate({n(x)} {n(y)}) scale({size / 10:.2f})")


def meadow():
    d = Drawing("Title/Meadow", 1440, 860, pivot=(0.5, 1))
    ground = [(-10, 90), (180, 50), (420, 70), (640, 130), (820, 134), (1040, 70), (1260, 44), (1450, 90)]
    d.path(
        smooth(ground, closed=False) + "L1450,860H-10Z",
        d.linear(0, 40, 0, 760, "#c9d86a", (0.25, "#9cc458"), (0.6, "#6ea54f"), (1, "#3f7a47")),
    )
    d.line(smooth([(x, y + 5) for x, y in ground], closed=False), "#f3ee9e", 9, opacity=0.8)
    path = "M676,134C640,200 800,250 770,330C730,420 470,520 470,860H1060C1040,660 960,430 930,350C900,260 740,210 786,136Z"
    d.path(path, d.linear(0, 130, 0, 700, "#f9e6b3", "#e3c083", "#b98d57"))
    d.path(path, stroke="#8a6a3c", width_=5, opacity=0.35)
    for x, y, rx in (
        (740, 180, 22),
        (800, 262, 30),
        (840, 350, 38),
        (740, 420, 40),
        (850, 500, 48),
        (660, 560, 52),
        (800, 640, 58),
        (690, 730, 64),
        (860, 790, 70),
    ):
        d.ellipse(x, y, rx, rx * 0.42, "#fff3d2", opacity=0.75)
        d.ellipse(x, y + 4, rx, rx * 0.42, stroke="#a9814c", width_=3, opacity=0.4)
    for x0 in (60, 1130):
        for i in range(5):
            x, y = x0 + i * 60, 150 + (18 if i % 2 else 10) - (i * 6 if x0 < 700 else -i * 2 + 20)
            if i < 4:
                d.line(f"M{x},{y - 44}L{x + 60},{y - 46}M{x},{y - 18}L{x + 60},{y - 20}", "#5d3b24", 16)
                d.line(f"M{x},{y - 44}L{x + 60},{y - 46}M{x},{y - 18}L{x + 60},{y - 20}", "#d3a067", 8)
            solid(
                d,
                rounded(
                    [(x - 10, y + 16), (x - 10, y - 62), (x, y - 74), (x + 10, y - 62), (x + 10, y + 16)], 4
                ),
                "#edc48c",
                "#a5703c",
                (x - 10, y - 74, x + 10, y + 16),
                "#5d3b24",
                4,
            )
    rng = random.Random(9)
    for _ in range(60):
        x, y = rng.uniform(10, 1430), rng.uniform(150, 800)
        if 440 + (800 - y) * 0.3 < x < 1060 - (800 - y) * 0.22:
            continue
        size = 5 + y / 75
        if rng.random() < 0.55:
            flower(d, x, y, size, rng.choice(("#fff6e6", "#ffd3dc", "#ffc36b", "#c8b4f2")))
        else:
            for turn in (-32, 0, 32):
                leaf(d, x, y + size * 3, turn + rng.uniform(-8, 8), size / 11, "#b9da70", "#5d9a4a", 3)
    d.save()


def near_leaves():
    for side in ("Left", "Right"):
        left = side == "Left"
        d = Drawing(f"Title/Leaves{side}", 460, 560, pivot=(0 if left else 1, 1))
        at = (lambda x: x) if left else (lambda x: 460 - x)
        for stem, reach in (
            ([(-20, 20), (120, 70), (230, 170), (300, 300)], 8),
            ([(40, -20), (170, 26), (280, 54), (350, 112)], 6),
            ([(-20, 130), (50, 230), (90, 350), (96, 480)], 7),
        ):
            d.line(smooth([(at(x), y) for x, y in stem], closed=False), "#1f4a38", 9)
            for i in range(reach):
                t = i / (reach - 1) * (len(stem) - 1)
                k = min(int(t), len(stem) - 2)
                x = stem[k][0] + (stem[k + 1][0] - stem[k][0]) * (t - k)
                y = stem[k][1] + (stem[k + 1][1] - stem[k][1]) * (t - k)
                along = math.degrees(math.atan2(stem[k + 1][0] - stem[k][0], stem[k][1] - stem[k + 1][1]))
                for turn in (-58, 58) if i < reach - 1 else (0,):
                    leaf(
                        d,
                        at(x),
                        y,
                        (along + turn) * (1 if left else -1),
                        2.5 - i * 0.12,
                        "#4f8f4f",
                        "#1f5540",
                        4,
                    )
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
    d = Drawing("Title/LogoPlate", 1000, 600)
    for x in (210, 790):
        d.line(f"M{x},-10V130", "#43281a", 20)
        d.line(f"M{x},-10V130", "#d9b27c", 10)
        d.line(f"M{x},-10V130", "#a87845", 10, dash="3 14")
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
    mountains()
    terraces()
    old_tree("Left")
    old_tree("Right")
    meadow()
    near_leaves()
    logo()
