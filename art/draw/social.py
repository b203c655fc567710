"""Players' pictures and team logos, each in three layers that lie on one another, and the medals of the rankings."""

import people
import villagers
from pen import *

SIZE, MIDDLE, DISC = 256, 64, 56
WHITE, GREY, EDGE = "#ffffff", "#c9c9c9", "#555555"


def picture(name, paint, size=SIZE):
    d = Drawing("Social/" + name, size)
    with d.group(move=f"scale({size / 128:g})"):
        paint(Pen(d, 2))
    d.save()


def around(count, radius, start=90):
    return [(polar(MIDDLE, MIDDLE, radius, a), a) for a in (start + i * 360 / count for i in range(count))]


# Players ----------------------------------------------------------------------------------------------------------

FACES = ("Zinnet", "Brunko", "Quillo", "Tumbo", "Fizzo", "Wenla", "PipWumple", "IsolWumple", "CorraWumple",
         "NovaWumple", "BarloWumple", "CloveWumple")


def face(id):
    v = villagers.CAST.get(id) or villagers.VILLAGERS[id]

    def paint(p):
        with p.inside(circle_path(MIDDLE, MIDDLE, DISC)):
            pieces = villagers.dressed(getattr(v, "hat", None))
            people.pose(p.d, v, (18, 33), 0.36, without=("Shadow", "Prop", "HandLeft", "HandRight"), pieces=pieces)

    return paint


def rays(p, colour):
    for _, a in around(10, 0):
        p.d.path("M64,64L" + points([polar(64, 64, 100, a), polar(64, 64, 100, a + 18)]) + "Z", colour)


def spots(p, colour):
    for row in range(7):
        p.dots(colour, 5, *(v for x in range(row % 2 * 12, 140, 24) for v in (x, 4 + row * 20)))


def waves(p, colour):
    for y in range(14, 128, 20):
        p.d.line(smooth(wave_line(-8, 136, y, 3, 32), closed=False), colour, 7)


def stars(p, colour):
    for i, ((x, y), _) in enumerate(around(11, 43)):
        p.d.path(rounded(star(x, y, 7 - i % 2 * 3, 3 - i % 2, 4), 1), colour)


def bands(p, colour):
    p.d.line("".join(f"M{x},128l128,-128" for x in range(-112, 128, 32)), colour, 11)


def ground(outline, colour, pattern):
    def paint(p):
        p.d.path(outline, p.d.linear(30, 8, 90, 122, light(colour, 0.25), shade(colour, 0.12)))
        with p.inside(outline), p.d.group(opacity=0.3):
            pattern(p, light(colour, 0.8))

    return paint


def ring(colour, ornament=None, count=0, start=90):
    def paint(p):
        p.stick(circle_path(MIDDLE, MIDDLE, DISC), colour, 6)
        p.mark("M13,46Q24,17 52,10", light(colour, 0.75), 2, 0.8)
        for (x, y), angle in around(count, DISC - 1, start) if count else ():
            ornament(p, x, y, angle)

    return paint


RINGS = (
    ring(OAK),
    ring(GOLD, lambda p, x, y, a: p.ball(x, y, 5.5, CORAL), 4, 45),
    ring(MOSS, lambda p, x, y, a: p.leaf(x, y, 186 - a, 17), 12),
    ring(ROSE, lambda p, x, y, a: p.flower(x, y, 7.5, PAPER), 6, 0),
    ring(ICE, lambda p, x, y, a: p.shape(rounded(star(x, y, 8, 3.6, 4), 1), SNOW), 8, 22),
    ring(PLUM, lambda p, x, y, a: p.shape(rounded(star(x, y, 8.5, 4.4, 5), 1.2), LAMP), 5, 54),
)

# Teams: frames and icons are white and grey, for the game tints them ---------------------------------------------------

SHIELD = "M64,8Q88,19 114,18C118,70 106,102 64,121C22,102 10,70 14,18Q40,19 64,8Z"
STUDS = (64, 9, 113, 19, 15, 19, 108, 78, 20, 78, 64, 119)


def pale(p, *shapes):
    for data in shapes:
        p.d.path(data, EDGE, stroke=EDGE, width_=5, join="round")
        p.d.path(data, p.d.linear(44, 34, 78, 98, (0.3, WHITE), (1, GREY)))


def engraved(p, data, width=2.2):
    p.d.line(data, "#8c8c8c", width)


def rim(width, dash=None, ornament=None):
    def paint(p):
        p.d.line(SHIELD, EDGE, width + 4)
        p.d.line(SHIELD, p.d.linear(20, 10, 90, 120, WHITE, GREY), width)
        if dash:
            p.d.line(SHIELD, "#8c8c8c", 2.2, dash=dash)
        for x, y in zip(STUDS[::2], STUDS[1::2]) if ornament else ():
            pale(p, ornament(x, y))

    return paint


RIMS = (
    rim(6),
    rim(8, ornament=lambda x, y: circle_path(x, y, 5)),
    rim(9, dash="5 6"),
    rim(5, ornament=lambda x, y: rounded(star(x, y, 7, 4, 4), 1)),
    rim(10, dash="0.1 8"),
)


def emblem(*shapes, lines=None):
    def paint(p):
        pale(p, *shapes)
        if lines:
            engraved(p, lines)

    return paint


EMBLEMS = (
    emblem("M40,88C30,56 52,34 90,34C92,70 74,94 40,88Z", lines="M42,86L76,48M54,72V56M62,65H76"),
    emblem(rounded(star(64, 64, 33, 16, 5), 4)),
    emblem("M64,92C54,84 35,72 35,54C35,36 58,33 64,49C70,33 93,36 93,54C93,72 74,84 64,92Z", lines="M43,53Q44,45 51,45"),
    emblem("M44,58C42,80 54,90 64,96C74,90 86,80 84,58Z", rect_path(61, 29, 6, 14, 3), "M38,60C36,33 92,33 90,60Q64,66 38,60Z", lines="M50,47l4,8M63,44v11M77,47l-4,8"),
    emblem(rect_path(54, 60, 20, 33, 8), "M34,66C34,24 94,24 94,66Q64,74 34,66Z", lines=circle_path(51, 54, 4) + circle_path(66, 46, 3) + circle_path(78, 57, 4)),
    emblem("".join(circle_path(x, y - 2, 12) for (x, y), _ in around(5, 18)), circle_path(64, 62, 9)),
    emblem(rounded([(40, 86), (34, 44), (52, 60), (64, 34), (76, 60), (94, 44), (88, 86)], 3), lines="M44,77H84"),
    emblem(rounded([(72, 29), (41, 68), (60, 68), (55, 98), (88, 55), (68, 55)], 2)),
    emblem("M70,33C26,32 26,94 70,93Q84,91 91,78C60,84 50,50 70,33Z", rounded(star(81, 54, 11, 4.5, 4), 1)),
    emblem(rounded(star(64, 62, 34, 22, 10), 2), circle_path(64, 62, 17)),
    emblem(circle_path(80, 46, 12), circle_path(58, 68, 22), circle_path(83, 82, 6), lines="M44,66Q45,56 55,53M74,45q1,-4 5,-5"),
    emblem(rounded([(76, 62), (96, 46), (96, 78)], 3), "M32,62C44,36 72,38 83,62C72,86 44,88 32,62Z", lines="M55,51Q61,62 55,73M45,58v1"),
)

# Rankings ---------------------------------------------------------------------------------------------------------


def medal(metal, ribbon):
    """Its middle is free for the rank."""

    def paint(p):
        p.poly(ribbon, 40, 84, 62, 96, 46, 124, 39, 112, 24, 113)
        p.poly(ribbon, 88, 84, 66, 96, 82, 124, 89, 112, 104, 113)
        p.shape(rounded(star(64, 60, 56, 48, 14), 4), metal)
        p.d.circle(64, 60, 39, p.d.linear(40, 26, 84, 96, light(metal, 0.7), light(metal, 0.2)), stroke=shade(metal), width_=2)

    return paint


def crown(p):
    p.poly(GOLD, 22, 102, 12, 38, 42, 64, 64, 22, 86, 64, 116, 38, 106, 102, r=4)
    p.box(18, 90, 92, 20, GOLD, 7)
    for x, y, colour in ((13, 36, SKY), (64, 20, CORAL), (115, 36, SKY), (64, 72, CORAL)):
        p.ball(x, y, 8, colour)


def draw():
    disc = circle_path(MIDDLE, MIDDLE, DISC)
    discs = ((SKY, rays), (LIME, spots), (LAMP, rays), (ROSE, spots), (WATER, waves), (NAVY, stars), (LILAC, bands), (CORAL, waves))
    shields = ((WINE, bands), (NAVY, rays), (FIR, spots), (PLUM, stars), (TEAL, waves), (PUMPKIN, rays))
    for name, paints in {
        "Avatars/Avatar": map(face, FACES),
        "Avatars/Frame": RINGS,
        "Avatars/Background": (ground(disc, *look) for look in discs),
        "Logos/Icon": EMBLEMS,
        "Logos/Frame": RIMS,
        "Logos/Background": (ground(SHIELD, *look) for look in shields),
    }.items():
        for number, paint in enumerate(paints, 1):
            picture(f"{name}{number}", paint)
    for name, metal, ribbon in (("Gold", GOLD, CORAL), ("Silver", STEEL, SKY), ("Bronze", CLAY, LEAF)):
        picture("Medal" + name, medal(metal, ribbon), 128)
    picture("Crown", crown, 128)
