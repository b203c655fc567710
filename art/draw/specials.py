"""The bubbles that do something of their own: each has a silhouette that tells it at a glance."""

import random

from svg import *
from balls import COLOURS, DEEP, MARKED, UNITS, ball, blade, mark, shine
from kit import spark
from people import pose_pomble
from symbols import solid

LEAF, LEAF_DEEP = "#8ccb56", "#42893f"
FULL = (4, 4, 124, 124)


def save(name, paint, size=128, pivot=None):
    width, height = size if isinstance(size, tuple) else (size, size)
    d = Drawing(f"Bubbles/{name}", width, height, pivot=pivot, units=UNITS)
    paint(d)
    d.save()


def blob(cx, cy, r, lobes, depth, turn=90.0):
    """A soft outline with that many bumps."""
    return smooth(
        [polar(cx, cy, r - (depth if i % 2 else 0), turn + i * 180 / lobes) for i in range(lobes * 2)],
        tension=0.9,
    )


def glint(d, x, y, size=1.0, turn=-42):
    d.ellipse(x, y, 13 * size, 7 * size, "#fffdf6", turn=turn, opacity=0.85)


def leaf(d, x, y, turn, size=1.0, base=LEAF, deep=LEAF_DEEP, width=4):
    """A leaf that grows upwards from (x, y), 40 units long before scaling."""
    rim = round(width / size * 2) / 2

    def paint():
        solid(d, "M0,2C-17,-6 -17,-28 0,-40C17,-28 17,-6 0,2Z", base, deep, (-16, -40, 16, 2), width=rim)
        d.line("M0,-3V-27", deep, 3, opacity=0.6)

    d.stamp(("leaf", base, deep, rim), paint, f"translate({n(x)} {n(y)}) rotate({n(turn)}) scale({size:.2g})")


# Obstacles ------------------------------------------------------------------------------------------------------


def stone(d):
    shape = rounded([(30, 12), (78, 6), (114, 30), (122, 74), (98, 114), (50, 122), (14, 98), (6, 50)], 16)
    solid(d, shape, "#b3b4ad", "#6b6f76", FULL, "#44464f")
    with d.group(clip=d.clip(shape)):
        d.path(rounded([(30, 12), (78, 6), (88, 40), (46, 52)], 8), "#fffdf4", opacity=0.28)
        d.path("M88,40L128,26V80L96,92ZM46,52L96,92L60,130H0V80Z", "#4a4e5c", opacity=0.2)
        d.path(
            "M60,-4C86,2 112,10 130,34C112,30 108,38 98,34C90,40 84,28 74,30C66,22 60,14 60,-4Z", "#86a84c"
        )
        d.path("M64,0C86,4 106,12 120,26C104,22 96,26 88,22C78,20 68,14 64,0Z", "#a9c866")
    d.line("M34,74L48,84L44,100", "#44464f", 4, opacity=0.6)


def wood(d):
    solid(d, circle_path(64, 64, 58), "#b57c48", "#70452a", FULL, "#47291a")
    d.circle(64, 64, 46, d.linear(30, 26, 96, 104, "#f4d49c", "#d19c5e"), stroke="#8a5a34", width_=3)
    for r in (34, 22, 10):
        d.ellipse(64 + r * 0.06, 64 + r * 0.1, r, r * 0.94, stroke="#a9713f", width_=3.5, opacity=0.75)
    d.line("M64,64L98,44M64,64L40,98", "#8a5a34", 3.5)
    leaf(d, 100, 26, 50, 0.6)


def cloud(d):
    shape = (
        "M30,108C10,108 2,92 8,78C2,60 14,46 28,46C30,26 46,14 64,16C80,8 100,20 102,40C118,42 126,56 120,72"
        "C128,88 118,106 100,106C90,116 74,118 64,110C54,118 38,116 30,108Z"
    )
    solid(d, shape, "#ffffff", "#a9c4de", FULL, "#6f8fb3")
    d.path(
        "M26,98C44,108 56,96 64,98C76,104 96,102 106,90C104,102 92,100 88,102C78,110 68,106 62,104C50,110 34,108 26,98Z",
        "#7f9fc4",
        opacity=0.35,
    )
    d.line("M30,64Q32,54 44,56M70,36Q84,32 90,46", "#a9c4de", 5)


def ice(d):
    corners = [polar(64, 64, 60, a) for a in range(0, 360, 60)]
    shape = rounded(corners, 10)
    solid(d, shape, "#cdf2fb", "#5fb0dd", FULL, "#2f73a8")
    inner = [polar(64, 64, 34, a) for a in range(0, 360, 60)]
    shades = ("#eafcff", "#ffffff", "#f4feff", "#9ad8f0", "#62b2de", "#86caea")
    for i in range(6):
        d.path(
            f"M{points([corners[i], corners[(i + 1) % 6], inner[(i + 1) % 6], inner[i]])}Z",
            shades[i],
            opacity=0.55,
        )
    d.path(f"M{points(inner)}Z", d.linear(40, 36, 88, 96, "#ffffff", "#a5def3"), opacity=0.85)
    d.line("M64,46V82M48,55L80,73M80,55L48,73M58,48L64,54L70,48M58,80L64,74L70,80", "#6fb9e0", 4.5)
    glint(d, 36, 34, 0.8)


def freeze_ball(d):
    for a, length in ((90, 16), (50, 13), (130, 13), (10, 11), (170, 11), (-30, 9), (210, 9)):
        tip, left, right = polar(64, 68, 48 + length, a), polar(64, 68, 46, a - 15), polar(64, 68, 46, a + 15)
        solid(d, rounded([tip, left, right], 2), "#e9fbff", "#72c1ea", (4, 4, 124, 100), "#20528c")
    solid(d, circle_path(64, 70, 48), "#5d9ef0", "#2b3f9e", (16, 22, 112, 118), "#1d2a70")
    with d.group(clip=d.clip(circle_path(64, 70, 48))):
        d.path("".join(blade(64, 70, 48, a) for a in (0, 72, 144, 216, 288)), "#c9f3ff", opacity=0.5)
    for a in (0, 60, 120):
        (x1, y1), (x2, y2) = polar(64, 70, 26, a + 30), polar(64, 70, 26, a + 210)
        d.line(f"M{points([(x1, y1), (x2, y2)])}", "#ffffff", 7)
        for end in (a + 30, a + 210):
            d.line(
                f"M{points([polar(64, 70, 27, end - 22), polar(64, 70, 15, end), polar(64, 70, 27, end + 22)])}",
                "#ffffff",
                4.5,
            )
    glint(d, 40, 44, 0.8)


def gum(d):
    shape = (
        "M64,8C96,6 120,28 120,58C120,70 114,76 112,86C111,96 112,104 106,104C99,104 102,94 96,94C90,96 92,112 84,118"
        "C74,122 74,104 66,102C58,102 58,110 52,110C44,110 46,98 40,96C32,96 34,102 28,100C14,92 8,76 8,58C8,28 32,10 64,8Z"
    )
    solid(d, shape, "#ff9fc4", "#d84a8c", FULL, "#8c2460")
    d.path(
        "M22,60C36,46 44,70 60,60C76,48 88,66 106,54", stroke="#ffd3e4", width_=7, cap="round", opacity=0.65
    )
    d.path("M28,78C42,68 50,88 66,80C78,74 86,84 98,76", stroke="#b93375", width_=5, cap="round", opacity=0.4)
    glint(d, 38, 32, 1.1)


def fog(d):
    """Lies over a bubble, which shines through."""
    for i, (x, y, r) in enumerate(((38, 42, 36), (84, 40, 38), (92, 82, 35), (42, 88, 37), (65, 64, 42))):
        d.circle(
            x, y, r, d.radial(x - 6, y - 8, r, (0, "#ffffff", 0.8), (0.6, "#dfe4f2", 0.6), (1, "#b4bdd9", 0))
        )
    for data in ("M18,46C36,30 58,52 84,36", "M34,74C56,60 76,86 108,66", "M26,98C46,88 62,106 88,94"):
        d.line(data, "#ffffff", 6, opacity=0.75)


def spike_thorns(d):
    """They reach out from under a coloured bubble, over its neighbours; smaller, they hide below it."""
    for i in range(8):
        a = i * 45 + 22.5
        tip, left, right = polar(88, 88, 87, a), polar(88, 88, 50, a - 12), polar(88, 88, 50, a + 12)
        solid(d, rounded([tip, left, right], 2.5), "#fff0c4", "#d9702f", (4, 4, 172, 172), "#43261a", 5)


def spike_collar(d):
    """The collar around the bubble from which the thorns come."""
    for (outer, inner), colour in (
        ((62, 51), "#43261a"),
        ((59.5, 53.5), d.linear(14, 14, 114, 114, "#d2986a", "#7a4a2c")),
    ):
        d.path(circle_path(64, 64, outer) + circle_path(64, 64, inner), colour, **{"fill-rule": "evenodd"})
    for i in range(8):
        d.circle(*polar(64, 64, 56.5, i * 45 + 22.5), 4, "#f0c894", stroke="#43261a", width_=2.5)


def spike(d):
    for i in range(12):
        a = i * 30
        solid(
            d,
            rounded([polar(64, 64, 61, a), polar(64, 64, 38, a - 14), polar(64, 64, 38, a + 14)], 2.5),
            "#f0b070",
            "#a04a34",
            FULL,
            "#4a1f24",
        )
    solid(d, circle_path(64, 64, 40), "#b8604a", "#6d2a3a", (24, 24, 104, 104), "#4a1f24")
    for x, y in ((48, 50), (78, 48), (50, 80), (80, 78), (64, 64), (64, 36), (64, 92), (36, 65), (92, 63)):
        d.circle(x, y, 4.5, "#f0b070", stroke="#4a1f24", width_=2.5)
    glint(d, 44, 44, 0.7)


def cat_mat(d):
    solid(d, rounded([(10, 18), (118, 18), (118, 110), (10, 110)], 16), "#e3c07e", "#a97b42", FULL, "#5f3f22")
    with d.group(clip=d.clip(rounded([(10, 18), (118, 18), (118, 110), (10, 110)], 16))):
        for row in range(6):
            for column in range(7):
                if (row + column) % 2:
                    d.rect(8 + column * 16, 16 + row * 16, 16, 16, 4, "#8f6233", opacity=0.32)
    d.rect(20, 28, 88, 72, 12, stroke="#d0574c", width_=6)
    for x, y, rx, ry in ((64, 74, 17, 14), (42, 58, 7, 9), (56, 47, 7, 9), (73, 47, 7, 9), (87, 58, 7, 9)):
        d.ellipse(x, y, rx, ry, "#fff6e3", stroke="#5f3f22", width_=4)


HUSK, HUSK_DEEP = "#f0dcae", "#b48a52"


def cover(d):
    """Dry leaves folded over the rim of a bubble, whose colour and mark show between them."""
    for turn in range(30, 390, 60):
        with d.group(move=f"rotate({turn} 64 64)"):
            solid(
                d,
                "M30,26C36,10 56,5 74,8C86,10 95,17 100,26C84,34 50,36 30,26Z",
                HUSK,
                HUSK_DEEP,
                (30, 7, 100, 34),
                "#6b4526",
                width=4,
            )
            d.line("M38,24Q64,16 90,23M56,20L62,12M72,19L79,13", "#8f6638", 3, opacity=0.7)


def husk(d):
    """One of the leaves of a cover, on its way down."""
    leaf(d, 24, 42, 0, 0.94, HUSK, HUSK_DEEP)


def sludge(d):
    shape = (
        "M8,62C4,36 24,28 38,32C46,12 76,8 88,26C108,22 124,38 120,60C124,74 116,78 116,90C116,100 104,102 102,92C100,86 94,86 92,94"
        "C90,112 92,122 82,122C72,122 74,108 70,100C66,94 60,96 58,102C56,112 44,112 43,102C42,92 36,88 32,94C28,104 14,102 14,90C14,78 10,74 8,62Z"
    )
    solid(d, shape, "#7f9450", "#34402c", FULL, "#1f2a1e")
    d.path(
        "M20,58C20,42 34,38 46,42C52,26 74,22 84,36C74,32 62,36 56,48C44,46 36,50 34,60C30,66 20,66 20,58Z",
        "#d5e08a",
        opacity=0.55,
    )
    for x, y, r in ((62, 70, 12), (92, 56, 8), (36, 78, 6)):
        d.circle(
            x,
            y,
            r,
            d.radial(x - r * 0.3, y - r * 0.3, r * 1.3, "#c9d67c", "#66783c"),
            stroke="#1f2a1e",
            width_=3,
        )
        d.circle(x - r * 0.35, y - r * 0.35, r * 0.25, "#fffdf0")


def foam(d):
    bubbles = [
        (64, 30, 24),
        (32, 48, 22),
        (96, 50, 23),
        (26, 84, 18),
        (102, 86, 18),
        (52, 98, 22),
        (82, 102, 18),
        (64, 66, 26),
    ]
    for x, y, r in bubbles:
        d.circle(x, y, r + 2, "#7aa7c9")
    for x, y, r in bubbles:
        d.circle(
            x,
            y,
            r - 1.5,
            d.radial(x + r * 0.2, y + r * 0.3, r * 1.2, "#ffffff", (0.6, "#eef9ff"), (1, "#b9def2")),
        )
        d.ellipse(x - r * 0.4, y - r * 0.42, r * 0.26, r * 0.16, "#ffffff", turn=-40)
        d.line(
            f"M{points([polar(x, y, r * 0.68, -70)])}A{n(r * 0.68)},{n(r * 0.68)} 0 0 0 {points([polar(x, y, r * 0.68, -15)])}",
            "#f7c9e6",
            3,
            opacity=0.8,
        )


def soap_bubble(d):
    """One of those that foam bursts into."""
    d.circle(24, 24, 21, d.radial(27, 28, 22, (0, "#ffffff", 0.35), (0.6, "#e6f6ff", 0.6), (1, "#9fd0ee", 0.9)))
    d.circle(24, 24, 20.5, stroke="#6ba6cf", width_=3)
    d.ellipse(16, 15, 6, 3.6, "#ffffff", turn=-42)


def glass(d):
    shape = rounded([polar(64, 64, 61, 22.5 + i * 45) for i in range(8)], 6)
    d.path(shape, "#e9fbf4", opacity=0.55)
    d.path(shape, stroke="#3f8a84", width_=5, join="round")
    for i, opacity in enumerate((0.5, 0.85, 0.6, 0.9, 0.3, 0.2, 0.15, 0.25)):
        a, b = 22.5 + i * 45, 67.5 + i * 45
        d.path(
            f"M{points([polar(64, 64, 58, a), polar(64, 64, 58, b), polar(64, 64, 34, b), polar(64, 64, 34, a)])}Z",
            "#ffffff",
            opacity=opacity,
        )
    d.path(
        f"M{points([polar(64, 64, 34, 22.5 + i * 45) for i in range(8)])}Z",
        stroke="#6fb9b0",
        width_=3,
        join="round",
    )
    d.line("M48,70L70,48M58,80L80,58", "#ffffff", 6)


def rainbow_rock(d):
    shape = rounded([(40, 8), (92, 12), (122, 50), (110, 104), (62, 122), (16, 106), (6, 54)], 14)
    solid(d, shape, "#8a8299", "#453f5c", FULL, "#2a2540")
    d.path(rounded([(40, 8), (92, 12), (80, 34), (44, 36)], 6), "#fffdf4", opacity=0.2)
    for (x, y, turn, size), colour in zip(
        (
            (42, 42, -24, 1),
            (74, 34, 14, 1.1),
            (98, 62, 36, 0.95),
            (82, 92, 8, 1),
            (46, 94, -12, 1.1),
            (24, 70, -40, 0.8),
        ),
        MARKED,
    ):
        with d.group(move=f"translate({x} {y}) rotate({turn}) scale({size})"):
            gem = "M0,-17L10,-6L7,14H-7L-10,-6Z"
            d.path(gem, "#2a2540", stroke="#2a2540", width_=7, join="round")
            d.path(gem, d.linear(-8, -14, 8, 14, light(COLOURS[colour], 0.5), COLOURS[colour], DEEP[colour]))
            d.path("M0,-17L-10,-6L-2,-4Z", "#fffdf8", opacity=0.75)


# Seven colours in one ---------------------------------------------------------------------------------------------


def rainbow(d):
    edge = blob(64, 64, 62, 12, 7)
    d.path(edge, "#5a3d78")
    shape = blob(64, 64, 58, 12, 7)
    with d.group(clip=d.clip(shape)):
        d.rect(0, 0, 128, 128, 0, COLOURS["Red"])
        for i, colour in enumerate(("Red", "Yellow", "Teal", "Green", "Blue", "Purple")):
            a = 90 - i * 60
            at = lambda radius, angle: polar(64, 64, radius, a + angle)
            d.path(
                f"M64,64C{points([at(26, 40), at(48, 34), at(72, 10)])}L{points([at(90, -30), at(72, -52)])}C{points([at(48, -26), at(26, -20)])} 64,64Z",
                COLOURS[colour],
            )
        d.circle(
            64,
            64,
            66,
            d.radial(
                50,
                44,
                80,
                (0, "#fffaf0", 0.45),
                (0.5, "#fffaf0", 0),
                (0.8, "#3a1a5a", 0),
                (1, "#3a1a5a", 0.4),
            ),
        )
    arch = "M40,78A24,26 0 0 1 88,78"
    d.line(arch, "#5a3d78", 22)
    d.line(arch, "#fffdf4", 14)
    glint(d, 36, 32)


def color_clear(d):
    for i, colour in enumerate(("Red", "Yellow", "Teal", "Green", "Blue", "Purple")):
        x, y = polar(64, 64, 36, 90 - i * 60)
        solid(
            d,
            circle_path(x, y, 23),
            COLOURS[colour],
            DEEP[colour],
            (x - 23, y - 23, x + 23, y + 23),
            "#4a2f5c",
        )
    for i, colour in enumerate(("Red", "Yellow", "Teal", "Green", "Blue", "Purple")):
        x, y = polar(64, 64, 37, 90 - i * 60)
        d.ellipse(x - 7, y - 9, 6, 3.5, "#fffdf8", turn=-42, opacity=0.85)
    solid(d, circle_path(64, 64, 25), "#fffef8", "#f3d9a8", (39, 39, 89, 89), "#4a2f5c")
    d.path("M64,42C65,58 70,63 86,64C70,65 65,70 64,86C63,70 58,65 42,64C58,63 63,58 64,42Z", "#f0a32e")


def wildcard(d):
    shape = rounded([polar(64, 64, 61, 90 + i * 60) for i in range(6)], 12)
    solid(d, shape, "#fdfbff", "#a9b4d6", FULL, "#5b6590")
    corners = [polar(64, 64, 50, 90 + i * 60) for i in range(6)]
    for i, colour in enumerate(("Red", "Purple", "Blue", "Green", "Teal", "Yellow")):
        d.path(rounded([(64, 64), corners[i], corners[(i + 1) % 6]], 5), COLOURS[colour], opacity=0.8)
    d.circle(64, 64, 27, "#5b6590")
    d.circle(64, 64, 23, "#fffdf8")
    d.line("M55,57C55,44 75,45 74,57C73,65 64,64 64,72", "#5b6590", 6)
    d.circle(64, 80, 3.6, "#5b6590")
    glint(d, 38, 28, 0.8, -30)


# Creatures --------------------------------------------------------------------------------------------------------


def eyes(d, y, gap, size=1.0, cx=64, ink="#2b1b26"):
    for x in (cx - gap, cx + gap):
        d.ellipse(x, y, 8 * size, 10 * size, ink)
        d.circle(x - 2.5 * size, y - 4 * size, 3 * size, "#fffdf8")


WINGS = {
    # Its outline, its box and its feathers.
    "Folded": (
        "M62,64C86,60 102,74 100,92C84,100 62,92 56,76Z",
        (56, 60, 102, 98),
        "M70,76Q82,76 92,84",
    ),
    "Up": (
        "M56,76C50,44 66,4 102,-26C116,0 120,46 102,82C88,94 64,92 56,76Z",
        (50, -26, 120, 92),
        "M68,66Q72,30 98,0M84,70Q90,44 106,24",
    ),
    "Down": (
        "M56,72C70,58 96,62 108,80C118,96 116,112 106,124C84,120 60,100 56,72Z",
        (56, 60, 118, 124),
        "M72,78Q90,92 102,112M88,74Q100,84 108,98",
    ),
}


def bird(d, wing="Folded"):
    """A wren with its tail up."""
    solid(
        d,
        "M88,64C96,46 98,26 112,8C122,12 124,24 122,32C126,48 116,72 100,84Z",
        "#b98352",
        "#6d432e",
        (88, 8, 124, 84),
    )
    d.line("M104,62Q112,44 113,24", "#6d432e", 4, opacity=0.6)
    solid(
        d,
        "M48,22C72,18 84,34 90,50C108,62 112,84 100,102C88,120 54,124 36,112C16,98 18,78 20,62C14,42 26,24 48,22Z",
        "#dca872",
        "#8a5638",
        (14, 20, 110, 120),
    )
    d.path("M24,64C34,76 52,78 58,96C60,106 56,114 48,112C30,106 22,88 24,64Z", "#fff1d6")
    shape, box, feathers = WINGS[wing]
    solid(d, shape, "#a5714a", "#613b2a", box)
    d.line(feathers, "#dca872", 4, opacity=0.7)
    solid(d, "M24,43L9,50L24,58Z", "#ffcf6a", "#d9822c", (9, 43, 24, 58), width=3)
    d.line("M28,34Q42,26 56,34", "#fff1d6", 5)
    d.ellipse(40, 46, 7, 8.5, "#2b1b26")
    d.circle(37.5, 42.5, 2.8, "#fffdf8")


def flying_bird(d, wing):
    with d.group(move="translate(4 40)"):
        bird(d, wing)


def straw(d):
    """What flies about when a mat comes apart."""
    for data, colour in (
        ("M6,34Q22,22 42,14", "#e9c987"),
        ("M10,12Q24,24 40,38", "#c99a58"),
        ("M8,24Q26,26 42,27", "#f6dfa8"),
    ):
        d.line(data, "#5f3f22", 8)
        d.line(data, colour, 4.5)


def ghost(d, colour):
    """A wisp of mist in the colour that it haunts."""
    base, deep = COLOURS[colour], DEEP[colour]
    shape = "M92,4C82,14 92,24 102,34C118,48 124,62 120,80C116,106 94,122 64,122C32,122 8,104 8,74C8,44 34,34 50,26C64,20 72,8 92,4Z"
    d.path(shape, dark(deep, 0.2), stroke=dark(deep, 0.2), width_=6, join="round", opacity=0.9)
    d.path(
        shape, d.linear(30, 6, 90, 122, light(base, 0.75), (0.5, light(base, 0.3)), (1, base)), opacity=0.94
    )
    d.line("M26,108C12,100 16,84 28,88M104,104C118,96 112,82 102,86", light(base, 0.7), 5, opacity=0.8)
    d.path("M20,72C20,54 36,44 52,38C40,50 34,60 32,76C26,82 20,80 20,72Z", "#fffdf8", opacity=0.6)
    mark(d, colour, 64, 91, 0.72)


def ghost_face(d, open_):
    if open_:
        eyes(d, 53, 19, 1.1)
    else:
        d.line("M37,54Q45,61 53,54M75,54Q83,61 91,54", "#2b1b26", 5)


def butterfly(d, colour):
    base, deep = COLOURS[colour], DEEP[colour]
    for side in ("", "translate(128 0) scale(-1 1)"):
        with d.group(move=side or None):
            solid(
                d,
                "M62,66C52,84 40,112 22,112C8,110 10,88 20,76C30,66 48,62 62,66Z",
                light(base, 0.12),
                deep,
                (8, 62, 62, 112),
                dark(deep, 0.3),
            )
            solid(
                d,
                "M62,66C56,36 36,12 16,14C2,18 2,48 12,62C22,74 46,72 62,66Z",
                light(base, 0.2),
                mix(base, deep, 0.5),
                (4, 14, 62, 72),
                dark(deep, 0.3),
            )
            d.path(
                "M54,58C46,38 34,24 20,24C14,34 16,50 22,58C32,64 44,62 54,58Z",
                light(base, 0.7),
                opacity=0.45,
            )
            d.circle(24, 96, 5, light(base, 0.8), opacity=0.8)
            d.line("M62,36C58,22 50,14 42,10", "#3a2430", 4)
    solid(
        d,
        "M64,28C74,28 76,50 74,72C72,96 68,108 64,110C60,108 56,96 54,72C52,50 54,28 64,28Z",
        "#8d5f48",
        "#4a2c2c",
        (54, 28, 74, 110),
    )
    if colour != "Colorless":
        mark(d, colour, 64, 66, 0.82)


def dragonfly_wings(d):
    for side in ("", "translate(128 0) scale(-1 1)"):
        with d.group(move=side or None):
            for wing in (
                "M60,48C44,28 16,22 6,34C2,46 30,60 60,54Z",
                "M60,58C40,58 12,66 10,80C14,92 44,82 62,64Z",
            ):
                d.path(wing, "#fbffff", opacity=0.82)
                d.path(wing, stroke="#5f8fa8", width_=4, join="round")
            d.line("M56,49C40,38 24,34 14,36M56,60C40,64 26,72 18,80", "#8fbccc", 2.5)


def dragonfly_body(d, colour):
    base, deep = COLOURS[colour], DEEP[colour]
    solid(
        d,
        "M64,52C74,52 74,70 71,90C69,108 67,120 64,124C61,120 59,108 57,90C54,70 54,52 64,52Z",
        base,
        deep,
        (54, 52, 74, 124),
    )
    d.line("M57,78H71M58,90H70M59,102H69", dark(deep, 0.3), 3, opacity=0.6)
    solid(d, circle_path(64, 54, 25), light(base, 0.1), deep, (39, 29, 89, 79), dark(deep, 0.3))
    solid(
        d,
        circle_path(51, 24, 11) + circle_path(77, 24, 11),
        "#fffdf8",
        "#c9d6dc",
        (40, 13, 88, 35),
        dark(deep, 0.3),
    )
    d.circle(53, 24, 5.5, "#2b1b26")
    d.circle(75, 24, 5.5, "#2b1b26")
    if colour != "Colorless":
        mark(d, colour, 64, 55, 0.6)


def horn(d):
    """Blows a bubble to the left."""
    solid(
        d,
        "M52,70C40,66 30,60 20,46C10,54 10,92 20,100C30,88 40,84 52,84Z",
        "#ffd36a",
        "#cf7a24",
        (14, 46, 52, 100),
        "#6b3a14",
    )
    d.ellipse(19, 73, 8, 26, "#7a3f14", stroke="#6b3a14", width_=4)
    d.circle(15, 73, 11, "#d5f1fb", opacity=0.95, stroke="#4a87a8", width_=3)
    d.circle(11.5, 69, 3, "#ffffff")


def spawner(d, left, right):
    for present, side in ((left, None), (right, "translate(128 0) scale(-1 1)")):
        if present:
            with d.group(move=side):
                horn(d)
    for turn in (-34, 0, 34):
        leaf(d, 64, 38, turn, 0.75)
    solid(d, circle_path(64, 66, 30), "#a6d977", "#4e9150", (34, 36, 94, 96))
    eyes(d, 62, 11, 0.9)
    for x in (44, 84):
        d.ellipse(x, 74, 5, 3.5, "#ff7a6b", opacity=0.5)
    d.ellipse(64 + 11 * (right - left), 78, 5, 5, "#3a2430")


def gnashet(d):
    """A plant that snaps."""
    d.circle(64, 66, 44, "#6d1f3c")
    d.ellipse(64, 82, 26, 14, "#e0637a")
    for flip in (False, True):
        with d.group(move="translate(0 128) scale(1 -1)" if flip else "translate(0 0)"):
            for x in (24, 44, 64, 84, 104):
                drop = 66 - abs(x - 64) * 0.22
                solid(
                    d,
                    rounded([(x - 10, 40), (x + 10, 40), (x, drop)], 2),
                    "#fffdf2",
                    "#e6cf9c",
                    (x - 10, 40, x + 10, drop),
                    "#3b4a1f",
                    3,
                )
            solid(
                d,
                "M6,48C8,18 34,4 64,4C94,4 120,18 122,48C104,38 84,36 64,36C44,36 24,38 6,48Z",
                "#a4cf4c" if not flip else "#7fae40",
                "#4f8a3c",
                (6, 4, 122, 48),
                "#2b4a22",
            )
            if not flip:
                for x, y, r in ((40, 20, 5), (58, 14, 4), (92, 22, 6)):
                    d.circle(x, y, r, "#e0637a")


def item_glow(d):
    """Behind the pomble, so that it stands out from the bubbles around it."""
    d.circle(64, 64, 58, d.radial(64, 64, 58, (0, "#fffbe0"), (0.6, "#ffeda6"), (1, "#f3b94a")))


def item(d, filled):
    """A pomble's glass cradle; empty, it lies over a pomble that moves."""
    if filled:
        item_glow(d)
        pose_pomble(d, (22, 26), 0.66, shadow_=False)
    d.circle(64, 64, 58, stroke="#8a5a14", width_=10)
    d.circle(64, 64, 58, stroke=GOLD, width_=6)
    arc = [polar(64, 64, 50, a) for a in (-85, -5)]
    d.line(f"M{points(arc[:1])}A50,50 0 0 0 {points(arc[1:])}", "#ffffff", 5, opacity=0.8)
    d.ellipse(34, 30, 14, 7.5, "#ffffff", turn=-42, opacity=0.95)
    for turn in (-58, 58, 0):
        leaf(d, 64, 15, turn + 180 if turn == 0 else turn, 0.42 if turn else 0.3)


def trapped(d):
    """Seven cells wide glass, held by vines; the character moves inside, between back and front."""
    d.circle(
        192,
        192,
        178,
        d.radial(192, 192, 168, (0, "#eafaff", 0.04), (0.75, "#d5f1fb", 0.25), (1, "#8fcbe6", 0.75)),
    )
    d.circle(192, 192, 167, stroke="#3d7a4a", width_=15)
    d.circle(192, 192, 167, stroke="#7fbf5a", width_=7)
    for i in range(14):
        a = i * 360 / 14
        x, y = polar(192, 192, 167, a)
        leaf(d, x, y, (62 if i % 2 else 118) - a, 0.56)
    arc = [polar(192, 192, 142, a) for a in (-80, -10)]
    d.line(f"M{points(arc[:1])}A142,142 0 0 0 {points(arc[1:])}", "#ffffff", 12, opacity=0.7)
    d.ellipse(102, 92, 40, 20, "#ffffff", turn=-42, opacity=0.9)


# Blasts and boosters ----------------------------------------------------------------------------------------------


def bomb(d):
    d.line("M82,30C88,14 100,12 108,20", "#5a3a22", 12)
    d.line("M82,30C88,14 100,12 108,20", "#e2b77a", 5)
    d.path(rounded(star(110, 20, 17, 8, 8), 1), "#ff8a2a")
    d.circle(110, 20, 7, "#fff2a8")
    solid(d, circle_path(60, 72, 48), "#7b5c9a", "#33204f", (12, 24, 108, 120), "#1f1233")
    solid(
        d,
        rounded([(66, 22), (94, 36), (88, 50), (58, 36)], 4),
        "#c8a070",
        "#7a5030",
        (58, 22, 94, 50),
        "#1f1233",
    )
    d.line(circle_path(58, 78, 21), "#f7a52e", 6)
    d.circle(58, 78, 10, "#fff3b0")
    glint(d, 32, 50, 0.95)


def fireball(d):
    flame = (
        "M66,121C32,121 10,104 10,74C10,54 24,44 28,24C38,30 42,38 42,46C48,30 56,16 74,7C74,20 84,26 92,38C96,32 98,26 98,18"
        "C112,34 120,54 118,76C116,106 96,121 66,121Z"
    )
    solid(d, flame, "#ff9a3a", "#dc3a2a", (10, 2, 118, 124), "#8a1c2a")
    d.path(
        "M66,116C42,116 26,100 28,80C30,66 40,60 44,50C52,54 54,60 54,66C60,54 66,46 74,38C78,52 88,58 94,72C102,96 88,116 66,116Z",
        "#ffc93e",
    )
    d.path("M66,110C52,110 44,100 46,88C48,78 58,74 64,62C74,72 86,80 84,94C82,104 76,110 66,110Z", "#fff6c4")


def prime(d, primed):
    base, deep = ("#ff7a3c", "#b3262f") if primed else ("#a8b86a", "#57703c")
    for i in range(6):
        solid(
            d,
            rounded(
                [
                    polar(64, 64, 61, i * 60 + 30),
                    polar(64, 64, 42, i * 60 + 6),
                    polar(64, 64, 42, i * 60 + 54),
                ],
                6,
            ),
            light(base, 0.1),
            deep,
            FULL,
            dark(deep, 0.4),
        )
    solid(d, circle_path(64, 64, 45), base, deep, (19, 19, 109, 109), dark(deep, 0.4))
    d.line("M64,22V106M28,43L100,85M100,43L28,85", dark(deep, 0.2), 5, opacity=0.55)
    solid(
        d,
        circle_path(64, 64, 22),
        "#fff6b0" if primed else "#dfe6b8",
        "#ffae2e" if primed else "#93a860",
        (42, 42, 86, 86),
        dark(deep, 0.4),
    )
    if primed:
        d.path(rounded([(68, 46), (52, 68), (63, 68), (59, 84), (77, 60), (66, 60)], 2), "#b3262f")
    else:
        d.line("M56,64H72", "#57703c", 6)
    glint(d, 40, 38, 0.7)


def zap(d, vertical):
    """Arrows that stick out where the blast will run."""
    with d.group(move="rotate(90 64 64)" if vertical else None):
        for side in ("", "translate(128 0) scale(-1 1)"):
            with d.group(move=side or None):
                solid(
                    d,
                    rounded([(3, 64), (38, 24), (38, 104)], 5),
                    "#ffe27a",
                    "#f09a2a",
                    (2, 28, 38, 100),
                    "#7a3f14",
                )
    solid(d, circle_path(64, 64, 37), "#56d0e6", "#1f6fb8", (27, 27, 101, 101), "#164a80")
    with d.group(move="rotate(90 64 64)" if vertical else None):
        d.line("M34,64L46,55L57,74L71,54L82,73L94,64", "#164a80", 14)
        d.line("M34,64L46,55L57,74L71,54L82,73L94,64", "#fff7b8", 7)
    glint(d, 46, 42, 0.7)


def three_way(d):
    """The pointer turns on the ball in code."""
    solid(d, circle_path(64, 64, 56), "#d59a5c", "#7d4c2c", FULL, "#43261a")
    d.circle(64, 64, 42, "#5a3520")
    d.circle(64, 66, 40, "#8a5a38")
    for a in (30, 90, 150, 210, 270, 330):
        d.circle(*polar(64, 64, 49, a), 4, "#ffe3a8")


def three_way_pointer(d):
    """One broad arrow, so that there is no doubt where the blast will go."""
    arms = "M64,84V46"
    heads = rounded([(64, 10), (40, 48), (88, 48)], 4)
    d.path(heads, "#6d1c2a", stroke="#6d1c2a", width_=8, join="round")
    d.line(arms, "#6d1c2a", 17)
    paint = d.linear(30, 24, 96, 100, "#ffc19a", "#f0654a", "#c93a3f")
    d.path(heads, paint)
    d.line(arms, paint, 9)
    solid(d, circle_path(64, 64, 11), "#ffe27a", "#f09a2a", (53, 53, 75, 75), "#6d1c2a", 3)


SUPER_SIGNS = {
    "Super": lambda d: bomb_sign(d),
    "SuperBounce": lambda d: arrow_sign(d, "M42,92L60,68L46,52L68,34", (72, 30), 50),
    "SuperNorth": lambda d: arrow_sign(d, "M64,92V48", (64, 34), 90),
    "SuperSplit": lambda d: (
        arrow_sign(d, "M64,92L46,52", (41, 41), 115),
        arrow_sign(d, "M64,92L82,52", (87, 41), 65),
    ),
}


def bomb_sign(d):
    for colour, extra in (("#7a2f10", 8), ("#fffdf0", 0)):
        d.line("M72,52C76,40 82,36 90,40", colour, 5 + extra)
        d.line("M66,62L73,50", colour, 14 + extra)
        d.circle(60, 71, 21 + extra / 2, colour)


def burst_sign(d):
    burst = rounded(star(64, 66, 34, 19, 8), 3)
    d.path(burst, "#7a2f10", stroke="#7a2f10", width_=8, join="round")
    d.path(burst, "#fffdf0")


def arrow_sign(d, line, tip, turn):
    head = rounded([polar(*tip, 13, turn), polar(*tip, 15, turn + 128), polar(*tip, 15, turn - 128)], 3)
    for colour, extra in (("#7a2f10", 8), ("#fffdf0", 0)):
        d.line(line, colour, 9 + extra)
        d.path(head, colour, stroke=colour, width_=max(extra, 1), join="round")


def super_bubble(d, sign_):
    """A golden ball in a wreath, with what it will do."""
    for i in range(10):
        x, y = polar(64, 64, 40, i * 36)
        leaf(d, x, y, 90 - i * 36 + 26, 0.54, "#ffd65a", "#d9821c", 3.5)
    ball(d, "#ffb52e", "#d4571c", r=47)
    sign_(d)
    shine(d, "#b34a18", r=47)


def super_amount(d, fill):
    """A wreath and a drop around a coloured bubble, whose mark stays free."""
    base, deep, rim = ("#ffd65a", "#dc851c", "#7a3f10") if fill else ("#9a86c9", "#49357d", "#2a1b4f")
    ring = circle_path(64, 64, 62) + circle_path(64, 64, 50)
    d.path(ring, rim, **{"fill-rule": "evenodd"})
    ring = circle_path(64, 64, 59.5) + circle_path(64, 64, 52.5)
    d.path(ring, d.linear(20, 20, 108, 108, light(base, 0.5), base, deep), **{"fill-rule": "evenodd"})
    solid(d, circle_path(98, 98, 23), base, deep, (75, 75, 121, 121), rim)
    d.line("M98,87V109M87,98H109" if fill else "M87,98H109", "#fffdf0", 8)


def plus(d):
    """Three more bubbles for the queue."""
    for x, y in ((64, 34), (35, 86), (93, 86)):
        ball(d, "#a9e0ea", "#3f8fb0", x, y, 30)
        shine(d, "#2f6f92", x, y, 30)
    solid(d, circle_path(64, 68, 25), "#8ad65a", "#3a8f3c", (39, 43, 89, 93), "#1f5a2a")
    d.line("M64,56V80M52,68H76", "#fffef4", 9)


# Plants, pads and vessels -----------------------------------------------------------------------------------------


def floating_flower(d):
    for i in range(8):
        leaf(d, *polar(64, 66, 16, 90 - i * 45), i * 45, 1.08, "#ffd0dc", "#ee7d9e")
    for i in range(6):
        leaf(d, *polar(64, 66, 6, 60 - i * 60), i * 60 + 30, 0.86, "#fff2f2", "#f7a8b8")
    solid(d, circle_path(64, 66, 13), "#ffe27a", "#ee9a2a", (51, 53, 77, 79), "#8f4d14")


def lily_pad(d):
    """Carries the bubbles of two cells; its pivot is the middle of the first."""
    shape = (
        "M64,4C92,4 104,14 124,14C144,14 156,4 184,4C220,4 244,30 244,64C244,98 220,124 184,124C156,124 144,114 124,114"
        "C104,114 92,124 64,124C28,124 4,98 4,64C4,30 28,4 64,4Z"
    )
    solid(d, shape, "#7fc46a", "#2f7f5a", (4, 4, 244, 124), "#1c5440")
    for cx in (64, 184):
        for a in range(0, 360, 45):
            (x1, y1), (x2, y2) = polar(cx, 64, 48, a), polar(cx, 64, 57, a)
            d.line(f"M{points([(x1, y1), (x2, y2)])}", "#bfe8a0", 4, opacity=0.6)
        d.circle(cx, 64, 48, "#2b7453", opacity=0.55)
        d.circle(cx, 66, 46, "#3d8a60")
    d.line("M112,42A26,26 0 0 1 136,42M136,86A26,26 0 0 1 112,86", "#eafbd0", 6)
    for tip, turn in (((140, 46), -35), ((108, 82), 145)):
        d.path(
            rounded([polar(*tip, 10, turn), polar(*tip, 10, turn + 125), polar(*tip, 10, turn - 125)], 2),
            "#eafbd0",
        )


def morph(d):
    """The frame of a bubble that changes: its colour shows in the middle."""
    ring = circle_path(64, 64, 61) + circle_path(64, 64, 45)
    d.path(ring, "#3b4a7a", **{"fill-rule": "evenodd"})
    ring = circle_path(64, 64, 58) + circle_path(64, 64, 48)
    d.path(ring, d.linear(20, 20, 108, 108, "#ffffff", "#c3cdf0", "#8593cf"), **{"fill-rule": "evenodd"})
    for a in (60, 180, 300):
        tip = polar(64, 64, 53, a)
        d.path(
            rounded([polar(*tip, 13, a - 90), polar(*tip, 13, a + 30), polar(*tip, 13, a + 150)], 2),
            "#ff8f5a",
            stroke="#3b4a7a",
            width_=4,
            join="round",
        )


def core(d, colour):
    """The colour inside a morph, a duplicator or a mirror."""
    ball(d, COLOURS[colour], DEEP[colour], r=47)
    mark(d, colour, 64, 65, 0.8)
    shine(d, DEEP[colour], r=47)


def core_rainbow(d):
    with d.group(move="translate(64 64) scale(.77) translate(-64 -64)"):
        rainbow(d)


def duplicator(d):
    """An open seed pod with two halves: what lands in it colours it."""
    for side in ("", "translate(128 0) scale(-1 1)"):
        with d.group(move=side or None):
            solid(
                d,
                "M60,6C24,8 4,34 4,64C4,94 24,120 60,122C36,108 26,88 26,64C26,40 36,20 60,6Z",
                "#f0a860",
                "#a8522c",
                (4, 6, 60, 122),
                "#5c2a1a",
            )
            d.line("M38,20C20,38 16,50 16,64", "#ffe3b8", 5, opacity=0.8)
            d.line("M14,78C18,92 24,102 34,110", "#7a3a20", 4, opacity=0.5)


def cauldron(d, active):
    if active:
        for x, y, r in ((44, 26, 18), (70, 18, 17), (88, 30, 15)):
            d.circle(x, y, r, d.radial(x - 4, y - 5, r, (0, "#f3e0ff", 0.95), (1, "#b58be0", 0.5)))
    solid(
        d,
        "M14,58H114C122,92 104,122 64,122C24,122 6,92 14,58Z",
        "#7d7f96",
        "#35324f",
        (10, 58, 118, 122),
        "#1f1c33",
    )
    d.ellipse(64, 56, 54, 17, "#1f1c33")
    d.ellipse(64, 54, 50, 14, d.linear(20, 40, 108, 68, "#c9cbdc", "#6b6a86"))
    d.ellipse(64, 55, 41, 10, "#b45ce0" if active else "#4a465f")
    if active:
        for x, y, r in ((48, 53, 6), (72, 56, 7), (62, 50, 4)):
            d.circle(x, y, r, "#e9b8ff")
    d.path("M68,77A16,16 0 1 0 79,99A13,13 0 0 1 68,77Z", "#e9b8ff" if active else "#8c8aa3")
    d.line("M26,72Q24,88 34,102", "#fffdf8", 6, opacity=0.45)


def cauldron_cloud(d):
    steam = d.radial(128, 128, 124, (0, "#f6e9ff", 0.95), (0.75, "#d9bdf5", 0.9), (1, "#b58be0", 0.75))
    d.path(blob(128, 128, 122, 12, 10), steam)
    for angle in range(15, 360, 60):
        d.circle(*polar(128, 128, 88, angle), 22, "#ffffff", opacity=0.22)


def cauldron_marker(d):
    """Some plain bubble, behind the steam."""
    solid(d, circle_path(64, 64, 61), "#eadcf8", "#b79ad8", FULL, "#8565ad")
    d.line("M48,50C48,30 82,30 82,50C82,62 64,62 64,76", "#fffdf8", 10)
    d.circle(64, 94, 6.5, "#fffdf8")


def cauldron_obstacle_marker(d):
    solid(d, rounded([polar(64, 64, 66, 22.5 + i * 45) for i in range(8)], 8), "#8f79b3", "#54427c", FULL, "#382a58")
    d.line("M64,36V72", "#eadcf8", 12)
    d.circle(64, 93, 7.5, "#eadcf8")


def mirror(d):
    """Stands over a bubble, whose colour shows in it."""
    solid(
        d,
        rounded([(48, 112), (80, 112), (86, 126), (42, 126)], 4),
        "#c98f56",
        "#7a4a2c",
        (42, 112, 86, 126),
        "#43261a",
        2,
    )
    ring = f"M64,2C100,2 122,30 122,62C122,94 98,118 64,118C30,118 6,94 6,62C6,30 28,2 64,2Z{circle_path(64, 62, 47)}"
    d.path(
        ring,
        d.linear(20, 10, 108, 116, "#ffe9a8", "#e5a83e", "#a8661c"),
        stroke="#5c3210",
        width_=4,
        **{"fill-rule": "evenodd"},
    )
    d.line("M30,76L76,26M44,88L92,38", "#ffffff", 8, opacity=0.35)
    for a in (0, 60, 120, 180, 240, 300):
        d.circle(*polar(64, 61, 53, a + 30), 3.5, "#fffbe0")


def ingredient(d, colour):
    """A coloured bubble with a plate on which a find lies; its mark has moved aside."""
    ball(d, COLOURS[colour], DEEP[colour])
    mark(d, colour, 90, 91, 0.62)
    shine(d, DEEP[colour])
    d.circle(50, 51, 36, dark(DEEP[colour], 0.3))
    d.circle(50, 50, 32.5, d.radial(40, 38, 54, "#fffefa", "#f6dfb6"))


# What can lie on the plate, 72 units wide: filled shapes (path, light, shade) and lines (path, colour, width).
FINDS = {
    "Carrot": [
        ("L", "M36,20Q30,8 22,8M37,20V5M38,20Q46,8 52,10", "#5d9a45", 6),
        ("S", "M22,22Q36,14 50,22Q52,46 37,66Q34,68 32,64Q20,44 22,22Z", "#ff9d45", "#d9602a"),
        ("L", "M28,32H38M44,42H36M32,50H38", "#b84a1f", 3),
    ],
    "Apple": [
        ("L", "M36,20Q36,10 42,6", "#7a4a2c", 5),
        (
            "S",
            "M36,20C50,10 66,20 64,38C62,56 50,66 36,62C22,66 10,56 8,38C6,20 22,10 36,20Z",
            "#f2606a",
            "#b3243f",
        ),
        ("S", "M40,14Q48,2 60,8Q54,20 40,14Z", "#8ccb56", "#42893f"),
    ],
    "Pear": [
        ("L", "M38,12Q38,6 44,4", "#7a4a2c", 5),
        (
            "S",
            "M37,10C48,10 48,24 52,34C60,50 54,66 36,66C18,66 12,50 20,34C24,24 26,10 37,10Z",
            "#dbe05a",
            "#8fa032",
        ),
    ],
    "Mushroom": [
        ("S", "M26,38H46L50,60Q36,70 22,60Z", "#fff3d8", "#d9b384"),
        ("S", "M6,40C6,18 22,6 36,6C50,6 66,18 66,40Q36,50 6,40Z", "#d69a5e", "#7d4a2c"),
        ("L", "M16,32Q20,18 32,14", "#f6d6a6", 5),
    ],
    "Turnip": [
        ("L", "M36,22Q26,10 18,12M36,22V6M36,22Q46,10 54,12", "#5d9a45", 6),
        (
            "S",
            "M36,20C54,18 64,28 60,42C56,54 42,56 37,68Q36,70 35,68C30,56 16,54 12,42C8,28 18,18 36,20Z",
            "#fbe9f2",
            "#b8639c",
        ),
    ],
    "Pumpkin": [
        ("L", "M36,18Q34,8 42,6", "#5d7a3a", 7),
        (
            "S",
            "M36,18C58,10 70,26 68,42C66,60 52,66 36,62C20,66 6,60 4,42C2,26 14,10 36,18Z",
            "#ffac48",
            "#d4652a",
        ),
        ("L", "M26,20Q18,40 26,60M46,20Q54,40 46,60M36,20V60", "#b84f20", 3),
    ],
    "Lemon": [
        (
            "S",
            "M8,46C4,40 10,34 14,30C22,14 46,8 58,20C64,20 68,26 64,32C66,48 46,66 26,60C18,58 12,54 8,46Z",
            "#ffe85a",
            "#d9a520",
        )
    ],
    "Cherries": [
        ("L", "M22,46Q28,20 46,8M50,50Q50,26 46,8", "#5d7a3a", 5),
        ("S", circle_path(20, 50, 14), "#f2606a", "#a31c3c"),
        ("S", circle_path(50, 53, 14), "#f2606a", "#a31c3c"),
    ],
    "Acorn": [
        ("L", "M36,14V5", "#7a4a2c", 6),
        ("S", "M18,30H54Q58,56 36,68Q14,56 18,30Z", "#e3a052", "#a9602a"),
        ("S", "M12,32Q10,12 36,12Q62,12 60,32Q36,40 12,32Z", "#9a7145", "#5d3f24"),
    ],
    "Honey": [
        ("S", "M14,24H58Q66,44 56,62Q36,70 16,62Q6,44 14,24Z", "#ffc247", "#cf7a1e"),
        ("S", rect_path(16, 10, 40, 14, 5), "#fff3d8", "#d9b384"),
        ("L", "M24,44H48", "#fff6e3", 10),
    ],
    "Milk": [
        ("S", "M28,8H44V22Q56,30 56,42V58Q56,66 48,66H24Q16,66 16,58V42Q16,30 28,22Z", "#ffffff", "#b9d3e6"),
        ("S", rect_path(25, 4, 22, 9, 4), "#6fa9e0", "#3a6aa8"),
        ("L", "M28,46H44", "#6fa9e0", 9),
    ],
    "Cheese": [
        ("S", "M6,40L44,12Q66,18 66,40V60H6Z", "#ffdf6b", "#e0a02e"),
        ("L", "M8,41H64", "#c9821f", 3),
        ("L", "M22,52V52.100M44,50V50.100M54,30V30.100", "#c9821f", 9),
    ],
    "Egg": [
        (
            "S",
            "M36,6C52,6 62,30 60,44C58,60 48,66 36,66C24,66 14,60 12,44C10,30 20,6 36,6Z",
            "#fffaf0",
            "#dcbf98",
        ),
        ("L", "M28,40V40.100M44,30V30.100M42,52V52.100", "#c99a6b", 6),
    ],
    "Bread": [
        (
            "S",
            "M10,26C6,12 22,8 36,10C50,8 66,12 62,26Q60,30 60,34V58Q60,62 56,62H16Q12,62 12,58V34Q12,30 10,26Z",
            "#f0bb72",
            "#b3703a",
        ),
        ("L", "M26,24L32,34M38,22L44,32", "#fff0cf", 5),
    ],
    "Peas": [
        ("S", "M6,52C8,24 36,6 66,12C66,40 40,66 6,52Z", "#8fce5a", "#3f8a40"),
        ("L", "M22,46V46.100M34,38V38.100M46,28V28.100", "#dcf5a0", 14),
    ],
    "Corn": [
        ("S", "M36,6C50,12 52,40 44,60H28C20,40 22,12 36,6Z", "#ffe066", "#e0992a"),
        ("L", "M32,18V50M40,18V50M26,30H46M26,40H46", "#d98a20", 2.5),
        (
            "S",
            "M36,68C16,64 10,46 14,28C28,34 36,50 36,68C36,50 44,34 58,28C62,46 56,64 36,68Z",
            "#a5d862",
            "#4f9444",
        ),
    ],
    "Onion": [
        ("L", "M36,20V6", "#8aa34a", 7),
        (
            "S",
            "M36,14C40,24 62,28 62,46C62,60 48,66 36,66C24,66 10,60 10,46C10,28 32,24 36,14Z",
            "#f3c489",
            "#b3713c",
        ),
        ("L", "M36,24Q24,42 32,62M36,24Q48,42 40,62", "#9a5a2c", 3),
    ],
    "Beet": [
        ("L", "M36,22Q26,12 22,6M36,22V4M36,22Q46,12 52,8", "#7fb04e", 6),
        (
            "S",
            "M36,20C56,20 62,32 58,44C54,56 40,56 36,68C32,56 18,56 14,44C10,32 16,20 36,20Z",
            "#c94f84",
            "#7a1f4f",
        ),
    ],
    "Plum": [
        ("L", "M36,16Q38,8 46,6", "#7a4a2c", 5),
        (
            "S",
            "M36,14C54,12 64,26 62,42C60,58 48,66 36,66C24,66 12,58 10,42C8,26 18,12 36,14Z",
            "#9a74d6",
            "#4f2f8f",
        ),
        ("L", "M38,20Q30,40 38,60", "#4f2f8f", 3),
    ],
    "Chestnut": [
        (
            "S",
            "M36,8C44,18 64,24 62,44C60,60 48,62 36,62C24,62 12,60 10,44C8,24 28,18 36,8Z",
            "#b56a3c",
            "#6b3320",
        ),
        ("L", "M20,54Q36,60 52,54", "#f0cfa0", 7),
    ],
    "Wheat": [
        ("L", "M36,68V20", "#c99a3c", 5),
        (
            "S",
            "M36,4Q44,12 36,22Q28,12 36,4ZM34,30Q22,30 20,16Q34,18 34,30ZM38,30Q50,30 52,16Q38,18 38,30ZM34,46Q22,46 20,32Q34,34 34,46ZM38,46Q50,46 52,32Q38,34 38,46Z",
            "#ffe08a",
            "#d9982e",
        ),
    ],
    "Mint": [
        (
            "S",
            "M36,36Q16,36 8,14Q32,10 36,36ZM36,36Q56,36 64,14Q40,10 36,36ZM36,64Q18,62 14,44Q34,42 36,64ZM36,64Q54,62 58,44Q38,42 36,64Z",
            "#8fdc9a",
            "#37946a",
        )
    ],
    "Radish": [
        ("L", "M36,22Q28,10 20,10M36,22Q44,10 52,10", "#5d9a45", 7),
        (
            "S",
            "M36,20C52,20 58,32 54,42C50,52 40,56 36,68C32,56 22,52 18,42C14,32 20,20 36,20Z",
            "#ff7d94",
            "#c42f58",
        ),
    ],
    "Butter": [
        ("S", rounded([(8, 32), (24, 18), (66, 18), (66, 44), (52, 58), (8, 58)], 5), "#fff0a0", "#e8b844"),
        ("L", "M10,33H51L65,20M52,34V56", "#cf982e", 3),
    ],
    "Jam": [
        ("S", rounded([(14, 22), (58, 22), (58, 66), (14, 66)], 9), "#e8506a", "#9a1f42"),
        ("S", rect_path(11, 8, 50, 16, 5), "#fff3d8", "#d9b384"),
        ("L", "M26,46H46", "#fff6e3", 12),
    ],
    "Walnut": [
        (
            "S",
            "M36,8C56,8 64,24 62,40C60,58 48,66 36,66C24,66 12,58 10,40C8,24 16,8 36,8Z",
            "#d6a56b",
            "#8a5a34",
        ),
        ("L", "M36,10V64M26,20Q18,28 24,36Q16,44 24,52M46,20Q54,28 48,36Q56,44 48,52", "#6b4226", 3.5),
    ],
}


def find(d, parts):
    with d.group(move="translate(36 36) scale(.92) translate(-36 -37)"):
        for kind, data, *paint in parts:
            if kind == "S":
                solid(d, data, *paint, (8, 6, 64, 66), width=3)
            else:
                d.line(data, *paint)


def unsupported(d):
    shape = rounded([(12, 12), (116, 12), (116, 116), (12, 116)], 22)
    solid(d, shape, "#cfc4b4", "#8f8272", FULL, "#5a4f45")
    d.line("M30,30L98,98M98,30L30,98", "#fffaf0", 12, opacity=0.8)


def free_floating(d):
    """Wings behind a coloured bubble that rises."""
    for side in ("", "translate(200 0) scale(-1 1)"):
        with d.group(move=side or None):
            solid(
                d,
                "M62,76C40,70 12,52 6,22C34,20 62,34 74,52Z",
                "#ffffff",
                "#b9d6ee",
                (6, 20, 74, 76),
                "#6f93b8",
            )
            solid(
                d,
                "M62,84C44,90 24,86 14,70C30,62 48,62 62,70Z",
                "#ffffff",
                "#a9cbe8",
                (14, 62, 62, 90),
                "#6f93b8",
            )


# Halves, rings and shards -----------------------------------------------------------------------------------------


def half(d, colour, left):
    with d.group(clip=d.clip("M0,0H64V128H0Z" if left else "M64,0H128V128H64Z")):
        ball(d, COLOURS[colour], DEEP[colour])
        shine(d, DEEP[colour])
    mark(d, colour, 36 if left else 92, 66, 0.7)


def pop_ring(d, colour):
    base = COLOURS[colour]
    d.circle(80, 80, 66, stroke=light(base, 0.25), width_=12, opacity=0.45)
    d.circle(80, 80, 66, stroke=light(base, 0.65), width_=5)
    for i in range(8):
        d.circle(*polar(80, 80, 74 if i % 2 else 56, i * 45 + 10), 4 if i % 2 else 3, light(base, 0.5))


def shard(d, colour):
    base, deep = COLOURS[colour], DEEP[colour]
    d.path(
        "M10,6C26,4 40,14 43,30C32,28 24,32 16,42C6,34 4,18 10,6Z",
        d.linear(8, 6, 40, 40, light(base, 0.6), base, deep),
        stroke=dark(deep, 0.15),
        width_=2.5,
        join="round",
    )
    d.line("M13,13Q22,11 29,17", "#fffdf8", 3.5, opacity=0.9)


def draw():
    for name, paint in {
        "Stone": stone,
        "Wood": wood,
        "Cloud": cloud,
        "Ice": ice,
        "FreezeBall": freeze_ball,
        "Gum": gum,
        "Fog": fog,
        "Spike": spike,
        "SpikeCollar": spike_collar,
        "CatMat": cat_mat,
        "Cover": cover,
        "SwampSludge": sludge,
        "Foam": foam,
        "Glass": glass,
        "RainbowRock": rainbow_rock,
        "Rainbow": rainbow,
        "ColorClear": color_clear,
        "Wildcard": wildcard,
        "Bird": bird,
        "GhostEyesOpen": lambda d: ghost_face(d, True),
        "GhostEyesShut": lambda d: ghost_face(d, False),
        "SpawnerLeft": lambda d: spawner(d, True, False),
        "SpawnerRight": lambda d: spawner(d, False, True),
        "SpawnerBoth": lambda d: spawner(d, True, True),
        "Gnashet": gnashet,
        "Item": lambda d: item(d, True),
        "ItemGlass": lambda d: item(d, False),
        "ItemGlow": item_glow,
        "Bomb": bomb,
        "Fireball": fireball,
        "PrimeExplode": lambda d: prime(d, False),
        "PrimeExplodePrimed": lambda d: prime(d, True),
        "HorizontalZap": lambda d: zap(d, False),
        "VerticalZap": lambda d: zap(d, True),
        "ThreeWayBlast": three_way,
        "ThreeWayBlastPointer": three_way_pointer,
        "SuperFill": lambda d: super_amount(d, True),
        "SuperDrain": lambda d: super_amount(d, False),
        "Plus": plus,
        "FloatingFlower": floating_flower,
        "Morph": morph,
        "CoreRainbow": core_rainbow,
        "Duplicator": duplicator,
        "DragonflyWings": dragonfly_wings,
        "CauldronMarker": cauldron_marker,
        "CauldronObstacleMarker": cauldron_obstacle_marker,
        "MagicCauldron": lambda d: cauldron(d, False),
        "MagicCauldronActive": lambda d: cauldron(d, True),
        "MagicMirror": mirror,
        "Unsupported": unsupported,
    }.items():
        save(name, paint)
    for name, parts in FINDS.items():
        save(f"Ingredients/{name}", lambda d: find(d, parts), 72)
    save("SpikeThorns", spike_thorns, 176)
    save("Husk", husk, 48)
    save("Straw", straw, 48)
    save("SoapBubble", soap_bubble, 48)
    for wing in ("Up", "Down"):
        save(f"BirdWings{wing}", lambda d: flying_bird(d, wing), (136, 176))
    save("Spark", spark, 64)
    save("CauldronCloud", cauldron_cloud, 256)
    save("LillyPad", lily_pad, (248, 128), (0.258, 0.5))
    save("TrappedCharacter", trapped, 384)
    save("FreeFloatingWings", free_floating, (200, 96))
    for name, sign_ in SUPER_SIGNS.items():
        save(name, lambda d: super_bubble(d, sign_))
    for colour in COLOURS:
        save(f"Core{colour}", lambda d: core(d, colour))
        save(f"Ingredient{colour}", lambda d: ingredient(d, colour))
        save(f"DoubleLeft{colour}", lambda d: half(d, colour, True))
        save(f"DoubleRight{colour}", lambda d: half(d, colour, False))
        save(f"PopRing{colour}", lambda d: pop_ring(d, colour), 160)
        save(f"Shard{colour}", lambda d: shard(d, colour), 48)
        save(f"DragonflyBody{colour}", lambda d: dragonfly_body(d, colour))
        save(f"Butterfly{colour}", lambda d: butterfly(d, colour))
    for colour in MARKED:
        save(f"Ghost{colour}", lambda d: ghost(d, colour))
