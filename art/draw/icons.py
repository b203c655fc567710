"""The goods of the game as stores and rewards show them: boosters, heaps of coins, crowns and chests.

Painted on the grid of 128 that bubbles and symbols use, and written twice as large.
"""

import people
import specials
from balls import COLOURS, DEEP, ball, mark, shine
from specials import glint, leaf
from svg import *
from symbols import berry, coin, endless_heart, heart, solid

# Each material is its colour and its shade.
GOLDEN = ("#ffd24a", "#e08f1c")
SILVER = ("#dfe7ee", "#8496ab")
BRONZE = ("#e39a5c", "#a3562a")
OAK = ("#c58d54", "#7d4d2a")
FRESH = ("#8ad65a", "#3a8f3c")
SPECTRUM = [COLOURS[name] for name in ("Red", "Yellow", "Teal", "Green", "Blue", "Purple")]


def save(name, paint):
    d = Drawing(name, 256)
    with d.group(move="scale(2)"):
        paint(d)
    d.save()


def put(d, paint, x, y, size, turn=0):
    """Another drawing of the grid, with its middle there."""
    d.stamp(paint, lambda: paint(d), f"translate({n(x)} {n(y)}) rotate({turn}) scale({size:g}) translate(-64 -64)")


def bubble(d, colour, x, y, size):
    with d.group(move=f"translate({x} {y}) scale({size:g}) translate(-64 -64)"):
        ball(d, COLOURS[colour], DEEP[colour])
        mark(d, colour, 64, 66)
        shine(d, DEEP[colour])


def twinkle(d, x, y, r):
    d.path(rounded(star(x, y, r, r * 0.3, 4), 1), "#fffdf0", stroke="#e0a23c", width_=1.2, join="round")


def badge(d, sign, material=FRESH):
    solid(d, circle_path(99, 99, 21), *material, (78, 78, 120, 120), width=4)
    d.line(sign, "#fffef4", 7)


PLUS = "M99,89V109M89,99H109"
UPWARDS = "M90,98L99,89L108,98M90,109L99,100L108,109"


# Boosters -----------------------------------------------------------------------------------------------------


def aimline(d):
    for x, y in ((57, 79), (72, 72), (87, 65), (102, 58), (90, 47), (77, 39)):
        solid(d, circle_path(x, y, 4), "#fffaf0", "#f1c47c", (x - 4, y - 4, x + 4, y + 4), WOOD, 2)
    solid(d, rect_path(113, 26, 8, 64, 4), *OAK, (113, 26, 121, 90), width=3)
    for r, colour in ((23, "#8a2230"), (20, RED), (13, CREAM), (7, RED)):
        d.circle(46, 27, r, colour)
    bubble(d, "Blue", 30, 96, 0.44)


def pouch(d, material=OAK):
    shape = "M42,52C14,72 12,120 64,120C116,120 114,72 86,52Z"
    solid(d, shape, *material, (18, 52, 110, 120), width=4)
    solid(d, "M30,40Q64,52 98,40L88,60Q64,68 40,60Z", *material, (30, 40, 98, 66), width=4)
    d.line("M41,62Q64,71 87,62M80,66Q88,74 84,84", "#f6dfae", 4)
    glint(d, 38, 86, 0.7, -62)


def queue_extend(d):
    bubble(d, "Red", 48, 34, 0.4)
    bubble(d, "Green", 80, 30, 0.42)
    pouch(d)
    badge(d, PLUS)


def super_fill(d):
    specials.super_bubble(d, specials.burst_sign)


def with_badge(paint, sign, material=FRESH):
    def both(d):
        put(d, paint, 59, 59, 0.9)
        badge(d, sign, material)

    return both


def more_bubbles_in_game(d):
    for colour, x, y in (("Purple", 64, 28), ("Red", 36, 52), ("Blue", 92, 52), ("Teal", 64, 58)):
        bubble(d, colour, x, y, 0.4)
    basket = "M14,70H114L102,112Q64,124 26,112Z"
    solid(d, basket, "#e0ab70", "#96602f", (14, 70, 114, 120), width=4)
    d.line("M22,88H106M26,103H102M40,76L45,114M64,76V116M88,76L83,114", "#7d4d2a", 2.5, opacity=0.55)
    solid(d, rect_path(9, 65, 110, 13, 6), *OAK, (9, 65, 119, 78), width=3)
    badge(d, PLUS)


def star_shower(d):
    for x, y, r in ((26, 48, 18), (100, 78, 21), (54, 90, 32)):
        tail = f"M{n(x - r * 0.55)},{n(y - r * 0.3)}L{n(x + r * 0.9)},{n(y - r * 2.6)}L{n(x + r * 0.65)},{y}Z"
        d.path(tail, d.linear(x, y, x + r * 0.9, y - r * 2.6, "#f58f3c", (1, "#ffd24a", 0.35)))
        solid(d, rounded(star(x, y, r, r * 0.52, 5, 100), 3), *GOLDEN, (x - r, y - r, x + r, y + r), width=3.5)
        glint(d, x - r * 0.2, y - r * 0.2, r / 60)
    twinkle(d, 108, 112, 9)


def ombrel(d):
    d.line("M64,50V106A11,11 0 0 1 42,106", dark(WOOD, 0.3), 12)
    d.line("M64,50V106A11,11 0 0 1 42,106", "#c58d54", 5)
    roof = "M8,68C8,32 34,16 64,16C94,16 120,32 120,68Q101,54 83,68Q64,54 45,68Q27,54 8,68Z"
    solid(d, roof, *FRESH, (8, 16, 120, 68), width=4)
    d.line("M64,18Q44,34 45,64M64,18Q84,34 83,64", FRESH[1], 3)
    glint(d, 31, 38, 0.7)


def new_villager(d):
    people.pose_pomble(d, (10, 24), 0.78, eyes="EyeOpen", mouth_="MouthSmile", shadow_=False)
    badge(d, PLUS, GOLDEN)


def costume(d):
    straw = ("#f6d98a", "#cf9a45")
    solid(d, "M8,86C8,64 120,64 120,86C120,112 8,112 8,86Z", *straw, (8, 68, 120, 106), width=4)
    solid(d, "M33,82C28,14 100,14 95,82Q64,96 33,82Z", *straw, (33, 30, 95, 90), width=4)
    solid(d, "M34,68Q64,80 94,68L95,82Q64,96 33,82Z", "#b96ad0", "#6a2f86", (33, 68, 95, 90), width=2)
    leaf(d, 86, 74, 32, 1)
    glint(d, 50, 48, 0.7)


def acorn(d):
    with d.group(move="scale(1.9)"):
        specials.find(d, specials.FINDS["Acorn"])


# Coins --------------------------------------------------------------------------------------------------------


def stack(d, x, foot, count):
    def disc():
        solid(d, "M-19,0V5A19,8 0 0 0 19,5V0A19,8 0 0 0 -19,0Z", "#eea62a", "#c9791f", (-19, 0, 19, 13), "#8f4d12", 2)
        d.ellipse(0, 0, 19, 8, d.linear(-19, -8, 19, 8, "#fff0a8", "#fbc93e"))
        d.ellipse(0, 0, 12, 4.5, stroke="#e08f1c", width_=1.5)

    for i in range(count):
        d.stamp("disc", disc, f"translate({x + (1, -1, 0)[i % 3]} {foot - i * 8})")


def heap(stacks, coins):
    def paint(d):
        for x, foot, count in stacks:
            stack(d, x, foot, count)
        for x, y, size, turn in coins:
            put(d, coin, x, y, size, turn)

    return paint


def purse(d, material):
    for x, y, turn in ((46, 36, -18), (82, 35, 20), (64, 26, 0)):
        put(d, coin, x, y, 0.32, turn)
    pouch(d, material)
    put(d, coin, 64, 95, 0.3)


def fortune(d):
    stack(d, 23, 92, 7)
    stack(d, 105, 92, 8)
    put(d, lambda d: purse(d, ("#b96ad0", "#6a2f86")), 64, 58, 0.92)
    stack(d, 25, 110, 3)
    stack(d, 103, 110, 4)
    twinkle(d, 110, 16, 10)


# Crowns and chests ----------------------------------------------------------------------------------------------


def crown(material, jewels):
    def paint(d):
        tips = [(14, 42), (64, 22), (114, 42)] if jewels < 3 else [(12, 46), (37, 30), (64, 17), (91, 30), (116, 46)]
        outline = [(24, 100)]
        for tip, following in zip(tips, tips[1:]):
            outline += [tip, ((tip[0] + following[0]) / 2 * 0.9 + 6.4, 66)]
        solid(d, rounded(outline + [tips[-1], (104, 100)], 3), *material, (14, 22, 114, 100), width=4)
        for x, y in tips:
            solid(d, circle_path(x, y, 6), *material, (x - 6, y - 6, x + 6, y + 6), width=3)
        solid(d, rect_path(19, 88, 90, 22, 9), *material, (19, 88, 109, 110), width=4)
        for i in range(jewels):
            gem(d, 64 + (i - (jewels - 1) / 2) * 26, 99, 10, ("Green", "Blue", "Red")[jewels - 1])
        glint(d, 34, 74, 0.5, -110)

    return paint


def gem(d, x, y, r, colour):
    shape = rounded([(x, y - r), (x + r * 0.85, y), (x, y + r), (x - r * 0.85, y)], 2)
    solid(d, shape, COLOURS[colour], DEEP[colour], (x - r, y - r, x + r, y + r), width=2)
    d.circle(x - r * 0.2, y - r * 0.25, r * 0.18, "#fffdf6")


def keyhole(d):
    d.path(circle_path(64, 66, 4) + "M62,67H66L67,77H61Z", INK)


def chest(boards, fittings, lock=keyhole, stripes=(), twinkles=0):
    def paint(d):
        box, lid = "M14,62H114L110,110Q110,114 105,114H23Q18,114 18,110Z", "M11,64V52Q11,22 40,22H88Q117,22 117,52V64Z"
        solid(d, box, *boards, (14, 40, 114, 114), width=4)
        d.line("M18,83H110M19,98H109", dark(boards[1], 0.15), 2, opacity=0.55)
        solid(d, lid, *boards, (11, 22, 117, 80), width=4)
        with d.group(clip=d.clip(lid)):
            for i, colour in enumerate(stripes):
                d.rect(8, 22 + i * 6.2, 112, 7, 0, colour)
            d.line("M12,36H116M12,48H116", dark(boards[1], 0.15), 2, opacity=0 if stripes else 0.45)
        for x in (27, 89):
            solid(d, rect_path(x, 21, 12, 94, 4), *fittings, (x, 21, x + 12, 114), width=2.5)
            for y in (34, 48, 84, 103):
                d.circle(x + 6, y, 2, dark(fittings[1], 0.15))
        solid(d, rect_path(9, 59, 110, 10, 4), *fittings, (9, 50, 119, 75), width=2.5)
        if lock:
            solid(d, "M50,52H78V74Q78,85 64,89Q50,85 50,74Z", *fittings, (50, 52, 78, 89), width=3)
            lock(d)
        d.line("M47,28H78", "#fffdf6", 3.5, opacity=0.6)
        for x, y, r in ((112, 20, 11), (12, 24, 7))[:twinkles]:
            twinkle(d, x, y, r)

    return paint


RAINBOW_CHEST = (("#9a86e8", "#5540a8"), ("#fffaf0", "#d9bf9a"))

ICONS = {
    "Aimline": aimline,
    "RainbowBubble": specials.rainbow,
    "QueueExtend": queue_extend,
    "SuperFill": super_fill,
    "MoreBubbles": specials.plus,
    "CoinsSingle": coin,
    "UnlimitedHearts": endless_heart,
    "ExtraHearts": with_badge(heart, PLUS),
    "NPCUnlock": new_villager,
    "CoinsTuvoReward": lambda d: purse(d, FRESH),
    "HorizontalZap": lambda d: specials.zap(d, False),
    "VerticalZap": lambda d: specials.zap(d, True),
    "WumpleOmbrelBoosterOnce": ombrel,
    "ColorClear": specials.color_clear,
    "StarShower": star_shower,
    "SuperFillInLevel": with_badge(super_fill, PLUS),
    "IncreasedSuperFillRate": with_badge(super_fill, UPWARDS, ("#6db4f2", "#2360a6")),
    "WumpleberrySingle": berry,
    "MoreBubblesInGame": more_bubbles_in_game,
    "NpcCostume": costume,
    "CoinsTiny": heap([(46, 88, 4)], [(80, 80, 0.44, 10)]),
    "CoinsVerySmall": heap([(62, 82, 7), (30, 96, 4), (97, 92, 5)], [(66, 96, 0.4, 10)]),
    "CoinsSmall": heap(
        [(46, 80, 8), (84, 80, 9), (24, 98, 5), (104, 98, 6), (64, 100, 5)], [(42, 106, 0.32, -14), (86, 106, 0.32, 14)]
    ),
    "CoinsMedium": fortune,
    "Streak1Crown": crown(BRONZE, 1),
    "Streak2Crown": crown(SILVER, 2),
    "Streak3Crown": crown(GOLDEN, 3),
    "WoodChest": chest(OAK, ("#a89c8e", "#5f564d")),
    "SilverChest": chest(("#7fa3c9", "#3f5f8a"), SILVER, twinkles=1),
    "GoldChest": chest(("#f3ad2b", "#b86413"), ("#ffe98f", "#e8a82c"), twinkles=2),
    "RainbowChest": chest(*RAINBOW_CHEST, stripes=SPECTRUM, twinkles=2),
    "EventChest": chest(("#c4509a", "#76246a"), GOLDEN, lambda d: gem(d, 64, 69, 12, "Blue"), twinkles=2),
    "BrunkoChest": chest(("#6fa852", "#35652f"), BRONZE, lambda d: leaf(d, 64, 81, 0, 0.6, width=2), twinkles=1),
}


def draw():
    for name, paint in ICONS.items():
        save(f"Icons/{name}", paint)
    save("MissionItemSprites/Acorn", acorn)
