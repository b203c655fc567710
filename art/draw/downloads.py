"""The first picture of the event maps' bundle, and an atlas for a sale."""

from icons import GOLDEN, OAK, put, save, twinkle
from specials import glint, leaf
from svg import *
from symbols import berry, solid
from title import soft

BUNDLES = "../Bundles/"


def flag(d):
    solid(d, rect_path(26, 10, 8, 110, 4), *OAK, (26, 10, 34, 120), width=3)
    solid(d, "M36,16Q70,10 112,40Q72,68 36,62Z", "#f0645a", "#b3214a", (36, 12, 112, 64), width=3)
    glint(d, 52, 27, 0.6, 5)


def harvest_sale():
    d = Drawing(BUNDLES + "HarvestSale/Banner", 512, 256)
    solid(d, rect_path(8, 8, 496, 240, 40), "#f7b955", "#d9731f", (8, 8, 504, 248), width=6)
    soft(d, 256, 128, 230, 110, "#fff6cc", 0.9)
    for x, y, turn in ((150, 176, -70), (170, 140, -35), (362, 176, 70), (342, 140, 35)):
        leaf(d, x, y, turn, 2)
    for x, y, size, turn in ((186, 158, 0.9, -16), (326, 158, 0.9, 16), (256, 128, 1.4, 0)):
        put(d, berry, x, y, size, turn)
    twinkle(d, 430, 60, 22)
    twinkle(d, 76, 70, 15)
    d.save()

    d = Drawing(BUNDLES + "HarvestSale/Leaf", 64)
    leaf(d, 32, 57, 0, 1.25, *GOLDEN, 3)
    d.save()


def draw():
    save(BUNDLES + "cdn-minimaps/Flag", flag)
    harvest_sale()
