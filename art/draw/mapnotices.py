"""The event map's button in the village, and the pictures of its popups."""

from icons import save, twinkle
from pen import *

FOLDER = "Minimap/Notices/"


def folded_map(d, paper=PAPER, land=LIME, flag=CORAL):
    p = Pen(d, 2)
    sheet = p.shape("M10,34L46,24L82,34L118,24L118,102L82,112L46,102L10,112Z", paper)
    with p.inside(sheet):
        d.path("M16,104L16,74Q34,52 56,68Q80,34 112,48L112,97L82,105L46,95Z", land, opacity=0.75)
        d.path("M46,24L82,34V112L46,102Z", BARK, opacity=0.14)
    p.mark("M28,92C48,94 42,70 60,78S84,92 94,62", BARK, 4, 0.9)
    for x, y in ((28, 92), (60, 78)):
        p.ball(x, y, 6, LAMP)
    p.oval(94, 61, 9, 5, LAMP)
    with p.at(93, 60, 1.9):
        Pen(d, 1).flag(0, 0, 26, flag)


def rolled_map(d):
    p = Pen(d, 2)
    with p.at(64, 66, 1, -32):
        p.box(-52, -19, 104, 38, PAPER, 9)
        p.oval(48, 0, 10, 19, SAND)
        p.mark("M48,-11C56,-8 55,11 48,11C43,9 43,-4 48,-3", BARK, 2, 0.7)
        p.box(-14, -21, 16, 42, CORAL, 3)
        p.ball(-6, 0, 11, LAMP)
    twinkle(d, 28, 30, 10)


def hourglass(d, left):
    """With this share of its sand still above."""
    p = Pen(d, 2)
    glass = p.shape("M38,20L90,20C90,48 70,54 69,64C70,74 90,80 90,108L38,108C38,80 58,74 59,64C58,54 38,48 38,20Z", ICE)
    with p.inside(glass):
        d.path(f"M34,110V{98 + 20 * left:g}Q64,{66 + 40 * left:g} 94,{98 + 20 * left:g}V110Z", STRAW)
        if left:
            d.path(f"M34,{64 - 60 * left:g}H94L66,65V100H62V65Z", STRAW)
    p.gleam(49, 32, 6)
    for y in (10, 106):
        p.box(28, y, 72, 12, OAK, 5)


def notice(left, **colours):
    def paint(d):
        with Pen(d).at(14, 6, 0.86, 0):
            folded_map(d, **colours)
        with Pen(d).at(-8, 58, 0.54, -8):
            hourglass(d, left)

    return paint


def draw():
    save(FOLDER + "Map", folded_map)
    save(FOLDER + "Rolled", rolled_map)
    save(FOLDER + "Hurry", notice(0.25))
    save(FOLDER + "Over", notice(0, paper="#e6e0d6", land=STONE, flag=SLATE))
