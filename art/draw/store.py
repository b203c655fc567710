"""The coin store: what it sells, and the shelves and banners that it shows it with."""

import specials
from icons import GOLDEN, OAK, heap, purse, put, stack, super_fill, twinkle
from svg import *
from symbols import berry, coin, solid

WICKER = ("#e6bd7e", "#a9702f")


def save(name, paint):
    d = Drawing(f"Store/Art/{name}", 320)
    with d.group(move="scale(2.5)"):
        paint(d)
    d.save()


def mound(d, paint, rows, size):
    """Rows of (y, first x, count), from the back to the front."""
    for row, (y, x, count) in enumerate(rows):
        for i in range(count):
            put(d, paint, x + i * size * 70, y + (i % 2) * 2, size, (i * 37 + row * 23) % 50 - 25)


def small_purse(d):
    stack(d, 102, 106, 4)
    put(d, lambda d: purse(d, OAK), 56, 64, 0.88)


def barrel(d):
    mound(d, coin, [(20, 54, 2), (31, 44, 3), (42, 33, 4)], 0.3)
    body = "M26,48Q16,82 28,116Q64,124 100,116Q112,82 102,48Q64,58 26,48Z"
    solid(d, body, *OAK, (18, 48, 110, 122), width=3)
    with d.group(clip=d.clip(body)):
        d.line("M44,50Q38,84 45,122M64,52V124M84,50Q90,84 83,122", dark(OAK[1], 0.15), 1.6, opacity=0.5)
        for y in (62, 103):
            d.line(f"M14,{y}Q64,{y + 12} 114,{y}", "#5f564d", 8)
            d.line(f"M14,{y - 1}Q64,{y + 11} 114,{y - 1}", "#b9ad9d", 4.5)
    put(d, coin, 64, 88, 0.26)
    put(d, coin, 110, 108, 0.26, 14)
    twinkle(d, 104, 20, 9)


def open_chest(boards, overflowing):
    def paint(d):
        solid(d, "M20,62L16,26Q16,12 34,12H94Q112,12 112,26L108,62Z", *boards, (16, 12, 112, 62), width=3)
        d.path("M26,60L23,29Q23,19 36,19H92Q105,19 105,29L102,60Z", dark(boards[1], 0.35))
        d.circle(64, 52, 40, d.radial(64, 52, 40, (0, "#ffe37a", 0.9), (1, "#ffe37a", 0)))
        mound(d, coin, [(32, 55, 2)] * overflowing + [(43, 45, 3), (53, 35, 4), (63, 26, 5)], 0.27)
        solid(d, "M14,68H114L110,112Q110,116 105,116H23Q18,116 18,112Z", *boards, (14, 50, 114, 116), width=3)
        d.line("M18,88H110M19,102H109", dark(boards[1], 0.15), 2, opacity=0.55)
        for x in (27, 90):
            solid(d, rect_path(x, 68, 11, 48, 3), *GOLDEN, (x, 68, x + 11, 116), width=2)
        solid(d, rect_path(11, 66, 106, 9, 4), *GOLDEN, (11, 58, 117, 80), width=2)
        solid(d, "M53,68H75V86Q75,95 64,98Q53,95 53,86Z", *GOLDEN, (53, 68, 75, 98), width=2)
        d.path("M64,77a4,4 0 0 1 2.5,7l1,6h-7l1,-6a4,4 0 0 1 2.5,-7Z", INK)
        twinkle(d, 115, 14, 10)
        if overflowing:
            stack(d, 22, 112, 4)
            stack(d, 106, 112, 5)
            twinkle(d, 11, 40, 8)

    return paint


def basket(half, rows, has_handle, beside=()):
    def paint(d):
        left, right, top = 64 - half, 64 + half, 72
        if has_handle:
            handle = f"M{left + 5},{top}C{left},-8 {right},-8 {right - 5},{top}"
            d.line(handle, dark(WICKER[1], 0.35), 10)
            d.line(handle, WICKER[0], 5.5)
        mound(d, berry, rows, 0.34)
        body = f"M{left},{top}H{right}Q{right - 2},116 {right - 18},116H{left + 18}Q{left + 2},116 {left},{top}Z"
        solid(d, body, *WICKER, (left, top, right, 116), width=2.5)
        with d.group(clip=d.clip(body)):
            for row, y in enumerate(range(top + 14, 118, 9)):
                weave = "".join(f"M{x},{y}q7,4 14,0" for x in range(left - row % 2 * 8, right, 16))
                d.line(weave, dark(WICKER[1], 0.1), 2, opacity=0.7)
        solid(d, rect_path(left - 4, top - 3, 2 * half + 8, 10, 5), *WICKER, (left, top - 12, right, top + 12), width=2.5)
        for x in beside:
            put(d, berry, x, 107, 0.3, x % 40 - 20)

    return paint


def everything(d):
    put(d, specials.rainbow, 36, 42, 0.5, -10)
    put(d, super_fill, 92, 40, 0.52)
    for x, foot, count in ((64, 88, 7), (24, 104, 5), (104, 104, 5), (54, 108, 3)):
        stack(d, x, foot, count)
    put(d, berry, 84, 102, 0.38, 12)
    put(d, coin, 38, 108, 0.28, -12)
    twinkle(d, 64, 14, 9)


GOODS = {
    "CoinPile1": heap([(48, 98, 4)], [(80, 88, 0.44, 10)]),
    "CoinPile2": heap([(62, 84, 7), (30, 100, 4), (97, 96, 5)], [(66, 100, 0.36, 10)]),
    "CoinPile3": small_purse,
    "CoinPile4": barrel,
    "CoinPile5": open_chest(OAK, False),
    "CoinPile6": open_chest(("#b96ad0", "#6a2f86"), True),
    "BerryBasket1": basket(32, [(46, 64, 1), (61, 51, 2)], False),
    "BerryBasket2": basket(42, [(44, 52, 2), (60, 40, 3)], True),
    "BerryBasket3": basket(52, [(32, 52, 2), (46, 40, 3), (61, 28, 4)], True, (16, 112)),
    "PileOfCoinsBerriesAndBoosters": everything,
}
SHELVES = {"Gold": "#ffd98a", "Plum": "#d9b3f2", "Sky": "#b5def7"}
BANNERS = {"Red": (RED, "#8f2328"), "Green": (GREEN, "#2f6b22"), "Blue": (BLUE, "#1f4596"), "Plum": ("#9a5cc0", "#55287a")}


def shelf(name, colour):
    d = Drawing(f"Store/Art/Shelf{name}", 64, 200, border=(24, 24, 24, 24))
    d.rect(0, 0, 64, 200, 18, dark(colour, 0.14))
    d.rect(0, 4, 64, 196, 18, d.linear(0, 0, 0, 200, colour, light(colour, 0.65)))
    d.save()


def banner(name, colour, edge):
    d = Drawing(f"Store/Art/Banner{name}", 96, 60, border=(32, 0, 32, 0))
    outline = "M3,3H93L81,30L93,57H3L15,30Z"
    d.path(outline, d.linear(0, 0, 0, 60, light(colour, 0.25), dark(colour, 0.1)))
    d.path(outline, stroke=edge, width_=4, join="round")
    d.line("M16,10H80", "#fffaf0", 3, opacity=0.5)
    d.save()


def draw():
    for name, paint in GOODS.items():
        save(name, paint)
    for name, colour in SHELVES.items():
        shelf(name, colour)
    for name, (colour, edge) in BANNERS.items():
        banner(name, colour, edge)
