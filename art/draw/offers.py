"""Offers: the gardens that they are shown in, their buttons in the village, and the older store's badges."""

from icons import GOLDEN, put, twinkle
from specials import leaf
from svg import *
from symbols import berry, solid
from title import soft

# Sky above, sky below, hills, leaves.
MOODS = {
    "Meadow": ("#7cc4ef", "#e4f6e0", "#6fb957", "#4f9a3e"),
    "Sunset": ("#f08a5d", "#ffe2a1", "#c9772f", "#e5a72e"),
    "Dusk": ("#5b4aa8", "#e3a9d8", "#5d4396", "#3f7f78"),
}
BADGES = {"red": RED, "blue": BLUE, "purple": "#8e4ec6", "green": GREEN}


def garden(name, w, h, mood, has_berries=False):
    """Calm in the middle, where the goods stand."""
    above, below, hills, leaves = MOODS[mood]
    d = Drawing(name, w, h)
    frame = rect_path(2, 2, w - 4, h - 4, 26)
    d.path(frame, d.linear(0, 0, 0, h, above, below))
    with d.group(clip=d.clip(frame)):
        for ray in range(0, 360, 24):
            tips = [polar(w / 2, h * 0.6, w, ray + side) for side in (-5, 5)]
            d.path(f"M{points([(w / 2, h * 0.6)] + tips)}Z", "#fffaf0", opacity=0.13)
        soft(d, w / 2, h * 0.55, w * 0.45, h * 0.5, "#fff6cc", 0.7)
        for depth, colour in ((0.8, light(hills, 0.35)), (0.9, hills)):
            ridge = smooth(wave_line(-40, w + 80, h * depth, h * 0.035, w * 0.6, depth * 20), closed=False)
            d.path(f"{ridge}L{w + 80},{h}L-40,{h}Z", colour)
        for x, side in ((6, 1), (w - 6, -1)):
            for turn, size in ((8, 1.9), (42, 1.6), (74, 1.3)):
                leaf(d, x, h + 4, side * turn, size, light(leaves, 0.2), dark(leaves, 0.25), 3)
            if has_berries:
                put(d, berry, x + side * 34, h - 26, 0.42, side * 14)
        for x, y, r in ((0.05, 0.3, 11), (0.94, 0.16, 14), (0.7, 0.1, 8), (0.97, 0.5, 8)):
            twinkle(d, w * x, h * y, r)
    d.path(frame, stroke=dark(hills, 0.3), width_=4)
    d.save()


def rosette(d, colour, size):
    c = size / 2
    d.path(rounded(star(c, c, c - 2, c - 15, 14), 5), d.linear(0, 0, size, size, light(colour, 0.25), dark(colour, 0.15)),
           stroke=dark(colour, 0.45), width_=4, join="round")
    d.circle(c, c, c - 24, stroke="#fffaf0", width_=3, opacity=0.6)


def berries(name):
    d = Drawing(name, 160)
    for x, y, size, turn in ((46, 98, 0.62, -18), (114, 98, 0.62, 18), (80, 74, 0.86, 0)):
        put(d, berry, x, y, size, turn)
    d.save()


def price_tag(name, colours, ink):
    d = Drawing(f"Store/Offers/Art/{name}", 128)
    with d.group(move="rotate(-35 64 64)"):
        solid(d, rounded([(8, 64), (38, 32), (118, 32), (118, 96), (38, 96)], 10), *colours, (8, 32, 118, 96), width=4)
        d.circle(32, 64, 6, "#fffaf0", stroke="#8a5a34", width_=3)
    for x, y in ((62, 46), (88, 70)):
        d.circle(x, y, 7, stroke=ink, width_=5)
    d.line("M84,38L66,78", ink, 5)
    d.save()


def draw():
    for mood in MOODS:
        garden(f"Store/Offers/Art/{mood}", 776, 480, mood)
    garden("Store/Offers/Art/LevelStrip", 776, 210, "Meadow")
    garden("Store/Offers/Art/PaneStrip", 960, 250, "Dusk")
    price_tag("Tag", GOLDEN, "#8f2328")
    price_tag("PlaceTag", ("#7cc4ef", "#3f7fc4"), "#fffaf0")
    for name, colour in BADGES.items():
        d = Drawing(f"SaleBadges/{name}", 140)
        rosette(d, colour, 140)
        d.save()

    harvest = "../Bundles/HarvestOffer/"
    garden(harvest + "Shelf", 880, 224, "Sunset", True)
    garden(harvest + "Pane", 960, 250, "Sunset", True)
    berries(harvest + "Button")
